/**
 * Every service of the game under its class name. Services call each other in circles, so none imports another:
 * they are reached as `game.<Name>`, and each room lists its own in `services.ts`.
 * The operations that a room needs of a higher one are declared in its `needs.ts`; the higher room's class completes them.
 */
// biome-ignore lint/suspicious/noEmptyInterface: each room adds its services
export interface Game {}

type Makers = Readonly<Record<string, () => unknown>>;

/** The services that these functions make. */
export type Made<T extends Makers> = { [K in keyof T]: ReturnType<T[K]> };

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

export function register(makers: Makers): void {
  for (const [name, make] of Object.entries(makers)) service(name as keyof Game, make as () => never);
}

/** The next player starts with nothing in memory. */
export const newGame = (): void => made.clear();
