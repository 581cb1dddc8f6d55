/** What is kept: one row for each account, role and town, and one that tells when it was saved. */
export const kinds = ['account', 'role', 'town', 'time'] as const;

export interface Row {
  readonly kind: (typeof kinds)[number];
  readonly id: number;
  /** As JSON. */
  readonly state: string;
}

/** Where rows are kept. */
export interface Store {
  /** The states of a kind, in the order of their ids. */
  read(kind: Row['kind']): Iterable<Pick<Row, 'id' | 'state'>>;
  /** Keeps all of these, or throws and has kept none. */
  write(rows: readonly Row[]): void;
}

export const asRow = (kind: Row['kind'], id: number, value: unknown): Row => ({
  kind,
  id,
  state: JSON.stringify(value),
});
