import { type Node, stage, type Touch } from '../engine/index.ts';

/** The game must not take a tap on this button for one of its own. */
export function ownTaps(button: Node | undefined, act: () => void): void {
  button?.on('press', ({ id }: Touch) => stage.dropTap(id));
  button?.on('release', act);
}
