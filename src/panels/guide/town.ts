import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { buildingName, spoken } from '../../core/words.ts';
import type { List } from '../../engine/index.ts';
import { DOUGH_WORKSHOP, ORDER_BOARD, SCHOOL, STALL, SUGAR_STUDIO } from '../../rules/buildingKinds.ts';
import { CRAFT } from '../../rules/careers.ts';
import { buildingOf, buildingUnder, ways } from '../main/finding.ts';
import type { MainUICtrl } from '../main/MainUICtrl.ts';
import type { Guide, Saying } from './Guide.ts';
import type { Choice, Scene } from './Scene.ts';
import { hasStudied, hasTask, STUDY_TASK } from './school.ts';
import { OVER, STEP, WAITS } from './steps.ts';

/** The first building, and the first card that works there. */
export const KITCHEN = 1008;
export const CHESTNUT = 1009;

/** The arrow of the main task, from its middle. There the hand covers no words. */
const ARROW = { x: 296, y: 0 } as const;

const studio = (): number =>
  game.CareerManager.getCareerList()[0]?.id === CRAFT.dough ? DOUGH_WORKSHOP : SUGAR_STUDIO;
const studioName = (): string => buildingName(studio());

function announce(guide: Guide, after: () => void, ...names: string[]): void {
  guide.tips(...names);
  guide.speak(spoken(Say.thereIsNews), true, after);
}

/** Begins the next step at once; its words end with the focused entry. */
function leadTo(guide: Guide, building: number, ...names: string[]): void {
  const after = () => guide.say({ locked: false });
  announce(guide, () => guide.say({ names, goesOn: true, after }), ...names);
  guide.pointAt(building);
}

/** Says two more steps before the player looks for the studio. */
function tellOfStudio(guide: Guide): void {
  const goOn = (saying: Saying) => () => {
    guide.next();
    guide.say(saying);
  };
  guide.tell({ names: [studioName()], locked: true, after: goOn({ after: goOn({ locked: false }) }) });
}

/** Explains orders and sales. In play by ear this is one speech. */
function tellOfTrade(guide: Guide): void {
  const read = (after?: () => void) => guide.tell({ locked: true, goesOn: !!after, after });
  read(() => read(() => read()));
}

const toSchool: readonly number[] = [
  STEP.toSchool,
  STEP.buildings,
  STEP.allBuildings,
  STEP.school,
  STEP.craft,
  STEP.lessons,
  STEP.study,
];

/** The player left the game after this part, so it is already done. */
function doneBefore(step: number): number | undefined {
  if (step >= STEP.staff && step <= STEP.joined && game.CardManager.getCard(CHESTNUT).level) return OVER;
  const stands = () => game.SceneManager.getBuildingList().some(({ buildingId }) => buildingId === KITCHEN);
  if (step >= STEP.build && step <= STEP.buildKitchen && stands()) return WAITS.forTrade;
  return (toSchool.includes(step) && hasStudied()) || step === STEP.studied ? WAITS.forOrders : undefined;
}

/** The first steps of parts, and the further ones. After them the part begins again if its panel was left. */
const parts: Readonly<Record<number, readonly number[]>> = {
  10010: [10014, 10015, 10016, 10018],
  [STEP.orderBoard]: [STEP.firstOrder],
  [STEP.staff]: [STEP.staffList, STEP.chestnut, STEP.aboutChestnut, STEP.invite],
  10051: [10057, 10058, 10059, 10060, 10061],
  [STEP.school]: [STEP.craft, STEP.lessons, STEP.study],
  [STEP.build]: [STEP.chooseKitchen, STEP.buildKitchen],
};

function end(guide: Guide, at: number): void {
  guide.store(at);
  guide.stop(at);
}

