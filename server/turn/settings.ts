/** Settings that are known only at the start of the game. */
export const settings = {
  /** The address of the client's page, for invitations. */
  page: 'http://localhost:5173/',
  /** Whether players may use the developer tools. No message of a client can change it. */
  areAllDevelopers: false,
};
