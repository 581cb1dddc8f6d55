import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { Craft } from '../../core/named.ts';
import { fill } from '../../core/PanelMethod.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { ease, Image, Label, type List, type Node, type Point, random, tweens } from '../../engine/index.ts';
import { CRAFT } from '../../rules/careers.ts';
import { between, GameMethod } from './GameMethod.ts';

type Level = Tables['CarveTapGame'];

export enum Area {
  Miss = 0,
  Near = 1,
  Perfect = 2,
}

/** The effects of a tap: the spoken words, the shown ones with their colour, and the least and the most crumbs. */
const hits = {
  [Area.Miss]: { said: Say.tapMissed, words: Show.tapMissed, color: '#ce2c08', crumbs: [1, 1] },
  [Area.Near]: { said: Say.tapNearly, words: Show.tapNearly, color: '#5b3a1e', crumbs: [3, 4] },
  [Area.Perfect]: { said: Say.tapPerfect, words: Show.tapPerfect, color: '#0a8d61', crumbs: [6, 7] },
} as const;
/** The effects of a tap that came too soon. */
const tooSoon = { crumbs: [3, 3] } as const;

const crafts = {
  [CRAFT.sugar]: {
    crumbs: [Picture.firstSugarCrumb, Picture.secondSugarCrumb, Picture.thirdSugarCrumb, Picture.fourthSugarCrumb],
    moves: 'NH',
  },
  [CRAFT.dough]: {
    crumbs: [Picture.firstDoughCrumb, Picture.secondDoughCrumb, Picture.thirdDoughCrumb, Picture.fourthDoughCrumb],
    moves: 'NR',
  },
} as const;
const craftOf = (career: number) => crafts[career as Craft];

const HEARTS = 5;
/** The place of the mask for an empty heart. */
const EMPTY = 61;

/** The table has a plank for each place to tap, also beside a wide screen. */
const ASIDE = 4 * 720;
const PLANKS = ['#f0cf98', '#e6bf88'];

/** The figure stands at the place of the last tap, within these limits. */
const HIGHEST = 800;
const LOWEST = 1226;

/** The way of the floating words, to the right and upwards. */
const FLIGHT = 150;

const figureOf = (root: RootOf<'GameClick'>) => root.find('SpineAnimation');

export class GameClickMethod extends GameMethod {
  static initUI(root: RootOf<'GameClick'>, { name, tips, areaCount }: Level): void {
    const column = root.find('GameClick.ClickVBox');
    const planks = root.find('GameClick.Bg_2');
    const height = planks.height / areaCount;
    fill(root, {
      'GameClick.Bottom_1.Label': text(name),
      'GameClick.Label': text(tips),
      // It taps a target in the middle.
      'GameClick.Hand': { visible: true, y: planks.y + (Math.floor(areaCount / 2) + 0.5) * height },
    });
    planks.drawings = Array.from({ length: areaCount }, (_, i) => ({
      rect: [-ASIDE, i * height, planks.width + 2 * ASIDE, height],
      fill: PLANKS[i % 2],
    }));
    for (const old of column.nodes) old.destroy();
    for (let i = 0; i < areaCount; i++) {
      const area = column.add(game.ResourceManager.make(PrefabsConfig.MiniGame_ClickBox) as Node);
      Object.assign(area, { name: `ClickBox_${i}`, height });
      fill(area, { Line: { visible: i < areaCount - 1 } });
    }
  }

  static showTime(root: RootOf<'GameClick'>, ms: number): void {
    fill(root, { 'GameClick.Bottom_2.Label': game.Utilities.shortCountdown(ms) });
  }

  /** Shows the progress from 0 to 1: hearts fill up one after the other, and the picture changes. */
  static showProgress(root: RootOf<'GameClick'>, { imageChangePer, imageId }: Level, share: number): void {
    const hearts = Array.from({ length: HEARTS }, (_, i) => ({ data: Math.min(1, Math.max(0, share * HEARTS - i)) }));
    for (const place of ['GameClick.ResultList', 'Result.ResultList']) {
      const list = root.find(place) as List;
      list.render = (cell) =>
        fill(cell, { 'Win.Mask': { visible: true, masks: true, y: EMPTY * (1 - cell.dataSource.data) } });
      list.array = hearts;
    }
    const picture = imageChangePer.findLastIndex((from) => share >= from);
    fill(root, { 'GameClick.Image': uiPicture(imageId[picture] ?? 0) });
  }

