import { game } from '../../core/game.ts';
import { Picture, Say } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { ease, type Image, type Node, tweens } from '../../engine/index.ts';
import { DOWN, type FlopCard, FOUND } from '../../rules/cardBoard.ts';
import { CRAFT } from '../../rules/careers.ts';
import { GameMethod, type Look, shuffled } from './GameMethod.ts';

type Level = Tables['FlopGame'];

const LAYOUTS = 6;

/** Milliseconds for half a turn of a card, and for the flight of a pair. */
const HALF_TURN = 200;
const FLIGHT_TIME = 1000;

const pictureAt = (root: RootOf<'GameCard'>, { showType }: Level, place: number) =>
  root.find(`Box.Type${showType - 1}.Item_Box_${place}.Image`) as Image;

export class GameCardMethod extends GameMethod {
  static duplicateAndShuffle({ cardPool }: Level): FlopCard[] {
    return shuffled([...cardPool, ...cardPool]).map((id, index) => {
      const { cardId = 0, name = 0 } = game.JsonTool.getExcelData('FlopGameCard', id) ?? {};
      return { backId: Picture.pairCardBack, frontId: cardId, name: text(name), type: DOWN, index };
    });
  }

  /** Shows the cards face down. Those that were found are gone. */
  static initUI(root: RootOf<'GameCard'>, level: Level, board: readonly FlopCard[]): void {
    fill(root, { 'Box_1.LevelButton.Label': text(level.name), 'Box_1.Notice': text(level.tips) });
    for (let type = 0; type < LAYOUTS; type++)
      fill(root, { [`Box.Type${type}`]: { visible: type === level.showType - 1 } });
    for (const { backId, type, index } of board) {
      const picture = pictureAt(root, level, index);
      tweens.stop(picture.scale);
      picture.scale.set(1);
      picture.fill({ skin: uiPicture(backId), visible: type !== FOUND });
    }
    fill(root, { BoxL: { visible: false }, BoxR: { visible: false } });
  }

  static refreshIconStatus(root: RootOf<'GameCard'>, { cardPool }: Level, pairs: number): void {
    const looks = cardPool.map((_, i): Look => (i < pairs ? 'Win' : 'Wait'));
    GameMethod.showRounds([root.find('Box_1.ResultList'), root.find('BoxResult.ResultList')], looks, ['Wait', 'Win']);
  }

  static refreshProgress(root: RootOf<'GameCard'>, share: number): void {
    const bar = root.find('Box_1.TimeProgressBar');
    fill(root, { 'Box_1.TimeProgressBar': { value: share }, 'Box_1.TimeImage': { x: bar.x + share * bar.width } });
  }

  static playTurnAni(root: RootOf<'GameCard'>, level: Level, place: number, picture: number, done: () => void): void {
    const card = pictureAt(root, level, place);
    tweens.to(card.scale, { x: 0 }, HALF_TURN, {
      ease: ease.Sinusoidal.In,
      done() {
        card.skin = uiPicture(picture);
        tweens.to(card.scale, { x: 1 }, HALF_TURN, { ease: ease.Sinusoidal.Out, done });
      },
    });
  }

  /** A pair disappears, and sparks fly to the pairs that were found before. */
  static showMoveEffect(root: RootOf<'GameCard'>, level: Level, pair: readonly FlopCard[]): void {
    const end = root.find('Box_End');
    for (const [i, name] of ['BoxL', 'BoxR'].entries()) {
      const spark = root.find(name) as Node;
      const card = pictureAt(root, level, pair[i]?.index ?? 0);
      const from = card.toStage(card.width / 2, card.height / 2);
      const { x, y } = root.fromStage(from.x, from.y);
      tweens.stop(spark);
      spark.fill({ x, y, visible: true });
      const arrive = () => void Object.assign(spark, { visible: false });
      tweens.to(spark, { x: end.x, y: end.y }, FLIGHT_TIME, { ease: ease.Cubic.In, done: arrive });
      const vanish = () => void Object.assign(card, { visible: false });
      tweens.to(card.scale, { x: 0, y: 0 }, FLIGHT_TIME, { ease: ease.Cubic.In, done: vanish });
    }
  }

  /** Plays an animation of the figure, which differs for each craft. */
  static playAni(root: RootOf<'GameCard'>, career: number, move: 'Idle' | 'Make' | 'Success' | 'Fail'): void {
    const craft = career === CRAFT.sugar ? 'NH' : 'NR';
    const isLooped = move === 'Idle' || move === 'Make';
    root.find('Box_1.SpineRender').play(`${move}${craft}`, isLooped);
  }

  static initA11yList(board: readonly FlopCard[]): FocusItem[] {
    return board
      .filter(({ type }) => type !== FOUND)
      .map(({ index }) => entry(`Item_Box_${index}`, spoken(Say.card, index + 1)));
  }
}
