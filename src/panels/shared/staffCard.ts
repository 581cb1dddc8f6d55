import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { nameOf, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { CardHire, CardRecord } from '../../managers/cards/CardManager.ts';
import { tables } from '../../managers/cards/tables.ts';
import { bountyRow } from '../../rules/bounties.ts';

type Card = Partial<Tables['Card']>;

/** The colours of a card's frame and of its name's outline, by quality. */
const colors = ['#81c286', '#7bb0ff', '#d686ff', '#ffd631', '#ff4949'];

export const qualityColor = ({ quality = 0 }: Card): string => colors[quality - 1] ?? '#ffffff';

const badges = [Picture.badgeR, Picture.badgeSr, Picture.badgeSsr, Picture.badgeSsrPlus, Picture.badgeUr] as const;

/** The badge with the name of a card's quality. */
export const badgeOf = ({ quality = 0 }: Card): string => uiPicture(badges[quality - 1] ?? 0);

export const looksOf = ({ resId = 0 }: Card): Partial<Tables['CardResource']> =>
  game.JsonTool.findRow('CardResource', resId) ?? {};

/** The name of a card's trade, and its words for players who invite it. */
export function tradeOf({ career = 0 }: Card): { name: string; words: string } {
  const row = game.JsonTool.findRow('CardCareer', career);
  return row ? { name: text(row.nameId), words: text(row.recruitDesTextId) } : { name: '', words: '' };
}

export const cardName = ({ nameId = 0 }: Card): string => nameOf({ nameId });

/** The marks of cards that are busy, as pictures and in words. */
const AT_WORK = { picture: Picture.inBuilding, text: Show.busyAtWork, said: Say.busyAtWork };
export const ON_BOUNTY = { picture: Picture.onBounty, text: Show.onBounty, said: Say.onBounty };

export const busyMark = ({ buildingId, bountyTaskId }: CardRecord) =>
  buildingId ? AT_WORK : bountyTaskId ? ON_BOUNTY : undefined;

/** The name of the bounty task that a card is sent to. */
export function bountyName({ bountyTaskId: task_id, bountyTaskType: task_type }: CardRecord | CardHire): string {
  const row = bountyRow(tables, { task_id, task_type });
  return row ? text(row.nameId) : '';
}

/** Draws a card of the prefab part `staffCard`. Somebody who can't be chosen is dim. */
export function drawStaffCard(node: Node, card: Card, isDim: boolean, frame = 'Plate'): void {
  const { bgSmall = 0, bust, career = 0 } = looksOf(card);
  const color = qualityColor(card);
  const trade = uiPicture(career);
  fill(node, {
    [frame]: { color },
    Bg: uiPicture(bgSmall),
    Icon: portrait(bust),
    Bottom: uiPicture(Picture.cardBand),
    Career: trade,
    Bg_1: { visible: isDim },
    Icon_1: { visible: isDim, skin: portrait(bust) },
    Name: { text: `<img src='${trade}' width='25' height='25'/> ${cardName(card)}`, strokeColor: color },
  });
}

/** Lights this many of thirty stars, in five rows of six. */
export function drawStars(node: Node, star: number): void {
  for (let place = 0; place < 30; place++)
    fill(node, { [`Star_${Math.floor(place / 6)}.${(place % 6) + 1}`]: { visible: place < star } });
}
