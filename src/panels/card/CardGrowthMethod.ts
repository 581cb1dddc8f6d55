import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, nameOf, soMany, spoken, text } from '../../core/words.ts';
import { type List, type Node, tweens } from '../../engine/index.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { tables } from '../../managers/cards/tables.ts';
import { entriesOf, type Priced } from '../../managers/items/prices.ts';
import { starRow } from '../../rules/cards.ts';
import type { Conditions } from '../../rules/conditions.ts';
import { starName } from '../common/StarUpMethod.ts';
import { demandsOf } from '../shared/allows.ts';
import { drawStars } from '../shared/staffCard.ts';
import { artIn, artOf, lackWords, owned } from '../shared/thing.ts';

type Step = Conditions & Priced;

export function medalsFor(card: CardRecord): number {
  const { done, span } = game.CardManager.getLevelProgress(card);
  return Math.max(0, Math.min(game.ItemManager.getCardUpgradeItem().count, span - done));
}

/** The next star with its conditions; undefined after the last one. */
export const nextStar = ({ id, star }: CardRecord): Step | undefined => starRow(tables, id, star + 1);

/** The card as it would be with another star. */
const withStar = (card: CardRecord): CardRecord => {
  const star = card.star + 1;
  return { ...card, star, score: game.CardManager.getCardScoreByLvAndId(card.level, star, card.id) };
};

const limitOf = ({ star, id }: CardRecord): number => game.CardManager.getCardLevelLimit(star, id);

const opensLevels = (before: CardRecord, after: CardRecord): boolean =>
  limitOf(after) > 0 && limitOf(after) !== limitOf(before);

const skillOf = ({ id, level, star }: CardRecord) => game.CardManager.getCardCurrentSkill(id, level, star).at(-1);

/** The values of a card that change with its next star, and its new skill. */
function valuesOf(card: CardRecord, before: CardRecord, after: CardRecord) {
  const skill = skillOf(card);
  const value = (picture: number, Name: string, Value: number) => ({
    Icon: uiPicture(picture),
    Name,
    Value,
    SkillBtn: { visible: false },
  });
  return [
    ...(before.score === after.score ? [] : [value(Picture.score, text(Show.score), card.score)]),
    ...(opensLevels(before, after) ? [value(Picture.arrowUp, text(Show.highestLevel), limitOf(card))] : []),
    {
      Icon: uiPicture(Picture.starWithSkill),
      Name: skill?.name ?? '',
      Value: '',
      SkillBtn: { visible: true },
      data: skill,
    },
  ];
}

/** Stars are shown in rows of six. This is the number in the last row. */
const inRow = (star: number): number => (star ? ((star - 1) % 6) + 1 : 0);

/**
 * Heights in the box of the next star: a side with its new name, or with its stars and a number of values, and the
 * rest.
 */
const STATE = { renamed: 332, stars: 72, value: 64, below: 358 } as const;

export class CardGrowthMethod extends PanelMethod {
  static initPractice(root: RootOf<'CardInfo'>, card: CardRecord): void {
    const medals = game.ItemManager.getCardUpgradeItem();
    const most = medalsFor(card);
    const count = game.StringUtil.getColorText(game.StringUtil.formatNumber(medals.count), '#ba7d45');
    fill(root.find('Experience'), {
      ...artIn('Item', medals),
      Name: nameOf(medals.table),
      Number: text(Show.owned, count),
      'Quantity.Slider': { min: 0, max: most, value: most },
    });
    CardGrowthMethod.drawCount(root, card, most);
  }

  /** The front bar shows the card's experience, the back one the gain by the chosen medals. */
  static drawCount(root: RootOf<'CardInfo'>, card: CardRecord, count: number): void {
    const { done, span } = game.CardManager.getLevelProgress(card);
    const added = game.StringUtil.getColorText(String(count), '#77ca1d');
    fill(root.find('Experience'), {
      'Quantity.Number': text(Show.outOf, count, medalsFor(card)),
      ExpectBar: { value: (done + count) / span },
      'ExpectBar.CurBar': { value: done / span },
      'ExpectBar.CurBar.Label': text(Show.expectedProgress, done, added, span),
    });
  }

