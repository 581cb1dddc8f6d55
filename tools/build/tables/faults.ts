/**
 * Reports a fault: its file and line, its column, and the explanation. Many rows may name the same `missing` thing,
 * which is reported only with the first of them.
 */
export type Report = (place: string, column: string, fault: string, missing?: boolean) => void;

interface Fault {
  readonly place: string;
  readonly columns: Set<string>;
  readonly fault: string;
  /** Other rows with the same fault. */
  readonly others: Set<string>;
}

/** Collects faults, so that one mistake makes one line. */
export class Faults {
  readonly #all = new Map<string, Fault>();

  readonly report: Report = (place, column, fault, missing = false) => {
    const cause = missing ? fault : `${place} ${fault}`;
    const known = this.#all.get(cause) ?? { place, columns: new Set(), fault, others: new Set() };
    this.#all.set(cause, known);
    if (known.place !== place) known.others.add(place);
    else if (column) known.columns.add(column);
  };

  /** Ends the build if there are any, with a line for each, by file and line. */
  end(): void {
    const { compare } = new Intl.Collator('en', { numeric: true });
    const lines = [...this.#all.values()]
      .sort((one, other) => compare(one.place, other.place))
      .map(({ place, columns, fault, others }) => {
        const where = [place, [...columns].join(', ')].filter(Boolean).join(' ');
        const [other, ...more] = others;
        return `${where}: ${fault}${other ? `; also in ${other}` : ''}${more.length ? ` and ${more.length} more` : ''}`;
      });
    if (lines.length) throw new Error(`Mistakes in the data tables:\n${lines.join('\n')}`);
  }
}
