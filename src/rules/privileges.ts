/** The advantages that privilege cards lend, as messages number them. */
export const PRIVILEGE = {
  helps: 1,
  requests: 2,
  places: 3,
  sale: 4,
  energy: 5,
  frame: 6,
  bubble: 7,
  refresh: 9,
  sends: 10,
  takes: 11,
} as const;
