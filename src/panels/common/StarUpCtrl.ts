import type { Node } from '../../engine/index.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { CelebrationCtrl } from './CelebrationCtrl.ts';
import { StarUpMethod } from './StarUpMethod.ts';

/** Celebrates a card's new star. In play by ear the words came before. */
export class StarUpCtrl extends CelebrationCtrl<'StarUp'> {
  protected override readonly shower = {
    task: 'UpStarCtrl_StarLoop',
    every: 100,
    first: 5,
    flight: ({ width, height }: Node) => ({
      x: width / 2,
      y: height / 2,
      from: 0,
      reach: Math.min(width, height) / 2,
      ms: 500,
    }),
  };

  override onOpen(openArgs?: readonly [before: CardRecord, after: CardRecord]): void {
    super.onOpen(openArgs);
    // After the return from another panel there are no new arguments.
    if (openArgs?.length) StarUpMethod.initUI(this.panel, ...openArgs);
  }
}
