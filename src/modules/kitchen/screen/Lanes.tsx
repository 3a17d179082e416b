/*
 * Sorts tickets into lanes and draws them, as tabs with counts and as columns with cards. Both
 * components take the result of the same split, so a tab and its column show the same number.
 * Lanes renders every column and marks the chosen one with a class, which leaves it to the styles
 * to hide the others on a small screen.
 */
import './Lanes.css';
import type { ReactNode } from 'react';
import type { KitchenTicket } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { Segment } from '../../../ui/Segment';
import { KITCHEN_LANES, type KitchenLane, ticketLaneOf } from '../tickets/states';

/**
 * Kept as literal types, so that the translator can check the keys.
 */
const TITLE_KEYS = {
  waiting: 'kitchen.laneWaiting',
  preparing: 'kitchen.lanePreparing',
  ready: 'kitchen.laneReady',
} as const;

/**
 * Every lane is present even when empty, in the order of KITCHEN_LANES, and tickets keep their
 * order within it.
 */
export const splitIntoLanes = (tickets: KitchenTicket[]) =>
  KITCHEN_LANES.map((lane) => ({ lane, tickets: tickets.filter((ticket) => ticketLaneOf(ticket) === lane) }));

interface LaneProps {
  lanes: ReturnType<typeof splitIntoLanes>;
  /** The one lane that a small screen shows. */
  chosen: KitchenLane;
}

export function LaneTabs({ lanes, chosen, onChoose }: LaneProps & { onChoose: (lane: KitchenLane) => void }) {
  const t = useTranslator();
  return (
    <Segment
      label={t('kitchen.laneFilter')}
      className="lane-tabs"
      choices={KITCHEN_LANES}
      labelOf={(lane) => (
        <>
          {t(TITLE_KEYS[lane])} <b>{lanes.find((each) => each.lane === lane)?.tickets.length}</b>
        </>
      )}
      chosen={chosen}
      onChoose={onChoose}
    />
  );
}

/**
 * The caller decides how cards look; cardsOf is called only for a lane that has tickets.
 */
export function Lanes({ lanes, chosen, cardsOf }: LaneProps & { cardsOf: (tickets: KitchenTicket[]) => ReactNode }) {
  const t = useTranslator();
  return (
    <div className="lanes">
      {lanes.map(({ lane, tickets }) => (
        <section
          key={lane}
          className={`lane lane-${lane}${lane === chosen ? ' current' : ''}`}
          aria-label={t(TITLE_KEYS[lane])}
        >
          <h2>
            {t(TITLE_KEYS[lane])} <b>{tickets.length}</b>
          </h2>
          {tickets.length > 0 ? cardsOf(tickets) : <p className="lane-empty">{t('kitchen.laneEmpty')}</p>}
        </section>
      ))}
    </div>
  );
}
