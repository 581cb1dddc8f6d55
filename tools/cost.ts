/** Work like the client's, which looks through records and makes new ones. */
function yardstick(): number {
  const rows = Array.from({ length: 2000 }, (_, id) => ({ id, price: [id % 7, id % 11], name: `Row ${id}` }));
  return new Map(rows.filter(({ price }) => price.some((part) => part > 3)).map((row) => [row.name, row])).size;
}

/** The milliseconds that it takes on the machine for which the limits were written. */
const YARDSTICK = 0.24;

/** Milliseconds that the processor has worked for this program. Time that others take from it doesn't count. */
function worked(): number {
  // Windows counts it in steps of 16 ms, longer than most runs.
  if (process.platform === 'win32') return performance.now();
  const { user, system } = process.cpuUsage();
  return (user + system) / 1000;
}

/** The milliseconds of work of each of many runs. */
export const timesOf = (count: number, run: (i: number) => void): number[] =>
  Array.from({ length: count }, (_, i) => {
    const before = worked();
    run(i);
    return worked() - before;
  });

/** The milliseconds that something costs: its fastest run, held against the yardstick, as the machine may be slow. */
export const costOf = (times: readonly number[]): number =>
  (YARDSTICK * Math.min(...times)) / Math.min(...timesOf(300, yardstick));