  static initPracticeByA11y(count: number): FocusItem[] {
    const medals = game.ItemManager.getCardUpgradeItem();
    const given = soMany(count, medals.table);
    return [entry('ConfirmBtn', spoken(Say.giveMedals, given, medals.count), spoken(Say.swipeToAdjust))];
  }

  // ---- the next star ----

  static initUpStar(root: RootOf<'CardInfo'>, card: CardRecord): void {
    const next = nextStar(card);
    if (!next) return;
    const box = root.find('UpStar');
    const after = withStar(card);
    const isRenamed = starName(card) !== starName(after);
    drawStars(box.find('List_Star'), card.star);
    fill(box, {
      'Bottom.Label': starName(card),
      'Content.List_Item': entriesOf(next).map((thing) => ({
        Icon: artOf(thing).Icon,
        Number: owned(thing),
      })),
    });
    const values = [card, after].map((each) => valuesOf(each, card, after));
    const height = isRenamed ? STATE.renamed : STATE.stars + STATE.value * Math.max(...values.map((all) => all.length));
    const top = box.find('Box_1').y;
    box.height = top + height + STATE.below;
    fill(box, { Next: { y: top + (height - 48) / 2 } });
    for (const [i, each] of [card, after].entries()) {
      const side = box.find(`Box_${i + 1}`) as Node;
      side.height = height;
      fill(side, {
        'Bottom.Label': starName(each),
        Bottom: { visible: isRenamed },
        List: values[i] ?? [],
      });
      for (let place = 1; place <= 6; place++)
        fill(side, { [`Star_${i + 1}.${place}`]: { visible: place <= inRow(each.star) } });
    }
    CardGrowthMethod.#drawTips(box, next);
  }

  static #drawTips(box: Node, next: Step): void {
    const unmet = game.RoleManager.checkCondition(next);
    const [first] = demandsOf(next);
    const met = first ? colored(first.text) : '';
    fill(box, {
      'Tips.Lock': uiPicture(unmet ? Picture.lock : Picture.doneCheck),
      'Tips.Label': unmet && unmet !== true ? unmet.text : met,
      UpStarBtn: { gray: !!unmet },
    });
  }

  /** Lets the new star and the new values light up. */
  static celebrate(root: RootOf<'CardInfo'>, { star }: CardRecord): void {
    const flash = root.find(`UpStar.List_Star.Star_${Math.floor((star - 1) / 6)}.Animation`) as Node;
    const { width } = flash.parentNode as Node;
    flash.fill({ x: ((inRow(star) - 0.5) * width) / 6, alpha: 0, scale: { x: 1, y: 1 } });
    tweens.chain(flash, [
      [{ alpha: 1, scale: { x: 3, y: 3 } }, 100],
      [{ alpha: 0, scale: { x: 1, y: 1 } }, 1000],
    ]);
    for (const { nodes } of [1, 2].map((side) => root.find(`UpStar.Box_${side}.List`) as List))
      for (const cell of nodes)
        tweens.chain(cell.child('Highlight') as Node, [
          [{ alpha: 1 }, 200],
          [{ alpha: 0 }, 800],
        ]);
  }

  static initUpStarByA11y(card: CardRecord): FocusItem[] {
    const next = nextStar(card);
    if (!next) return [];
    const after = withStar(card);
    const skills = [skillOf(card), skillOf(after)];
    const words = [
      spoken(Say.confirmUse),
      ...entriesOf(next).map(({ count, table }) => soMany(count, table)),
      ...lackWords(entriesOf(next)),
      // Conditions that are met aren't said.
      ...demandsOf(next)
        .filter(({ type }) => game.RoleManager.checkCondition(next, { type }))
        .map(({ tts }) => tts),
      spoken(Say.leadsToStar, starName(after), after.star),
      spoken(Say.itBrings),
    ];
    if (opensLevels(card, after)) words.push(spoken(Say.levelsUpTo, limitOf(after)));
    words.push(spoken(Say.scoreUp, after.score - card.score));
    const [old, now] = skills.map((skill) => `${skill?.name}, ${skill?.desc}`);
    if (skills[0]?.skillId[0] !== skills[1]?.skillId[0]) words.push(spoken(Say.skillChanges, old, now));
    return [entry('UpStarBtn', ...words, spoken(Say.tapForStar))];
  }
}
