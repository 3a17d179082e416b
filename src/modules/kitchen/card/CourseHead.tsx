/*
 * Heads one course of a ticket with its number, when to start it and the buttons to fire or hold
 * it. What to show is decided by the helpers for courses and states; a tap passes the order's id
 * and the course number to the handlers.
 */
import './CourseHead.css';
import { useLocale } from 'use-intl';
import type { KitchenTicket } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import {
  type Course,
  type CourseTiming,
  canHoldCourse,
  describeCourseStart,
  minutesRoundedUp,
} from '../tickets/courses';
import { hasHeldDish } from '../tickets/states';

export interface CourseHandlers {
  onFireCourse: (orderId: string, courseNumber: number) => void;
  onHoldCourse: (orderId: string, courseNumber: number) => void;
}

interface CourseHeadProps extends CourseHandlers {
  /**
   * The whole order, because Hold depends on its other dishes too: a sent second course can be
   * held beside a first one in preparation, but not beside a served one.
   */
  order: KitchenTicket;
  course: Course;
  /**
   * Without it, or with a bottleneck of 0 seconds, the head shows the number alone.
   */
  timing?: CourseTiming;
  busy: boolean;
}

export function CourseHead({ order, course, timing, busy, onFireCourse, onHoldCourse }: CourseHeadProps) {
  const t = useTranslator();
  const locale = useLocale();
  const { courseNumber } = course;

  return (
    <div className="course-head">
      <p>
        <b>{t('kitchen.courseLabel', { n: courseNumber })}</b>{' '}
        {timing && timing.bottleneckSeconds > 0 && (
          <span title={t('kitchen.courseTimingHint')}>
            {describeCourseStart(timing, locale, t)} ·{' '}
            {t('kitchen.ageMin', { min: minutesRoundedUp(timing.bottleneckSeconds) })}
          </span>
        )}
      </p>
      {hasHeldDish(course) && (
        <button type="button" className="btn" disabled={busy} onClick={() => onFireCourse(order.id, courseNumber)}>
          {t('kitchen.fireCourse')}
        </button>
      )}
      {canHoldCourse(course, order.items) && (
        <button type="button" className="btn" disabled={busy} onClick={() => onHoldCourse(order.id, courseNumber)}>
          {t('kitchen.holdCourse')}
        </button>
      )}
    </div>
  );
}
