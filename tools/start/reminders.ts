import { rows } from '../../server/turn/tables.ts';

/** Half a year, in seconds. */
const AHEAD = 183 * 24 * 3600;

/** Calendars whose rows end one day, with the end of the last row. */
const calendars = {
  'weekly rank boards': () => ({ table: 'RankConf', ends: rows('RankConf').map(({ endTime }) => endTime) }),
  "fair's draws": () => ({
    table: 'ActivityLotteryCfg',
    ends: rows('ActivityLotteryCfg').map(({ endTime }) => endTime),
  }),
  "fair's shops": () => ({ table: 'ShopCfg', ends: rows('ShopCfg').map(({ et }) => et) }),
};

/** Reminders of calendars that end within half a year. */
export function reminders(now = Date.now() / 1000): string[] {
  return Object.entries(calendars).flatMap(([what, read]) => {
    const { table, ends } = read();
    const last = Math.max(...ends);
    const day = new Date(last * 1000).toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric' });
    return last - now < AHEAD ? `The ${what} end on ${day}: add rows to ${table}.` : [];
  });
}
