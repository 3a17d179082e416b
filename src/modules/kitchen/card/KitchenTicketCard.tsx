/*
 * Draws one kitchen order as a card: heading, age, source, dishes and a single footer button. What
 * it shows is derived on each render from the order, the clock value and the thresholds in the
 * props, so the card holds no state and passes taps on to its callbacks. The card hands its whole
 * props to TicketItems, which chooses between one plain list and a block per course.
 */
import './KitchenTicketCard.css';
import { memo } from 'react';
import type { KitchenItem, KitchenTicket } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { ageLevelOf, type KitchenThresholds, referenceTimeOf, ticketAgeMinutes } from '../tickets/age';
import { computeCourseTiming, groupByCourse } from '../tickets/courses';
import { classifyOrderSource, SOURCE_GLYPHS } from '../tickets/source';
import { isInWork, isTicketDone, shownItemsOf, ticketLaneOf } from '../tickets/states';
import { AgeBadge } from './AgeBadge';
import { type CourseHandlers, CourseHead } from './CourseHead';
import { type ItemHandlers, ItemRow } from './ItemRow';

interface KitchenTicketCardProps extends ItemHandlers, CourseHandlers {
  order: KitchenTicket;
  now: number;
  thresholds: KitchenThresholds;
  /**
   * Disables the footer button and is handed on to the rows and course heads.
   */
  busy: boolean;
  /** The ticket has just arrived. */
  flash: boolean;
  /** Minutes until its oldest dishes are made ready by themselves; 0: none will be. */
  autoBumpIn: number;
  onBumpAll: (card: KitchenTicket) => void;
  onRecall: (card: KitchenTicket) => void;
}

/**
 * memo compares the props one by one by identity, so a handler that the parent creates anew on
 * each render would redraw every card each time.
 */
export const KitchenTicketCard = memo(function KitchenTicketCard(props: KitchenTicketCardProps) {
  const { order, now, thresholds, busy, flash, autoBumpIn, onBumpAll, onRecall } = props;
  const t = useTranslator();
  const age = ticketAgeMinutes(referenceTimeOf(order), now);
  const level = ageLevelOf(age, thresholds);
  // A recently completed order still shows its age level in the badge, but gets neither the
  // overdue class nor the overdue line.
  const isOverdue = level === 'over' && !order.recentlyCompleted;
  // Decides the footer button's label, look and action together: a done ticket offers Recall, any
  // other Bump all, which stays disabled until some dish is in work.
  const isDone = isTicketDone(order);
  const badge = classifyOrderSource(order.source, order.type);
  // An empty table name counts as none, and an empty guest name likewise falls through to the
  // walk-in text.
  const heading = order.tableName
    ? t('kitchen.table', { name: order.tableName })
    : order.guestName || t('kitchen.walkIn');
  const marks = [order.recentlyCompleted && 'completed', isOverdue && 'overdue', flash && 'arrived'].filter(Boolean);

  return (
    <article className={['ticket', `lane-${ticketLaneOf(order)}`, ...marks].join(' ')}>
      <header>
        <b className="ticket-nr">
          <bdi dir="ltr">{`#${order.orderNumber}`}</bdi>
        </b>{' '}
        <h3>
          <bdi>{heading}</bdi>
        </h3>{' '}
        <AgeBadge level={level} minutes={age} />
      </header>
      <p className="ticket-meta">
        {order.guestCount ? <span>{t('kitchen.guestCount', { count: order.guestCount })}</span> : null}{' '}
        <span className={badge.external ? 'ticket-source external' : 'ticket-source'}>
          <span aria-hidden="true">{SOURCE_GLYPHS[badge.category]}</span> {t(`kitchen.badge.${badge.labelKey}`)}
        </span>
      </p>
      {isOverdue && <p className="ticket-overdue">{t('kitchen.overdue')}</p>}
      <TicketItems {...props} />
      <footer>
        <button
          type="button"
          className={isDone ? 'btn' : 'btn btn-bump'}
          disabled={busy || !(isDone || order.items.some(isInWork))}
          onClick={() => (isDone ? onRecall(order) : onBumpAll(order))}
        >
          {t(isDone ? 'kitchen.recall' : 'kitchen.bumpAll')}
        </button>
        {autoBumpIn > 0 && <p>{t('kitchen.autoBumpIn', { min: autoBumpIn })}</p>}
      </footer>
    </article>
  );
});

function TicketItems(props: KitchenTicketCardProps) {
  const { order, now, busy, onBumpItem, onSetStatus, onRequestCancel, onFireCourse, onHoldCourse } = props;
  // The rows and course blocks come from the shown items only, whereas the course timing below
  // takes all items of the order.
  const shownItems = shownItemsOf(order.items);
  const courses = groupByCourse(shownItems);

  // Used by both layouts, so a dish gets the same row with or without courses. The index is the
  // key only for an item with an empty id.
  const listOf = (items: KitchenItem[]) => (
    <ul>
      {items.map((item, index) => (
        <ItemRow key={item.id || index} {...{ item, busy, onBumpItem, onSetStatus, onRequestCancel }} />
      ))}
    </ul>
  );

  // With a single course or none there is no course head, and so nothing to fire or hold.
  if (courses.length < 2) return listOf(shownItems);
  // Matched to the blocks by course number, not by position, since the two lists are built from
  // different sets of items.
  const timings = computeCourseTiming(order.items, referenceTimeOf(order), now);
  return courses.map((course) => (
    <div key={course.courseNumber} className="ticket-course">
      <CourseHead
        timing={timings.find(({ courseNumber }) => courseNumber === course.courseNumber)}
        {...{ order, course, busy, onFireCourse, onHoldCourse }}
      />
      {listOf(course.items)}
    </div>
  ));
}