const opening: Readonly<Record<number, (guide: Guide) => void>> = {
  [STEP.mainTask](guide) {
    guide.tell();
    if (!guide.byEar) guide.light('BottomUI.TaskBox.TaskBtn', ARROW);
  },
  10010: (guide) => leadTo(guide, studio(), studioName()),
  [STEP.orderBoard](guide) {
    announce(guide, () => guide.say());
    guide.pointAt(ORDER_BOARD);
  },
  10029: (guide) => leadTo(guide, studio()),
  [STEP.staff](guide) {
    announce(guide, () => guide.say({ locked: false }));
    guide.point(button(guide, 'BottomUI.Bg.List_1', 0));
  },
  10047: (guide) => leadTo(guide, STALL),
  10051: tellOfStudio,
  [STEP.school](guide) {
    guide.tell();
    guide.pointAt(SCHOOL);
  },
  [STEP.kitchenCooks]: tellOfTrade,
  [STEP.build](guide) {
    guide.tell();
    guide.point(button(guide, 'RightUI.List_5', 1));
  },
  [STEP.kitchen](guide) {
    guide.hide();
    goToKitchen(guide);
    guide.tellLast(WAITS.forTrade);
  },
};

const button = ({ ctrl }: Guide, list: string, place: number) =>
  ctrl.panel
    .find<List>(list)
    ?.cellAt(place)
    ?.child(`Button_${list.split('.').at(-1)}`);

/** The nodes of signs over a building. */
const signs = ['Building_School', 'Other_Bubble'];

/** The target of the steps that lead to a building: the building itself, or its entry. */
const entered: Readonly<Record<number, { readonly seen: readonly number[]; readonly heard: readonly number[] }>> = {
  [SUGAR_STUDIO]: { seen: [10053], heard: [10045, 10055] },
  [DOUGH_WORKSHOP]: { seen: [10053], heard: [10045, 10055] },
  [ORDER_BOARD]: { seen: [STEP.orderBoard], heard: [STEP.orderBoard] },
  [STALL]: { seen: [10047], heard: [10049] },
  [SCHOOL]: { seen: [STEP.school], heard: [STEP.school] },
};

function fits(guide: Guide, { name, index, node, record }: Choice): boolean {
  if (name === 'Button_List_Building') return guide.at(...(entered[record?.buildingId]?.heard ?? []));
  const seen = node && entered[buildingOf(node)?.data.id ?? 0]?.seen;
  if (seen) return guide.at(...seen);
  if (name === 'SchoolBubble') return guide.at(STEP.school);
  if (name === 'OrderBubble') return guide.at(STEP.orderBoard);
  if (name === 'BuildingListBtn') return guide.at(STEP.buildings, 10053, 20002, 20003);
  if (name === 'BuildingList_A11y') return guide.at(STEP.allBuildings, 10022, 10044, 10048, 10054);
  if (name === 'Button_List_1') return index === 0 && guide.at(STEP.staff);
  return name === 'Button_List_5' && index === 1 && guide.at(STEP.build);
}

/** Lists that the player opens on the way, with the steps at which they are allowed. */
const between: Readonly<Record<string, readonly number[]>> = {
  BuildingListBtn: [STEP.orderBoard, STEP.build],
  BuildingList_A11y: [STEP.orderBoard],
};

/** The words in those lists, by level. They name only the next part of the way. */
const further: Readonly<Record<number, Readonly<Record<number, number>>>> = {
  [STEP.orderBoard]: { 2: Say.tapBuildingListNext, 3: Say.swipeToOrderBoard },
  [STEP.build]: { 2: Say.swipeToBuildNew },
};

/** Players who choose the school by themselves needn't be led there. */
const leadsToSchool = ({ name, node, record }: Choice): boolean =>
  ['BuildingListBtn', 'SchoolBubble'].includes(name) ||
  (record?.buildingId ?? (node && buildingOf(node)?.data.id)) === SCHOOL;

