/** What is known only once the game runs; whoever starts it sets it. */
export const settings = {
  /** The client's page, to which invitations lead. */
  page: 'http://localhost:5173/',
};
