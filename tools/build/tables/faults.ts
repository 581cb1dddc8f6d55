/**
 * Notes a fault: its file and line, its column, and what is wrong. Whatever is `missing` may be named in many rows, and
 * is told with the first of them.
 */
export type Report = (place: string, column: string, fault: string, missing?: boolean) => void;

interface Fault {
  readonly place: string;
  readonly columns: Set<string>;
  readonly fault: string;
  /** Other rows that have it, too. */
  readonly others: Set<string>;
}

/** Gathers faults, so that one mistake is one line. */
export class Faults {
  readonly #all = new Map<string, Fault>();

  readonly report: Report = (place, column, fault, missing = false) => {
    const cause = missing ? fault : `${place} ${fault}`;
    const known = this.#all.get(cause) ?? { place, columns: new Set(), fault, others: new Set() };
    this.#all.set(cause, known);
    if (known.place !== place) known.others.add(place);
    else if (column) known.columns.add(column);
  };

  /** A line for each, by file and line. */
  lines(): string[] {
    const { compare } = new Intl.Collator('en', { numeric: true });
    return [...this.#all.values()]
      .sort((one, other) => compare(one.place, other.place))
      .map(({ place, columns, fault, others }) => {
        const where = [place, [...columns].join(', ')].filter(Boolean).join(' ');
        const [other, ...more] = others;
        return `${where}: ${fault}${other ? `; also in ${other}` : ''}${more.length ? ` and ${more.length} more` : ''}`;
      });
  }
}
