import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { soMany, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';

/**
 * Tells that a friend has brought the goods of an order. `then` closes the question that was open about it. Some servers
 * don't tell the friend's name.
 */
export function tellBrought(name: string, goods: RewardEntry | undefined, then: () => void): void {
  const helper = name || text(Show.somebody);
  game.TipsManager.showTip(text(Show.helperBrought, escapeText(helper)));
  game.TTSManager.lockTTS(spoken(Say.helperBrought, helper, soMany(goods?.count, goods?.table)), then);
}
