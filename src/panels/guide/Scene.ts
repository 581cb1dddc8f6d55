import type { Direction } from '../../core/Direction.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import type { Node } from '../../engine/index.ts';
import type { Guide } from './Guide.ts';

/** What a player chose on a panel, or what has happened there. */
export interface Choice {
  /** Of the node, or of what an entry stands for; none for an event. */
  readonly name: string;
  /** Its place in its list. */
  readonly index: number;
  readonly event?: string;
  /** Only by sight. */
  readonly node?: Node;
  /** The record behind the row or the entry. */
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  readonly record?: any;
}

/** What the guide does on one panel. Every answer tells whether the panel does nothing more. */
export interface Scene {
  /** The panel has opened. */
  open?(guide: Guide): void;
  /** No answer: it isn't what the step wants. */
  click(guide: Guide, choice: Choice): boolean | undefined;
  /** No answer: up and down are refused. */
  swipe?(guide: Guide, direction: Direction): boolean | undefined;
  /** Shorter words for a step, once the player is on the way: a row of "TextTTS". */
  words?(guide: Guide): number | undefined;
  /** The names in the words of a step. */
  names?(step: number): string[];
}

/** The panels on which the guide does something. */
export type Scenes = { readonly [K in PanelKey]?: Scene };
