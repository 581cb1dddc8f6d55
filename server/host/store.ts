/** The kinds of rows: one for each account, role and town, and the town's and the machine's time at the last save. */
export const kinds = ['account', 'role', 'town', 'time'] as const;

export interface Row {
  readonly kind: (typeof kinds)[number];
  readonly id: number;
  /** As JSON. */
  readonly state: string;
}

/** A place for rows. */
export interface Store {
  /** The states of a kind, in the order of their ids. */
  read(kind: Row['kind']): Iterable<Pick<Row, 'id' | 'state'>>;
  /** Saves all rows, or throws and saves none. */
  write(rows: readonly Row[]): void;
}

export const asRow = (kind: Row['kind'], id: number, value: unknown): Row => ({
  kind,
  id,
  state: JSON.stringify(value),
});
