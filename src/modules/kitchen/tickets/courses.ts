import type { KitchenItem } from '../../../core/api/kitchen';
import type { Translator } from '../../../core/i18n/translator';
import { formatDeviceTime } from './deviceTime';

const START_NOW_SECONDS = 60;

export interface Course {
  courseNumber: number;
  items: KitchenItem[];
}

export interface CourseTiming {
  courseNumber: number;
  startAt: Date;
  /** Negative once the start has passed. */
  startInSeconds: number;
  /** The longest preparation of the course. */
  bottleneckSeconds: number;
}

export const courseNumberOf = (item: KitchenItem) => item.courseNumber ?? 1;

export const groupByCourse = (items: readonly KitchenItem[]): Course[] =>
  [...new Set(items.map(courseNumberOf))]
    .sort((a, b) => a - b)
    .map((courseNumber) => ({ courseNumber, items: items.filter((item) => courseNumberOf(item) === courseNumber) }));

/** Only while the kitchen has another course of the ticket to work on. */
export const canHoldCourse = (course: Course, ticketItems: readonly KitchenItem[]): boolean =>
  course.items.some(({ status }) => status === 'SENT_TO_KDS') &&
  ticketItems.some(
    (item) =>
      courseNumberOf(item) !== course.courseNumber && ['SENT_TO_KDS', 'PREPARING', 'READY'].includes(item.status),
  );

/** Each course starts when the longest items of all courses before it are done. Without a time there is no timing. */
export function computeCourseTiming(items: readonly KitchenItem[], referenceTime: string, now: number): CourseTiming[] {
  let startMs = Date.parse(referenceTime);
  if (Number.isNaN(startMs)) return [];
  return groupByCourse(items).map((course) => {
    const bottleneckSeconds = Math.max(0, ...course.items.map(({ prepSeconds }) => prepSeconds ?? 0));
    const start = { startAt: new Date(startMs), startInSeconds: Math.round((startMs - now) / 1000) };
    startMs += bottleneckSeconds * 1000;
    return { courseNumber: course.courseNumber, ...start, bottleneckSeconds };
  });
}

export const minutesRoundedUp = (seconds: number): number => Math.ceil(seconds / 60);

export function describeCourseStart({ startAt, startInSeconds }: CourseTiming, locale: string, t: Translator): string {
  if (startInSeconds < -START_NOW_SECONDS)
    return t('kitchen.courseStartAt', { time: formatDeviceTime(startAt, locale) });
  if (startInSeconds <= START_NOW_SECONDS) return t('kitchen.courseStartNow');
  return t('kitchen.courseStartIn', { min: minutesRoundedUp(startInSeconds) });
}
