import { useTranslator } from '../../../core/i18n/translator';

export function PendingNote({ count }: { count: number }) {
  const t = useTranslator();
  return count > 0 && <p className="alert alert-warning clock-pending">{t('timeclock.offlinePending', { count })}</p>;
}
