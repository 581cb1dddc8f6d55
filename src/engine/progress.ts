import { Image } from './image.ts';
import type { Node } from './node.ts';
import { kind } from './prefab.ts';

/** Shows a value from 0 to 1 by the width of its child `Fill`, whose margin is the same on both sides. */
export class ProgressBar extends Image {
  static override readonly fields = { ...Image.fields, value: 'number' } as const;

  #value = 0;

  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    this.#value = value;
    this.arrange();
  }

  /** The filled part of the bar, from 0 to 1. A part of nothing fills nothing. */
  protected get share(): number {
    return Math.min(1, Math.max(0, this.value || 0));
  }

  protected override fitView(): void {
    super.fitView();
    this.arrange();
  }

  protected override arrange(): void {
    const fill = this.child('Fill');
    // Squeezed, its round ends would stand out over those of the bar.
    if (fill) fill.width = this.share && Math.max(fill.height, this.lengthOf(fill) * this.share);
  }

  /** The length of the way on which a part can move. */
  protected lengthOf(part: Node): number {
    return this.width - 2 * part.x;
  }
}

declare module './prefab.ts' {
  interface Kinds {
    ProgressBar: typeof ProgressBar;
  }
}
kind('ProgressBar', ProgressBar);
