import type { Direction } from '../../core/Direction.ts';
import type { Say } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { Node } from '../../engine/index.ts';
import type { Guide } from './Guide.ts';

/** A node or entry that the player chose, or an event on the panel. */
export interface Choice {
  /** The name of the node or of the entry's node. */
  readonly name: string;
  readonly index: number;
  readonly event?: string;
  /** Only set in play by sight. */
  readonly node?: Node;
  /** The record behind the row or the entry. */
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  readonly record?: any;
}

/** The guide's part on one panel. Functions return true to stop the panel's own action. */
export interface Scene {
  open?(guide: Guide): void;
  /** Undefined: this isn't what the step asks for. */
  click(guide: Guide, choice: Choice): boolean | undefined;
  /** Undefined: swipes up and down are refused. */
  swipe?(guide: Guide, direction: Direction): boolean | undefined;
  /** Shorter words for a step once the player is on the way. */
  words?(guide: Guide): Say | undefined;
  /** The names for the places in the words of a step. */
  names?(step: number): string[];
}

export type Scenes = { readonly [K in PanelKey]?: Scene };
