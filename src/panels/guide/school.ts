import { Direction, isSideways } from '../../core/Direction.ts';
import { ONLY_READ } from '../../core/FocusList.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { List } from '../../engine/index.ts';
import { careerName } from '../../managers/role/conditionTexts.ts';
import type { Guide } from './Guide.ts';
import type { Choice, Scene } from './Scene.ts';
import { STEP, WAITS } from './steps.ts';

/** The words for the lessons that are still missing. */
const PROGRESS = { shown: Show.lessonsDone, said: Say.lessonsDone };

export const STUDY_TASK = 1000002;

const STUDY = 'Main.Function.StudyBtn';
const PLAY = 'Main.Function.PlayBtn';
const RECIPE = 'Main.Formula.Title.RecipeBtn';

const row = ({ ctrl }: Guide, list: string) => ctrl.panel.find<List>(list)?.cellAt(0);

/** The lessons that were done, and those that the main task asks for. Undefined when there are enough. */
function progress(): readonly [number, number] | undefined {
  const task = game.RoleManager.getMainTaskInfo();
  const wanted = task?.MainTaskCfgData?.param1 ?? 0;
  return task?.currTaskId === STUDY_TASK && task.currval < wanted ? [task.currval, wanted] : undefined;
}

/** Whether the player has come to this main task, or further. */
export const hasTask = (id: number): boolean => (game.RoleManager.getMainTaskInfo()?.currTaskId ?? 0) >= id;

export const hasStudied = (): boolean => hasTask(STUDY_TASK) && !progress();

/** Begins the next step, and points at its button. */
function goOn(guide: Guide, place?: string): void {
  guide.goOn();
  guide.tips();
  if (place) guide.point(place);
}

/**
 * In play by ear the guide ends with these words, which tell the way out instead of offering one more lesson. Whoever
 * double taps by habit hears what it costs, and hasn't paid yet.
 */
function sayLast(guide: Guide, stopsAt: number): void {
  guide.say({ stopsAt, after: () => guide.hide() });
  if (guide.byEar) guide.ctrl.curButton = ONLY_READ;
}

function finishLessons(guide: Guide): void {
  goOn(guide);
  sayLast(guide, WAITS.forOrders);
}

function showProgress(guide: Guide): void {
  const left = progress();
  // Until the first lesson is over, the words say what lessons are for.
  if (left?.[0]) guide.showTips(text(PROGRESS.shown, ...left));
  else guide.tips();
}

const opening: Readonly<Record<number, (guide: Guide) => void>> = {
  [STEP.lessons](guide) {
    guide.tell({ after: guide.sayFocus });
    guide.point(STUDY);
  },
  [STEP.study](guide) {
    const left = progress();
    if (!left) return finishLessons(guide);
    showProgress(guide);
    guide.speak(spoken(PROGRESS.said, ...left), false);
  },
  10082(guide) {
    guide.tell();
    guide.point(STUDY);
  },
  10084(guide) {
    if (!guide.byEar) return;
    goOn(guide);
    guide.say({
      after() {
        guide.next();
        guide.say();
      },
    });
  },
  10089(guide) {
    if (!guide.byEar) return;
    goOn(guide);
    sayLast(guide, WAITS.forKitchen);
  },
  [STEP.studied]: (guide) => sayLast(guide, WAITS.forOrders),
};

/** The actions of buttons, by the step that asks for them. */
const buttons: Readonly<Record<string, Readonly<Record<number, (guide: Guide) => void>>>> = {
  CareerList_Button: { [STEP.craft]: (guide) => guide.goOn() },
  StudyBtn: { [STEP.lessons]: beginLessons },
  CloseButton: { 10072: (guide) => goOn(guide, PLAY), 10086: (guide) => goOn(guide, RECIPE), [STEP.studied]: leave },
  BackButton: { [STEP.studied]: leave },
  PlayBtn: { 10073: (guide) => guide.goOn() },
  RecipeBtn: { 10087: beginSearch },
  Button_List_2: { 10087: beginSearch },
  ExeBtn: { 10088: tryRecipe },
  // This button covers the other one.
  ExeBgBtn: { 10088: tryRecipe },
};

