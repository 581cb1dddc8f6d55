import { game } from '../../core/game.ts';
import { Picture, Say, Show, Sound } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { pictureOf, portrait, uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { tweens } from '../../engine/index.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { entriesOf, type Priced } from '../../managers/items/prices.ts';
import { due } from '../../managers/redpoints/news.ts';
import type { Conditions } from '../../rules/conditions.ts';
import { starName } from '../common/StarUpMethod.ts';
import { demandsOf } from '../shared/allows.ts';
import { badgeOf, cardName, drawStars, looksOf, qualityColor, tradeOf } from '../shared/staffCard.ts';
import { startStarRain } from '../shared/starRain.ts';
import { nextStar } from './CardGrowthMethod.ts';

/** The pages in the order of their tabs, with the numbers that notices use. */
export const pages = [
  { page: 'Info', name: Show.aboutPerson, picture: Picture.card, index: 0 },
  { page: 'Skill', name: Show.skills, picture: Picture.tools, index: 2 },
  { page: 'Story', name: Show.staffStories, picture: Picture.book, index: 1 },
] as const;

export type Page = (typeof pages)[number]['page'];

/** The fields that each picture of a card shows. */
function who({ table }: CardRecord) {
  const { career = 0 } = looksOf(table);
  return {
    Badge: badgeOf(table),
    CareerIcon: uiPicture(career),
    Name: { text: cardName(table), strokeColor: qualityColor(table) },
    Career: tradeOf(table).name,
  };
}

function pictureOfCard({ table }: CardRecord) {
  const { bg = 0, cardImage } = looksOf(table);
  return { 'Picture.Bg': uiPicture(bg), 'Picture.Icon': portrait(cardImage) };
}

const qualityName = ({ table }: CardRecord): string => game.CardManager.getTextByQuality(table.quality ?? 0);

const describe = ({ table }: CardRecord): string =>
  table.desId ? game.StringUtil.getString('TextItem', table.desId) : '';

/** The words for the time at which a card comes. */
const whenToCome = ({ table }: CardRecord): string =>
  table.conditionId ? game.StringUtil.getString('TextItem', table.conditionId) : '';

/** A line for each condition and each part of the price. */
function demands(row: Conditions & Priced) {
  return [
    ...demandsOf(row).map((condition) => ({
      Label: condition.text,
      State: { visible: !game.RoleManager.checkCondition(row, { type: condition.type }) },
      ItemBtn: { visible: false },
    })),
    ...entriesOf(row).map((thing) => {
      const isEnough = (thing.havingCount ?? 0) >= thing.count;
      const count = colored(`×${thing.count}`, isEnough);
      return {
        Label: `${text(Show.bring)} ${pictureOf(thing.table, 45)}${count}`,
        State: { visible: isEnough },
        ItemBtn: { visible: true },
        data: thing,
      };
    }),
  ];
}

export const cardNews = (id: number): boolean => due('cardLevel', id) || due('cardStar', id) || due('recruit', id);

export class CardInfoMethod extends PanelMethod {
  static initTabs(root: RootOf<'CardInfo'>, { id }: CardRecord, open: Page): void {
    const cells = pages.map(({ page, name, picture, index }) => ({
      Tab: uiPicture(picture),
      Name: text(name),
      index,
      data: { id, page },
    }));
    const place = pages.findIndex(({ page }) => page === open);
    PanelMethod.drawTabs(root, cells, place);
    for (const { page } of pages) fill(root, { [page]: { visible: page === open } });
  }

  /** Darkens the page below a layer. */
  static showLayer(root: RootOf<'CardInfo'>, open?: string): void {
    fill(root, { Bg: { visible: !!open }, SkillDescBox: { visible: false } });
    for (const layer of ['Experience', 'UpStar', 'CareerBox', 'Gain'])
      fill(root, { [layer]: { visible: layer === open } });
  }

  static initInfo(root: RootOf<'CardInfo'>, card: CardRecord): void {
    const isOwned = card.level > 0;
    const box = root.find('Info');
    fill(box, { Box_1: { visible: isOwned }, Box_2: { visible: !isOwned } });
    for (const area of ['BaseInfoBtn', 'CareerBtn', 'StarBtn', 'UpgradeBtn'])
      fill(box, { [area]: { visible: isOwned } });
    if (isOwned) CardInfoMethod.#drawOwned(box.find('Box_1'), card);
    else CardInfoMethod.#drawWanted(box.find('Box_2'), card);
  }

  static #drawOwned(box: Node, card: CardRecord): void {
    const { done, span } = game.CardManager.getLevelProgress(card);
    fill(box, {
      ...who(card),
      ...pictureOfCard(card),
      Score: card.score,
      Stage: starName(card),
      Level: text(Show.level, card.level),
      LevelBar: { value: span > 0 ? done / span : 1 },
      Exp: span > 0 ? `${done}/${span}` : '-/-',
      Des: describe(card),
    });
    drawStars(box.find('Star') as Node, card.star);
  }

  static #drawWanted(box: Node, card: CardRecord): void {
    fill(box, {
      ...who(card),
      ...pictureOfCard(card),
      Des: tradeOf(card.table).words,
      List_Condition: demands(card.table as Conditions & Priced),
      Condition: whenToCome(card),
    });
  }

  static initGain(root: RootOf<'CardInfo'>, card: CardRecord): void {
    const { icon } = looksOf(card.table);
    fill(root, { 'Gain.Icon': portrait(icon) });
    fill(root.find('Gain'), { ...who(card), Des: tradeOf(card.table).words });
  }

  static initTrades(root: RootOf<'CardInfo'>, { table }: CardRecord): void {
    fill(root, {
      'CareerBox.List_Career': CardInfoMethod.trades.map((trade) => ({
        Icon: uiPicture(trade.careerIconId),
        Name: text(trade.nameId),
        Own: { visible: trade.id === table.career },
        Des: text(trade.careerDesTextId),
      })),
    });
  }

  static get trades() {
    return game.JsonTool.getExcelData('CardCareer')
      .filter(({ isShow }) => isShow)
      .sort((a, b) => a.order - b.order);
  }

  static initTabsByA11y({ id, level, table }: CardRecord): FocusItem[] {
    const words = {
      Info: spoken(Say.aboutPerson, cardName(table)),
      Skill: spoken(Say.skills),
      Story: spoken(Say.staffStories),
    };
    return pages
      .filter(({ page }) => level || page !== 'Story')
      .map(({ page }, index) => rowEntry('Button_List_1', index, { id, page }, words[page]));
  }

  static initInfoByA11y(card: CardRecord): FocusItem[] {
    if (!card.level) return [CardInfoMethod.#invitation(card)];
    const star = [spoken(Say.staffStage, starName(card)), spoken(Say.staffStars, card.star)];
    return [
      entry('BaseInfoBtn', CardInfoMethod.sayWho(card)),
      entry('UpgradeBtn', spoken(Say.practice), spoken(Say.staffLevel, card.level), ...CardInfoMethod.#practice(card)),
      entry(
        'StarBtn',
        spoken(Say.nextStar),
        ...star,
        spoken(nextStar(card) ? Say.tapForStarCosts : Say.allStarsReached),
      ),
      entry('CareerBtn', spoken(Say.trades)),
    ];
  }

  /** What the card's level still takes, or why it can't rise. */
  static #practice(card: CardRecord): string[] {
    const { done, span } = game.CardManager.getLevelProgress(card);
    if (!span) return [text(Show.atHighestLevel)];
    const unmet = game.RoleManager.checkCondition(game.CardManager.getLevelTable(card.level + 1, card.id));
    return unmet && unmet !== true
      ? [unmet.tts]
      : [spoken(Say.levelStillTakes, span - done), spoken(Say.tapToPractise)];
  }

  static #invitation(card: CardRecord): FocusItem {
    const row = card.table as Conditions & Priced;
    const trade = tradeOf(card.table);
    const words = game.RoleManager.checkCondition(row)
      ? [
          spoken(Say.staffName, cardName(card.table)),
          spoken(Say.notOnTeamYet),
          spoken(Say.staffQuality, qualityName(card)),
          spoken(Say.staffTrade, trade.name),
          spoken(Say.tapToHearNeeds),
        ]
      : [spoken(Say.tradeName, trade.name), trade.words, ...CardInfoMethod.#price(row)];
    return entry('RecruitBtn', spoken(Say.invite), ...words, whenToCome(card));
  }

  /** The missing things, or else the whole price; some cards are free. */
  static #price(row: Priced): string[] {
    const price = entriesOf(row);
    const missing = price.filter(({ count, havingCount = 0 }) => havingCount < count);
    const things = missing.length ? missing : price;
    const words = things.length
      ? [spoken(Say.invitingTakes, game.ItemManager.getListTTSByItemList(things), things[0]?.havingCount)]
      : [];
    return missing.length ? words : [...words, spoken(Say.tapToInvite)];
  }

  static sayWho(card: CardRecord): string {
    const name = spoken(Say.staffName, cardName(card.table));
    return [name, spoken(Say.staffQuality, qualityName(card)), spoken(Say.staffScore, card.score), describe(card)].join(
      ',',
    );
  }

  static initGainByA11y(card: CardRecord): FocusItem[] {
    return [
      entry(
        'SpeakGainBtn',
        spoken(Say.youReceived),
        spoken(Say.staff),
        spoken(Say.staffName, cardName(card.table)),
        spoken(Say.staffQuality, qualityName(card)),
        spoken(Say.staffTrade, tradeOf(card.table).name),
        tradeOf(card.table).words,
        spoken(Say.staffScore, card.score),
        spoken(Say.rereadOrGoBack),
      ),
    ];
  }

  static initTradesByA11y({ table }: CardRecord): FocusItem[] {
    return CardInfoMethod.trades.map((trade, index) => {
      const words = [text(trade.nameId), text(trade.careerDesTextId)];
      if (trade.id === table.career) words.push(spoken(Say.ownTrade));
      return rowEntry('Button_List_Career', index, undefined, ...words);
    });
  }
}

