import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';
import { ease, random, tweens } from '../../engine/index.ts';
import { GameMethod } from './GameMethod.ts';

type Level = Tables['MetronomeGame'];

/** The green hardly differs from the dial in brightness, so the field has an edge. */
const FIELD = { radius: 170, fill: '#b3e38e', stroke: '#3f8a64', strokeWidth: 4 } as const;

/** The figure that walks with the needle; all others stand. */
const WALKS = 1;
/** The middle of its way, and the distance to each side. */
const MIDDLE = 306;
const WAY = 20;

/** The targets of the sparks, from the place of the first one. */
const flights = [
  { x: -14, y: 34 },
  { x: 317, y: 5 },
  { x: 191, y: 45 },
  { x: -101, y: 45 },
];
const FLIGHT_TIME = 500;

const figureOf = (root: RootOf<'GameArrow'>) => root.find('Box.SpineImg.SpineRender');

export class GameArrowMethod extends GameMethod {
  static initRound(root: RootOf<'GameArrow'>, { name, tips, spineType, spineId }: Level): void {
    const { url = '', scale = 0 } = game.JsonTool.getExcelData('ResourceSpine', spineId) ?? {};
    fill(root, {
      'Box.LevelButton.Label': text(name),
      'Box.Notice': text(tips),
      'Box.SpineImg.SpineBackImg': { visible: spineType === WALKS },
      'Box.SpineImg.SpineRender': { source: url, x: MIDDLE },
    });
    if (scale) figureOf(root).scale.set(scale);
    figureOf(root).play('Idle');
  }

  /** The green field, with this many degrees to each side of the middle. */
  static drawPie(root: RootOf<'GameArrow'>, range: number): void {
    const area = root.find('Box.Area');
    const { radius, ...look } = FIELD;
    area.drawings = [{ pie: [area.width / 2, 0, radius, 90 - range, 90 + range], ...look }];
  }

  // ---- the figure ----

  static walk(root: RootOf<'GameArrow'>, { spineType, roundDuration }: Level, isRight: boolean): void {
    if (spineType !== WALKS) return;
    const figure = figureOf(root);
    const way = isRight ? WAY : -WAY;
    tweens.stop(figure);
    figure.x = MIDDLE - way;
    figure.play(isRight ? 'Right' : 'Left');
    tweens.to(figure, { x: MIDDLE + way }, roundDuration * 1000);
  }

  static react(root: RootOf<'GameArrow'>, isWon: boolean): void {
    tweens.stop(figureOf(root));
    figureOf(root).play(isWon ? 'Success' : 'Fail', false);
  }

  // ---- sparks ----

  static hideEffect(root: RootOf<'GameArrow'>): void {
    fill(root, { 'Box.Effect': { visible: false } });
  }

  /** All sparks fly, or all but one. */
  static playSuccessEffect(root: RootOf<'GameArrow'>): void {
    fill(root, { 'Box.Effect': { visible: true } });
    const sparks = root.find('Box.Effect.Box').nodes;
    const stays = Math.floor(random() * 6);
    const { x = 0, y = 0 } = sparks[0] ?? {};
    for (const [i, spark] of sparks.entries()) {
      const rest = () => void Object.assign(spark, { x, y, angle: 0 });
      tweens.stop(spark);
      rest();
      const to = flights[i];
      if (i !== stays && to)
        tweens.to(spark, { ...to, angle: 500 }, FLIGHT_TIME, { ease: ease.Linear.None, done: rest });
    }
  }
}
