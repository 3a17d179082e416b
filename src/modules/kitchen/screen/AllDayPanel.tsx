/*
 * Shows how much of each dish is needed over all tickets, as rows that arrive already added up,
 * with their total in the head. Without rows a short message takes the place of the list.
 */
import './AllDayPanel.css';
import { useTranslator } from '../../../core/i18n/translator';
import { type AllDayRow, allDayTotal } from '../tickets/allDay';

/**
 * Rows appear in the order given. The name is the list key, so it must occur only once among them;
 * the station is left out when it is empty.
 */
export function AllDayPanel({ rows }: { rows: AllDayRow[] }) {
  const t = useTranslator();
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: on a busy evening it scrolls, also by keyboard
    <section className="all-day" aria-label={t('kitchen.allDayTitle')} tabIndex={0}>
      <header>
        <h2>{t('kitchen.allDayTitle')}</h2> <span>{t('kitchen.allDayTotal', { count: allDayTotal(rows) })}</span>
      </header>
      {rows.length === 0 ? (
        <p>{t('kitchen.allDayEmpty')}</p>
      ) : (
        <ul>
          {rows.map(({ name, quantity, station }) => (
            <li key={name}>
              <b>{quantity}</b>{' '}
              <span>
                <bdi>{name}</bdi>{' '}
                {station && (
                  <small>
                    <bdi>{station}</bdi>
                  </small>
                )}
              </span>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}
