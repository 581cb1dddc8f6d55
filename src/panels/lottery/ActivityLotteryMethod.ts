import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, helpEntry, nameOf, priced, rowEntry, spoken, text } from '../../core/words.ts';
import { type Node, oneOf } from '../../engine/index.ts';
import { inGems } from '../shared/costArgs.ts';
import { badgeOf, cardName, looksOf, tradeOf } from '../shared/staffCard.ts';
import { artIn, artOf, exactCount } from '../shared/thing.ts';
import { PoolDialogs } from './PoolDialogs.ts';
import type { Pool } from './pools.ts';
import * as lottery from './pools.ts';

/** The host of the raffle, a row of "ResourceSpine", and his movements between draws. */
const HOST = 20060;
const moves = ['Idle', 'Drums'];

/** The details of a pool, in the order of their buttons. */
const about = [
  { sign: Picture.aboutPrizes, name: Show.prizes },
  { sign: Picture.drawRecord, name: Show.record },
  { sign: Picture.exchange, name: Show.gifts },
] as const;

const countdown = (ms: number): string => game.Utilities.formatCountdownTwoUnits(ms);
const dateOf = (seconds: number): string => game.Utilities.timestampToDate(seconds * 1000, text(Show.dayFormat));

const gems = (): RewardEntry | undefined => game.ItemManager.getListByArray(inGems(1))[0];

const stockOf = (thing: RewardEntry | undefined): number => thing?.havingCount ?? 0;
const shownStock = (thing: RewardEntry | undefined): string => String(game.StringUtil.formatNumber(stockOf(thing)));

/** The words for the guest whom the first prize invites. */
function invited(pool: Pool): string {
  const guest = lottery.guestOf(pool);
  return guest && lottery.invites(pool, guest) ? cardName(guest) : '';
}

function promise(pool: Pool): string {
  const words = text(Show.guaranteedIn, lottery.toFirst(pool), lottery.firstPrizeWords(pool));
  const guest = invited(pool);
  return guest ? text(Show.enoughToInvite, words, guest) : words;
}

const hasGifts = ({ lotteryCountRewardId }: Pool): boolean => lotteryCountRewardId.length > 0;

export class ActivityLotteryMethod extends PoolDialogs {
  static initUI(root: RootOf<'ActivityLottery'>, pools: readonly Pool[], pool: Pool): void {
    fill(root, { Main: { visible: true } });
    ActivityLotteryMethod.switchLayer(root, 1);
    ActivityLotteryMethod.initTypeList(root, pools, pool);
    ActivityLotteryMethod.initMainUI(root, pool);
  }

  /** On the second layer the page is dark below the open dialog. */
  static switchLayer(root: RootOf<'ActivityLottery'>, layer: 1 | 2): void {
    fill(root, { Bg: { visible: layer === 2 } });
  }

  static closeAllDialog(root: RootOf<'ActivityLottery'>): void {
    ActivityLotteryMethod.closeAllBox(root);
    ActivityLotteryMethod.switchLayer(root, 1);
  }

  static initTypeList(root: RootOf<'ActivityLottery'>, pools: readonly Pool[], selected: Pool): void {
    const list = root.find('Main.List_7');
    list.render = (cell) => ActivityLotteryMethod.handleTypeList(cell, selected);
    list.array = pools.map((data) => ({ ...timeCell(data), Icon: uiPicture(data.cardPoolImageId), data }));
  }

  static handleTypeList(cell: Node, selected: Pool): void {
    cell.fill({ gray: cell.dataSource.data !== selected });
  }

  static drawTimes(root: RootOf<'ActivityLottery'>): void {
    const list = root.find('Main.List_7');
    for (const [i, { data }] of list.array.entries()) fill(list.cellAt(i), timeCell(data));
  }

