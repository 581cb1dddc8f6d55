import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { type List, stage } from '../../engine/index.ts';
import type { GameArrowCtrl } from '../minigame/GameArrowCtrl.ts';
import type { Guide } from './Guide.ts';
import type { Choice, Scene } from './Scene.ts';
import { OVER, STEP, WAITS } from './steps.ts';
import { CHESTNUT, KITCHEN } from './town.ts';

// The guide on panels that it only visits.

/** The buttons over a building in hand. */
const FLIP = 1;
const CONFIRM = 2;

const inHand = () => game.BuildingManager.getUtil('Home')?.getCurBuilding();

const confirmButton = () => (inHand()?.sprite.child('List') as List | undefined)?.cellAt(CONFIRM);

/** Brings the map back to the house while the player looks for a place. */
function bringBack(guide: Guide): void {
  const button = confirmButton();
  if (!button) return;
  const { x, y } = button.toStage(button.width / 2, button.height / 2);
  const isSeen = x > 0 && x < stage.width && y > 0 && y < stage.height;
  if (!isSeen) game.BuildingManager.setViewPortByBuildingId(KITCHEN);
  guide.point(button);
}

const isFirst = ({ name, index }: Choice, list: string): boolean => name === list && index === 0;

/** The player builds the first kitchen. */
export const building: Scene = {
  open(guide) {
    // The server has refused the place, and the house is no longer in hand.
    if (guide.step === STEP.kitchen && !inHand()) guide.step = STEP.chooseKitchen;
    if (guide.step === STEP.buildKitchen) guide.hide();
    if (guide.step !== STEP.chooseKitchen && guide.step !== STEP.buildKitchen) return;
    guide.tell({ after: guide.sayFocus });
    const kitchen = guide.ctrl.panel.find<List>('RightUI.Bg_2.List_2')?.cellAt(0);
    if (guide.step === STEP.chooseKitchen) guide.point(kitchen?.child('Button_List_2'));
  },

  click(guide, choice) {
    const { name, index } = choice;
    if (guide.at(STEP.chooseKitchen)) {
      // In play by ear, the first type of buildings comes before the buildings.
      if (isFirst(choice, 'Button_List_1')) return false;
      if (!isFirst(choice, 'Button_List_2')) return undefined;
      guide.goOn();
      guide.tell({ after: guide.sayFocus });
      guide.pointSoon(() => guide.ctrl.panel.find('BuildingInfo.CreateButton'));
      return false;
    }
    if (guide.at(STEP.buildKitchen) && name === 'CreateButton') {
      guide.goOn();
      if (guide.byEar) guide.store(WAITS.forTrade);
      else guide.pointSoon(confirmButton);
      return false;
    }
    if (!guide.at(STEP.kitchen)) return undefined;
    // If the server has refused the place, the player can try again.
    if (!inHand()) return false;
    // The main screen reports later whether the building fits.
    if (name === 'Button_BuildingList' && [FLIP, CONFIRM].includes(index)) return false;
    bringBack(guide);
    return undefined;
  },
};

/** The player looks for a new card. */
export const cardList: Scene = {
  open(guide) {
    if (guide.step !== STEP.staffList && guide.step !== STEP.chestnut) return;
    if (guide.byEar) guide.say();
    else guide.tips();
    const list = guide.ctrl.panel.find('List.List_2') as List;
    const place = list.array.findIndex(({ data }) => data.id === CHESTNUT);
    // The player may have scrolled the list on an earlier visit.
    list.scrollTo(place);
    guide.point(list.cellAt(place));
  },

  /** The panel says the new step once its new list is ready. */
  click(guide, { name, index, record }) {
    const isTab = name === 'Button_List_1' && index === 0;
    const isCard = name === 'Button_List_2' && record?.id === CHESTNUT;
    if (!(isTab && guide.at(STEP.staffList)) && !(isCard && guide.at(STEP.chestnut))) return undefined;
    guide.next();
    if (isCard) guide.hide();
    return false;
  },
};

/** A new card joins the player. */
export const cardInfo: Scene = {
  open(guide) {
    if (guide.step === STEP.joined) return guide.tellLast(OVER);
    if (guide.step !== STEP.aboutChestnut && guide.step !== STEP.invite) return;
    if (guide.byEar) guide.say();
    else guide.tips();
    guide.point('Info.Box_2.RecruitBtn');
  },

  click(guide, { name, index, event }) {
    if (name === 'CloseBtn' || name === 'SpeakGainBtn') return false;
    if (event === 'Recruit_Result' && guide.step === STEP.invite) {
      guide.goOn();
      guide.store(OVER);
      guide.tellLast(OVER);
      return true;
    }
    if (guide.step === STEP.joined) {
      guide.stop(OVER);
      return name !== 'BackButton';
    }
    if (name === 'Button_List_1' && index === 0 && guide.at(STEP.aboutChestnut)) {
      guide.next();
      return false;
    }
    if (name !== 'RecruitBtn' || !guide.at(STEP.invite)) return undefined;
    guide.hide();
    return false;
  },

  /** In play by sight the player can't turn to another card. In play by ear a swipe closes the welcome. */
  swipe(guide, direction) {
    if (!guide.byEar) return true;
    const isWelcome = guide.ctrl.curButtonList[0]?.gameObj.name === 'SpeakGainBtn';
    if (!isWelcome || direction === Direction.Up) return isWelcome ? false : undefined;
    guide.ctrl.refuseSwipe();
    guide.sayFocus();
    return true;
  },
};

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

/** The game begins after its rules were said. */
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

/**
 * A panel whose purpose the guide only explains. Then the guide goes to the step `after`. By ear the help opens next.
 * By sight it comes first, and the tap that ends the guide does what the player was told to do.
 */
function introduced(step: number, after: number, help: number, before?: number): Scene {
  const opensHelp = (guide: Guide) => game.Utilities.checkGameIntro(guide.ctrl, help);
  const end = (guide: Guide) => {
    guide.stop(after);
    if (guide.byEar) opensHelp(guide);
  };
  return {
    open(guide) {
      // The player may also have come by a sign on the map.
      if (guide.step === before) guide.next();
      if (guide.step !== step) return;
      guide.store(after);
      if (guide.byEar) guide.say({ after: () => end(guide) });
      else if (!opensHelp(guide)) guide.tips();
    },
    click(guide) {
      if (guide.step !== step) return undefined;
      end(guide);
      return guide.byEar;
    },
  };
}

export const goodsOrder = introduced(STEP.firstOrder, WAITS.forKitchen, 1004, STEP.orderBoard);
export const stall = introduced(10050, -5, 1038);
