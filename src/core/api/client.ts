import { auth } from './auth';
import { dailyNotes } from './dailyNotes';
import { hotel, reservations } from './guests';
import { kds, kdsStations } from './kitchen';
import { menu } from './menu';
import { operations } from './operations';
import { orders } from './orders';
import { payment, vouchers } from './payment';
import { tables } from './tables';
import { terminals } from './terminals';
import { timeclock } from './timeclock';
import { venues } from './venues';

/** Every operation of the suite's server. It holds no state, retries nothing and reshapes no answer. */
export const apiClient = {
  auth,
  terminals,
  dailyNotes,
  timeclock,
  kds,
  kdsStations,
  menu,
  tables,
  venues,
  orders,
  payment,
  vouchers,
  hotel,
  reservations,
  operations,
};