  static initMainUI(root: RootOf<'ActivityLottery'>, pool: Pool): void {
    const name = text(pool.lotteryName);
    const left = lottery.closesIn(pool) ?? 0;
    const icon = artOf(lottery.ticketOf(pool)).Icon;
    const prize = lottery.firstPrize(pool);
    fill(root, {
      'Main.Time': { visible: left > 0, text: text(Show.timeUntilEnd, countdown(left)) },
      'Main.Detail.Bg': uiPicture(pool.imageId),
      'Main.Detail.Name': name,
      'Main.Detail.Name_1': name,
      'Main.Detail.Name_2': name,
      'Main.Detail.Icon_1': icon,
      'Main.Detail.Number_1': shownStock(lottery.ticketOf(pool)),
      'Main.Detail.Icon_2': artOf(gems()).Icon,
      'Main.Detail.Number_2': shownStock(gems()),
      ...artIn('Main.Detail.Prize', prize),
      'Main.Detail.Prize.Number': prize ? exactCount(prize) : '',
      'Main.Detail.Tips': promise(pool),
      'Main.Detail.OneBtn.Label.Icon': icon,
      'Main.Detail.OneBtn.Label.Icon.Number': lottery.priceOfDraws(pool).counts[0] ?? '',
      'Main.Detail.TenBtn.Label.Icon': icon,
      'Main.Detail.TenBtn.Label.Icon.Number': lottery.priceOfDraws(pool, 10).counts[0] ?? '',
      'Main.Detail.LotteryTTS': { visible: lottery.isFestival(pool) },
      'Main.Detail.List_1': about.slice(0, hasGifts(pool) ? 3 : 2).map(({ sign, name }, index) => ({
        Logo: uiPicture(sign),
        Name: text(name),
        data: { index },
      })),
    });
    ActivityLotteryMethod.drawHost(root);
    ActivityLotteryMethod.drawGuest(root, lottery.guestOf(pool));
  }

  static getRandomSpineAnimation(): string {
    return oneOf(moves) ?? '';
  }

  /** What all pools share: the host makes random movements, one after the other. */
  static initOtherUI(root: RootOf<'ActivityLottery'>): void {
    const host = root.find('Main.Long');
    host.on('end', () => {
      host.rate = 0.8;
      host.play(ActivityLotteryMethod.getRandomSpineAnimation(), false);
    });
  }

  /** Stops the host while he is out of sight. */
  static restHost(root: RootOf<'ActivityLottery'>): void {
    fill(root, { 'Main.Long': { rate: 0 } });
  }

  static drawHost(root: RootOf<'ActivityLottery'>): void {
    const host = root.find('Main.Long');
    const { url = '' } = game.JsonTool.getExcelData('ResourceSpine', HOST) ?? {};
    host.rate = 0.8;
    game.AnimationManager.replaceSpine(url, host, ActivityLotteryMethod.getRandomSpineAnimation());
  }

  static drawGuest(root: RootOf<'ActivityLottery'>, card: Tables['Card'] | undefined): void {
    const detail = root.find('Main.Detail');
    const visible = card !== undefined;
    for (const part of ['Card', 'CardBg', 'CardName', 'CardName_1', 'CardBtn', 'Level'])
      fill(detail, { [part]: { visible } });
    if (!card) return;
    const career = { skin: uiPicture(game.JsonTool.findRow('CardCareer', card.career)?.careerIconId ?? 0) };
    const spine = game.JsonTool.findRow('ResourceSpine', looksOf(card).spine ?? 0);
    const figure = detail.find('Card');
    const size = 2.2 * (spine?.scale ?? 1);
    figure.fill({ visible: !!spine, scale: { x: size, y: size }, rate: 0.8 });
    if (spine) game.AnimationManager.replaceSpine(spine.url, figure);
    fill(detail, {
      Level: badgeOf(card),
      CardName: cardName(card),
      CardName_1: cardName(card),
      'CardName.Career': { ...career, visible: !!career.skin },
      'CardName_1.Career': { ...career, visible: !!career.skin },
    });
    const picture = detail.find('Bg');
    // In play by ear the finger finds the guest on the whole picture.
    const width = game.AccessHandler.isAccessibility ? 620 : 320;
    fill(detail, { CardBtn: { width, x: picture.x + picture.width - width - 16 } });
  }

  static initTypeListByA11y(pools: readonly Pool[], selected: Pool): FocusItem[] {
    return pools.map((pool, index) =>
      rowEntry('Button_List_7', index, pool, ActivityLotteryMethod.updateTypeTTS(pool, pool === selected)),
    );
  }

  static updateTypeTTS(pool: Pool, isSelected: boolean): string {
    const chosen = isSelected ? [spoken(Say.poolChosen)] : [];
    return [
      spoken(Say.poolToChoose, text(pool.lotteryName)),
      ...chosen,
      ...timesOf(pool),
      spoken(Say.tapToChoosePool),
    ].join(',');
  }

