/** What is known only once the game runs; whoever starts it sets it. */
export const settings = {
  /** The client's page, to which invitations lead. */
  page: 'http://localhost:5173/',
  /** Whether players may give themselves anything, as developers do. Nothing that a client says changes it. */
  areAllDevelopers: false,
};