/** The actions of any choice, by step. */
const anywhere: Readonly<Record<number, (guide: Guide) => void>> = {
  10009(guide) {
    guide.goOn();
    game.RookieManager.onInit(guide.ctrl);
  },
  10051: goOn,
  10052(guide) {
    goOn(guide);
    guide.pointAt(studio());
  },
  [STEP.toSchool](guide) {
    guide.goOn();
    goToStart(guide);
    guide.tell();
    guide.pointAt(SCHOOL);
  },
  [STEP.kitchenCooks]: goOn,
  [STEP.ordersPay]: goOn,
  [STEP.noHurry](guide) {
    (guide.ctrl as MainUICtrl).goTo(ways.task);
    leave(guide, WAITS.forStaff);
  },
  [STEP.kitchen]: (guide) => leave(guide, WAITS.forTrade),
};

/** Ends this part of the guide. The player hears the focused entry. */
function leave(guide: Guide, at: number): void {
  end(guide, at);
  guide.sayFocus();
}

function goOn(guide: Guide): void {
  guide.goOn();
  guide.tell();
}

/** In play by sight the player may have moved the map away from the step's building. */
function bringBack(guide: Guide): undefined {
  const ids = Object.keys(entered).map(Number);
  const building = ids.find((id) => entered[id]?.seen.includes(guide.step));
  if (building && !guide.byEar) guide.pointAt(building === SUGAR_STUDIO ? studio() : building);
}

/** These steps wait for the main task, or for any double tap. The focus must not be on the buildings then. */
const beforeBuildings: readonly number[] = [STEP.mainTask, STEP.toSchool];

/** In play by ear each part begins at the start of the lists. */
function goToStart(guide: Guide): void {
  (guide.ctrl as MainUICtrl).goTo(beforeBuildings.includes(guide.step) ? ways.start : ways.buildings);
  guide.at(STEP.buildings);
}

/** In play by ear the focus goes to the new kitchen, where the ribbon will be. */
function goToKitchen(guide: Guide): void {
  const kitchen = game.SceneManager.getBuildingDataById(KITCHEN);
  if (guide.byEar && kitchen) (guide.ctrl as MainUICtrl).goTo(ways.building(kitchen.id));
}

/** The town and the main screen over it. */
export const town: Scene = {
  open(guide) {
    const after = doneBefore(guide.step);
    if (after) return end(guide, after);
    // The server may have refused the first reward, or only to store the step after it.
    const isRewarded = hasTask(STUDY_TASK);
    if (isRewarded && guide.step === STEP.mainTask) guide.step = STEP.toSchool;
    if (!isRewarded && toSchool.includes(guide.step)) guide.step = STEP.mainTask;
    const from = Object.keys(parts).find((first) => parts[Number(first)]?.includes(guide.step));
    if (from) guide.step = Number(from);
    goToStart(guide);
    const begin = opening[guide.step];
    if (begin) begin(guide);
    else guide.tell();
  },

  click(guide, choice) {
    if (choice.name === 'BackMainBtn') return false;
    if (choice.name === 'TaskBtn' && guide.at(STEP.mainTask, 10008)) {
      guide.goOn();
      guide.store(STEP.toSchool);
      if (!guide.byEar) guide.tips();
      return false;
    }
    if (guide.step === STEP.toSchool && leadsToSchool(choice)) guide.next();
    if (between[choice.name]?.includes(guide.step)) return false;
    if (fits(guide, choice)) {
      guide.goOn();
      return false;
    }
    // The words have told the finger to go there.
    if (guide.step === STEP.kitchen && buildingUnder(choice.node)?.data.id === KITCHEN) {
      end(guide, WAITS.forTrade);
      return false;
    }
    const act = anywhere[guide.step];
    // Signs over houses get a tap of their own, besides the map's.
    if (choice.name === 'OrderBubble' || (signs.includes(choice.name) && !act)) return true;
    if (!act) return bringBack(guide);
    act(guide);
    return true;
  },

  /** A player who left the way with a finger returns to its start. */
  swipe(guide, direction) {
    if (direction === Direction.Up && guide.ctrl.curLevel > 1) goToStart(guide);
    return undefined;
  },

  words: ({ step, ctrl }) => further[step]?.[ctrl.curLevel],
  names: (step) => ([10045, 10055].includes(step) ? [studioName()] : []),
};
