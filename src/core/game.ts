/**
 * Every service of the game under its class name. Services call each other in circles, so none imports another:
 * each file adds its own entry here and is reached as `game.<Name>`.
 * What a lower room asks of a higher one it declares below; the higher room's class completes it.
 */
// biome-ignore lint/suspicious/noEmptyInterface: each service's file adds its entry
export interface Game {}

const makers = new Map<string, () => unknown>();
const made = new Map<string, unknown>();

export const game = {} as Readonly<Game>;

/** Registers a service; it is made when it is first asked for. */
export function service<K extends keyof Game>(name: K, make: () => Game[K]): void {
  makers.set(name, make);
  Object.defineProperty(game, name, {
    configurable: true,
    enumerable: true,
    get() {
      if (!made.has(name)) made.set(name, makers.get(name)?.());
      return made.get(name);
    },
  });
}

/** The next player starts with nothing in memory. */
export const newGame = (): void => made.clear();
