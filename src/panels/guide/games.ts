import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import type { List } from '../../engine/index.ts';
import type { GameArrowCtrl } from '../minigame/GameArrowCtrl.ts';
import type { Guide } from './Guide.ts';
import type { Scene } from './Scene.ts';

/** The step for which each button is pressed. */
const buttons: Readonly<Record<string, number>> = {
  Button_List_1: 10074,
  ChooseBtn: 10075,
  ChallengeBtn: 10076,
  BackButton: 10081,
};

/** The player chooses a first game, and comes back from it. */
export const selectGame: Scene = {
  open(guide) {
    if (guide.step === 10074) guide.say();
    if (guide.step === 10076) {
      guide.tips();
      guide.point(guide.ctrl.panel.find<List>('Main.List_2')?.cellAt(0)?.find('Main.ChallengeBtn'));
    }
    if (guide.step === 10078) tellOfGames(guide);
    else if (guide.step === 10079) guide.tips();
  },

  click(guide, { name, index }) {
    if (buttons[name] === guide.step && (name !== 'ChooseBtn' || index === 0)) {
      guide.goOn();
      return false;
    }
    if (guide.byEar || (guide.step !== 10079 && guide.step !== 10080)) return undefined;
    const isLast = guide.step === 10080;
    guide.goOn();
    if (isLast) guide.light('BackButton');
    guide.tips();
    return true;
  },

  /** The way back is one of the steps. */
  swipe(guide, direction) {
    if (guide.step !== 10081) return undefined;
    if (direction === Direction.Up) {
      guide.goOn();
      game.PanelManager.closePanelAndOpenParent(guide.ctrl);
    } else guide.refuseSwipe();
    return true;
  },
};

/** Tells the rewards of the game. In play by ear this is one speech. */
function tellOfGames(guide: Guide): void {
  guide.goOn();
  if (!guide.byEar) return guide.tips();
  const last = () => guide.say({ locked: false });
  guide.say({ locked: true, goesOn: true, after: () => guide.say({ locked: true, goesOn: true, after: last }) });
}

/** The game begins after its rules were told. */
export const gameArrow: Scene = {
  open(guide) {
    if (guide.step !== 10077) return;
    guide.tell({ after: () => begin(guide) });
  },

  click(guide) {
    if (guide.step !== 10077) return false;
    begin(guide);
    return true;
  },
};

function begin(guide: Guide): void {
  guide.goOn();
  (guide.ctrl as GameArrowCtrl).startGame();
}
