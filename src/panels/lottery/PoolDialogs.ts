import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, nothing } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, nameOf, rowEntry, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { chanceOf } from '../../rules/activityLottery.ts';
import { badgeOf, cardName, looksOf, tradeOf } from '../shared/staffCard.ts';
import { artOf, countOf } from '../shared/thing.ts';
import { Circle } from './Circle.ts';
import { drawsFrom, type Gift, giftState, giftsOf, type Pool, prizeThings } from './pools.ts';

const boxes = ['Info', 'Record', 'Exchange'] as const;
export type Box = (typeof boxes)[number];

/** The place of a portrait and its visible part. People of other heights have other places. */
const usual = { y: -115, mask: 235 };
const places: Readonly<Record<number, typeof usual>> = { 1: { y: -235, mask: 476 }, 3: { y: -85, mask: 175 } };

/** Room between two parts of the dialog. */
const GAP = 16;

interface Prize {
  readonly id: number;
  /** In percent. */
  readonly chance: number;
}

const prizesOf = (pool: Pool): Prize[] =>
  pool.library.map((id, i) => ({ id, chance: chanceOf(pool.libraryWeight[i] ?? 0, pool) }));

const guestsOf = ({ upCardId }: Pool): Tables['Card'][] =>
  upCardId.flatMap((id) => game.JsonTool.getExcelData('Card', id) ?? []);

const libraryRow = (id: number) => game.JsonTool.findRow('ActivityLotteryLibrary', id);

/** The player's prizes. Unknown ones are left out. */
const records = () => game.LotteryManager.getActivityLotteryRecordList().filter(({ id }) => libraryRow(id));

const cells = (things: readonly RewardEntry[]) =>
  things.map((thing) => ({ ...artOf(thing), Number: countOf(thing), data: thing }));

const inWords = (things: readonly RewardEntry[]): string =>
  things.map((thing) => `${game.ItemManager.getListTTSByItemList([thing])},`).join('');

export class PoolDialogs extends Circle {
  static closeAllBox(root: RootOf<'ActivityLottery'>): void {
    for (const box of boxes) fill(root, { [box]: { visible: false } });
  }

  static initInfoUI(root: RootOf<'ActivityLottery'>, pool: Pool): void {
    const box = root.find('Info');
    const guests = guestsOf(pool);
    const visible = guests.length > 0;
    fill(box, { List_3: guests.map(guestCell) });
    fill(box, { List_3: { visible }, Bg_3: { visible }, Info1Button: { visible } });
    makeRoom(box, visible);
    fill(box, {
      List_4: prizesOf(pool).map(({ id, chance }) => {
        const [thing] = prizeThings(id);
        return {
          ...artOf(thing),
          Name: nameOf(libraryRow(id)),
          Number: thing ? countOf(thing) : '',
          Pro: text(Show.prizeChance, chance),
          data: thing,
        };
      }),
    });
    box.visible = true;
  }

  static initRecordUI(root: RootOf<'ActivityLottery'>): void {
    const rows = records().map(({ id, time }, index) => ({
      Bottom: { visible: index % 2 === 1 },
      Time: game.Utilities.timestampToDate(time),
      List_8: cells(prizeThings(id)),
    }));
    fill(root, { Record: { visible: true }, 'Record.List_2': rows });
    fill(root, {
      'Record.List_2': { visible: rows.length > 0 },
      ...nothing('Record.Nothing', rows.length ? '' : text(Show.empty)),
    });
  }

  static initExchangeUI(root: RootOf<'ActivityLottery'>, pool: Pool): void {
    const draws = drawsFrom(pool);
    const made = ({ lotteryCount }: Gift) => colored(draws, draws >= lotteryCount);
    fill(root, {
      'Exchange.List_5': giftsOf(pool).map((gift) => {
        const state = giftState(gift, pool);
        return {
          Count: `${made(gift)}/${gift.lotteryCount}`,
          Label: { visible: state === 'taken' },
          Button_List_5: { visible: state !== 'taken', gray: state === 'waits' },
          List_6: cells(rewardsOf(gift)),
          data: gift,
        };
      }),
      Exchange: { visible: true },
    });
  }

  static initInfoUIByA11y(pool: Pool): FocusItem[] {
    const guests = guestsOf(pool).map((card) => {
      const quality = game.CardManager.getTextByQuality(card.quality);
      return [
        spoken(Say.guestName, cardName(card)),
        spoken(Say.guestTrade, tradeOf(card).name),
        spoken(Say.guestQuality, quality),
        '',
      ].join(',');
    });
    return [
      entry('CardTTS', guests.length ? spoken(Say.guestsToInvite, guests.join('')) : spoken(Say.noStarGuests)),
      entry('ProBtn', spoken(Say.tapThroughChances)),
    ];
  }

  static initRewardListByA11y(pool: Pool): FocusItem[] {
    return prizesOf(pool).map(({ id, chance }, index) => {
      const things = prizeThings(id);
      return rowEntry('RewardTTS', index, things[0], inWords(things) + spoken(Say.prizeChance, chance));
    });
  }

  static initRecordUIByA11y(): FocusItem[] {
    const drawn = records().map(({ id, time }, index) => {
      const date = game.Utilities.timestampToDate(time, spoken(Say.dateFormat));
      return rowEntry('RecordTTS', index, undefined, inWords(prizeThings(id)) + spoken(Say.drawDate, date));
    });
    return [...drawn, entry('ClaimTTS', text(Show.yourLastDraws))];
  }

  static initExchangeUIByA11y(pool: Pool): FocusItem[] {
    return giftsOf(pool).map((gift, index) => {
      const brings = spoken(Say.drawGiftBrings, inWords(rewardsOf(gift))) + spoken(stateWords[giftState(gift, pool)]);
      return rowEntry(
        'Button_List_5',
        index,
        gift,
        spoken(Say.giftForDraws, gift.lotteryCount),
        spoken(Say.giftDrawsSoFar, drawsFrom(pool)),
        brings,
      );
    });
  }
}

const stateWords = { taken: Say.drawGiftCollected, ready: Say.tapToCollectGift, waits: Say.notEnoughDraws } as const;

function guestCell(card: Tables['Card']) {
  const { head, icon, heightType = 0 } = looksOf(card);
  const { y, mask } = places[heightType] ?? usual;
  const career = uiPicture(game.JsonTool.findRow('CardCareer', card.career)?.careerIconId ?? 0);
  return {
    Head: portrait(head),
    Level: badgeOf(card),
    Name: cardName(card),
    'Career.Icon': { skin: career, visible: !!career },
    Char: { skin: portrait(icon), x: 310, y },
    'Char.Mask': { x: 92, y: mask },
  };
}

/** Without guests the prizes use their room. */
function makeRoom(box: Node, hasGuests: boolean): void {
  const part = (name: string) => box.find(name) as Node;
  const [guests, heading, prizes] = [part('List_3'), part('Bg_4'), part('List_4')];
  const bottom = prizes.y + prizes.height;
  heading.y = hasGuests ? guests.y + guests.height + GAP : part('Bg_3').y;
  prizes.y = heading.y + heading.height + GAP;
  prizes.height = bottom - prizes.y;
}