const STARS = 'CardInfoCtrl_StarLoop';

/** The place and size of a figure, by its height. Most are of the second kind. */
const places: Readonly<Record<number, { x: number; y: number; size: number }>> = {
  1: { x: -48, y: -74, size: 3.5 },
  2: { x: 11, y: 166, size: 3 },
  3: { x: 69, y: 324, size: 2.5 },
};

/** Welcomes a new card: stars fall, light turns behind the figure, and it says something. */
export function welcome(root: RootOf<'CardInfo'>, { table }: CardRecord): void {
  const { heightType = 2, speechGet } = looksOf(table);
  const { x, y, size } = places[heightType] ?? { x: 11, y: 166, size: 3 };
  const light = root.find('Gain.Light');
  game.SoundManager.playEffectById(Sound.joinsTeam);
  if (speechGet) game.SoundManager.playDialogueById(speechGet);
  fill(root, { 'Gain.Icon': { x, y, scale: { x: size, y: size } } });
  light.fill({ angle: 0, scale: { x: 0.4, y: 0.4 } });
  tweens.to(light.scale, { x: 1, y: 1 }, 100);
  tweens.to(light, { angle: 360 }, 10_000, { repeat: Number.POSITIVE_INFINITY });
  startStarRain(STARS, root.find('Gain.StarBox'));
}

export function endWelcome(root: RootOf<'CardInfo'>): void {
  game.TimerManager.removeTask(STARS);
  tweens.stop(root.find('Gain.Light'));
}