  static initMainUIByA11y(pool: Pool): FocusItem[] {
    const ticket = lottery.ticketOf(pool);
    const premium = gems();
    const owned = spoken(Say.ticketsForDraw, nameOf(ticket?.table), stockOf(ticket));
    const first = spoken(Say.guaranteedIn, lottery.toFirst(pool), lottery.firstPrizeWords(pool));
    const cost = (draws: number) =>
      game.ItemManager.getListTTSByItemList(game.ItemManager.getListByArray(lottery.priceOfDraws(pool, draws)));
    const button = (index: number, ...words: string[]): FocusItem =>
      rowEntry('Button_List_1', index, { index }, ...words);
    return [
      entry(
        'CostTTS',
        spoken(Say.ticketCount, nameOf(ticket?.table), stockOf(ticket)),
        spoken(Say.ticketCount, nameOf(premium?.table), stockOf(premium)),
      ),
      helpEntry(),
      button(0, spoken(Say.prizesAndChances), spoken(Say.tapThroughPrizes)),
      button(1, spoken(Say.yourDraws), spoken(Say.tapThroughDraws)),
      ...(hasGifts(pool)
        ? [button(2, spoken(Say.giftsForDrawing), spoken(Say.drawsSoFar, lottery.drawsFrom(pool)), nextGift(pool))]
        : []),
      lottery.isFestival(pool)
        ? entry('LotteryTTS', spoken(Say.poolName, text(pool.lotteryName)), spoken(Say.alwaysOpen))
        : entry('CardBtn', ActivityLotteryMethod.updateLotteryTTS(pool)),
      priced(cost(1), 'OneBtn', spoken(Say.drawOnce), owned, first),
      priced(cost(10), 'TenBtn', spoken(Say.drawTenTimes), owned, first),
    ];
  }

  static initResultUIByA11y(won: readonly number[]): FocusItem[] {
    const prizes = won.map((prize) => `${game.ItemManager.getListQualityTTSByItemList(lottery.prizeThings(prize))},`);
    return [entry('ConfirmBtn', spoken(Say.youReceived), prizes.join(''))];
  }

  static updateLotteryTTS(pool: Pool): string {
    const card: Partial<Tables['Card']> = lottery.guestOf(pool) ?? {};
    const guest = invited(pool);
    return [
      spoken(Say.poolName, text(pool.lotteryName)),
      ...timesOf(pool),
      spoken(Say.starGuest, cardName(card)),
      spoken(Say.starGuestTrade, tradeOf(card).name),
      spoken(Say.starGuestQuality, game.CardManager.getTextByQuality(card.quality ?? 0)),
      ...(guest
        ? [
            spoken(Say.guaranteedIn, lottery.toFirst(pool), lottery.firstPrizeWords(pool)),
            spoken(Say.enoughToInvite, guest),
          ]
        : []),
      spoken(Say.tapToMeetGuest),
    ].join(',');
  }
}

/** How long a pool stays open, in its tab. */
function timeCell(pool: Pool) {
  const left = lottery.closesIn(pool);
  const visible = left !== undefined;
  return { Time: { visible, text: text(Show.timeUntilEnd, countdown(Math.max(left ?? 0, 0))) }, TimeBg: { visible } };
}

function timesOf(pool: Pool): string[] {
  const left = lottery.closesIn(pool);
  if (left === undefined) return [];
  return [
    // At midnight a fair ends with the day before.
    spoken(Say.fromDateToDate, dateOf(pool.startTime), dateOf(pool.endTime - 1)),
    spoken(Say.timeUntilEnd, countdown(left)),
  ];
}

/** The gifts that wait, or else the draws that are missing for the next one. */
function nextGift(pool: Pool): string {
  const ready = lottery.giftsOf(pool).filter((gift) => lottery.giftState(gift, pool) === 'ready').length;
  if (ready) return ready > 1 ? spoken(Say.giftsWait, ready) : spoken(Say.giftWaits);
  const next = lottery.giftsOf(pool).find((gift) => lottery.giftState(gift, pool) === 'waits');
  return next
    ? spoken(Say.drawsToNextGift, next.lotteryCount - lottery.drawsFrom(pool))
    : spoken(Say.allDrawGiftsCollected);
}
