import './Lanes.css';
import type { ReactNode } from 'react';
import type { KitchenTicket } from '../../../core/api/kitchen';
import { useTranslator } from '../../../core/i18n/translator';
import { KITCHEN_LANES, type KitchenLane, ticketLaneOf } from '../tickets/states';

const TITLE_KEYS = {
  waiting: 'kitchen.laneWaiting',
  preparing: 'kitchen.lanePreparing',
  ready: 'kitchen.laneReady',
} as const;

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
    <div className="lane-tabs segment" role="group" aria-label={t('kitchen.laneFilter')}>
      {lanes.map(({ lane, tickets }) => (
        <button key={lane} type="button" aria-pressed={lane === chosen} onClick={() => onChoose(lane)}>
          {t(TITLE_KEYS[lane])} <b>{tickets.length}</b>
        </button>
      ))}
    </div>
  );
}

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