function leave(guide: Guide): void {
  guide.stop(WAITS.forOrders);
}

function tryRecipe(guide: Guide): void {
  guide.hide();
  guide.store(WAITS.forKitchen);
}

const pointAtLesson = (guide: Guide): void =>
  guide.pointSoon(() => row(guide, 'Study.Bg.List_4')?.find('Bottom.Button_List_4'));

function beginLessons(guide: Guide): void {
  guide.store(WAITS.forOrders);
  goOn(guide);
  pointAtLesson(guide);
  guide.say({ after: guide.sayFocus });
}

function beginSearch(guide: Guide): void {
  goOn(guide);
  guide.pointSoon(() => row(guide, 'Formula.Bg.List_3')?.find('Bg_Frame_2.ExeBtn'));
  guide.say();
}

function hear(guide: Guide, event: string): void {
  if (event === 'School_Recipe_Game' && guide.step === 10088) {
    guide.next();
    if (!guide.byEar) guide.tips();
  }
  const task = game.RoleManager.getMainTaskInfo()?.currTaskId;
  if (event !== 'School_Study' || guide.step !== STEP.study || task !== STUDY_TASK) return;
  guide.hide();
  if (guide.byEar) return;
  if (!progress()) return goOn(guide);
  showProgress(guide);
  pointAtLesson(guide);
}

/** The actions of any other choice, by step. */
const anywhere: Readonly<Record<number, (guide: Guide) => void>> = {
  10068(guide) {
    goOn(guide, STUDY);
    guide.say();
  },
  [STEP.study](guide) {
    if (!progress()) return finishLessons(guide);
    // The hand may have scrolled out of sight with the first lesson.
    guide.ctrl.panel.find<List>('Study.Bg.List_4')?.scrollTo(0);
    guide.ctrl.clickAudio = Sound.refused;
    guide.tips();
    guide.say({ after: guide.sayFocus });
  },
  10071(guide) {
    goOn(guide);
    guide.point(row(guide, 'Study.Bg.List_4')?.child('Button_List_4'));
  },
  10085(guide) {
    goOn(guide);
    guide.light('Study.Bg.CloseButton');
    guide.say();
  },
  [STEP.studied]: leave,
};

/** Whether the player only returns to the way that the finger had left. */
const isOnTheWay = (guide: Guide, { name }: Choice): boolean =>
  guide.step === STEP.study && !!progress() && ['CareerList_Button', 'StudyBtn', 'Button_List_4'].includes(name);

/** The player studies for the first time, plays a game, and looks for a recipe. */
export const school: Scene = {
  open: (guide) => opening[guide.step]?.(guide),

  click(guide, choice) {
    if (choice.event) {
      hear(guide, choice.event);
      return false;
    }
    const steps = buttons[choice.name] ?? {};
    if (guide.at(...Object.keys(steps).map(Number))) {
      steps[guide.step]?.(guide);
      return false;
    }
    if (guide.step === 10089 || isOnTheWay(guide, choice)) return false;
    const act = anywhere[guide.step];
    act?.(guide);
    return act && true;
  },

  /** The way back from a box is one of the steps. */
  swipe(guide, direction) {
    // The lessons are done, but the reply to the last one was lost.
    if (!isSideways(direction) && guide.step === STEP.study && !progress()) {
      leave(guide);
      return false;
    }
    if (guide.step !== 10072 && guide.step !== 10086) return undefined;
    if (direction !== Direction.Up) {
      guide.refuseSwipe();
      return true;
    }
    guide.goOn();
    guide.say();
    return false;
  },

  names: (step) => (step === STEP.craft ? [careerName(game.CareerManager.getCareerList()[0]?.id ?? 0)] : []),
};