  // ---- the figure ----

  static rest(root: RootOf<'GameClick'>, career: number, rate: number): void {
    const figure = figureOf(root);
    figure.rate = rate;
    figure.play(`Idle${craftOf(career).moves}`);
  }

  /** Lets the figure tap once; the hand that showed how is gone. The shorter the `gap` since the last tap, the faster it moves. */
  static tap(root: RootOf<'GameClick'>, career: number, area: Area, gap: number, rate: number): void {
    fill(root, { 'GameClick.Hand': { visible: false } });
    const figure = figureOf(root);
    figure.rate = gap < 500 ? Math.min(2, 500 / Math.max(100, gap)) : gap > 1000 ? Math.max(0.5, 1000 / gap) : rate;
    figure.removeAllListeners('end');
    figure.once('end', () => GameClickMethod.rest(root, career, rate));
    figure.play(`Make${craftOf(career).moves}${3 - area}`, false);
  }

  static moveFigure(root: RootOf<'GameClick'>, y: number): void {
    figureOf(root).y = Math.min(LOWEST, Math.max(HIGHEST, y));
  }

  static end(root: RootOf<'GameClick'>, career: number, isWon: boolean, rate: number): void {
    const figure = figureOf(root);
    figure.rate = rate;
    figure.removeAllListeners('end');
    figure.play(`${isWon ? 'Success' : 'Fait'}${craftOf(career).moves}`, false);
  }

  // ---- what flies off where a tap fell ----

  static burst(root: RootOf<'GameClick'>, career: number, { x, y }: Point, area?: Area): void {
    GameClickMethod.clearBurst(root);
    const count = between((area === undefined ? tooSoon : hits[area]).crumbs);
    for (let i = 0; i < count; i++) {
      const skin = uiPicture(craftOf(career).crumbs[Math.floor(random() * 4)] ?? 0);
      const crumb = root.add(Object.assign(new Image(), { name: CRUMB, skin, anchorX: 0.5, anchorY: 0.5, x, y }));
      crumb.scale.set(0.5);
      const way = 50 + 50 * random();
      const angle = 2 * Math.PI * random();
      const to = { x: x + way * Math.cos(angle), y: y + way * Math.sin(angle), alpha: 0, scale: { x: 1.5, y: 1.5 } };
      const options = { delay: 50 * i, ease: ease.Quadratic.Out, done: () => crumb.destroy() };
      tweens.to(crumb, to, 500 + 500 * random(), options);
    }
  }

  static clearBurst(root: RootOf<'GameClick'>): void {
    for (const node of root.nodes) if (node.name === CRUMB) node.destroy();
  }

  static createFloatLabel(root: RootOf<'GameClick'>, { x, y }: Point, area: Area): void {
    const { words, color } = hits[area];
    const look = { text: text(words), color, fontSize: 32 };
    // The words fly over the table and over the work: only a light edge lets them be read on both.
    const label = root.add(Object.assign(new Label(), look, { stroke: 12, strokeColor: '#fff7e2', y }));
    label.add(Object.assign(new Label(), look, { stroke: 3, strokeColor: color }));
    // A tap at the edge must not throw it off the screen.
    label.x = Math.min(x, root.width - FLIGHT - label.width);
    const options = { ease: ease.Sinusoidal.Out, done: () => label.destroy() };
    tweens.to(label, { x: label.x + FLIGHT, y: y - FLIGHT, alpha: 0 }, 1500, options);
  }

  static initA11yList({ areaCount }: Level): FocusItem[] {
    return Array.from({ length: areaCount }, (_, i) => entry(`ClickBox_${i}`, spoken(Say.placeToTap, i + 1)));
  }

  static areaWords(place: number, area: Area): string {
    return `${spoken(Say.placeToTap, place + 1)}：${spoken(hits[area].said)}`;
  }
}

const CRUMB = 'Crumb';
