import { game } from '../../core/game.ts';
import { Picture, Say, Show, Sound } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { CellOf, RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, helpEntry, nameOf, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import type { CareerInfo } from '../../managers/careers/CareerManager.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { FEATURE } from '../../rules/features.ts';
import { COINS } from '../../rules/things.ts';
import { total } from '../../rules/total.ts';
import { demandsOf } from '../shared/allows.ts';
import { buttonFaces } from '../shared/buttonFaces.ts';
import { artOf, lackWords } from '../shared/thing.ts';
import { type Lesson, lessonsOf, nextLesson } from './Lesson.ts';
import { isHighest, mayRise } from './levelUp.ts';
import { craftSign, recipeEntries } from './recipeDetails.ts';
import type { Recipe } from './recipes.ts';

const boxes = ['Study', 'First', 'Result', 'SmallGame_NH', 'SmallGame_NR', 'Picture'] as const;
const dialogs = ['Upgrade', 'UpgradeResult'] as const;

/** The boxes over the recipes, by the names of the nodes. */
export type Box = (typeof boxes)[number];
export type Dialog = (typeof dialogs)[number];

export const craftRow = (career: number): Tables['RoleCareer'] =>
  game.JsonTool.getExcelData('RoleCareer', career) as Tables['RoleCareer'];

/** Draws the school of a craft. Recipes and levels have files of their own. */
export class SchoolMethod extends PanelMethod {
  /** Darkens everything behind the top box. */
  static switchLayer(root: RootOf<'School'>, box?: Box, dialog?: Dialog): void {
    for (const name of boxes) fill(root, { [name]: { visible: name === box, zOrder: 20 } });
    for (const name of dialogs) fill(root, { [name]: { visible: name === dialog, zOrder: 30 } });
    fill(root, { Bg: { zOrder: dialog ? 29 : box ? 19 : -1 } });
  }

  static initMainUI(root: RootOf<'School'>, career: CareerInfo): void {
    const careers = game.CareerManager.getCareerList();
    const place = careers.findIndex(({ id }) => id === career.id);
    fill(root.find('Main'), {
      'Career.Bg.Label': text(craftRow(career.id).schoolNameId),
      'Career.LeftBtn': { visible: place > 0 },
      'Career.RightBtn': { visible: place < careers.length - 1 },
      'Function.StudyBtn.Label': `${text(Show.study)}<br/><font size='25'>${text(Show.atLevel, career.level)}</font>`,
      'Function.PlayBtn': { visible: checkFunctionOpen(FEATURE.skillGames) },
      info1Button: { visible: careers.length > 1 },
    });
  }

  static initCareerListByA11y(): FocusItem[] {
    const careers = game.CareerManager.getCareerList();
    return careers.map((career) => ({
      ...entry(
        'CareerList_Button',
        spoken(Say.schoolName, text(craftRow(career.id).schoolNameId)),
        spoken(Say.schoolLevel, spoken(Say.craftLevel, career.level)),
        spoken(Say.tapToEnterStudio),
        ...(careers.length > 1 ? [spoken(Say.swipeForOtherCraft)] : []),
      ),
      data: career,
    }));
  }

  static initMainUIByA11y(career: CareerInfo, recipe: Recipe): FocusItem[] {
    const isOpen = checkFunctionOpen(FEATURE.skillGames);
    return [
      ...recipeEntries(career, recipe),
      // Daily actions stand side by side.
      { ...entry('StudyBtn', SchoolMethod.sayStudy(career)), data: career },
      ...(isOpen ? [{ ...entry('PlayBtn', text(Show.skillGames)), data: career }] : []),
      { ...entry('FirstBtn', spoken(Say.firstMakers)), data: career },
      helpEntry(),
      levelEntry(career),
      entry('OpenInventBtn', text(Show.studio)),
    ];
  }

  static sayStudy(career: CareerInfo): string {
    const lesson = nextLesson(career);
    if (!lesson) return spoken(Say.lessons);
    const left = game.Utilities.formatCountdownTwoUnits(lesson.left);
    return [
      spoken(Say.lessons),
      spoken(Say.learning, nameOf(lesson.skill.table)),
      spoken(Say.lessonTimeLeft, left),
    ].join(',');
  }
}

// ---- lessons ----

type Attribute = Tables['SubAttributeCfg'];

/** Markup for a picture within a text. */
const inline = (url: string, width: number, height = width): string =>
  `<img src='${url}' width='${width}' height='${height}'/>`;

/** The button, the sign and the words of a lesson, by its state. */
const looks = {
  idle: { skin: Picture.creamButton, sign: Picture.study },
  running: { skin: Picture.brownButton, sign: Picture.studyRunning },
  finished: { skin: Picture.jadeButton, sign: Picture.studyFinished },
} as const;

/** First the attributes that can be studied, then the locked ones. */
function attributesOf(career: CareerInfo): { lessons: Lesson[]; locked: Attribute[] } {
  const lessons = lessonsOf(career).sort((a, b) => a.skill.id - b.skill.id);
  const locked = game.CareerManager.getCareerAttrData(career.id)
    .filter(({ id }) => !lessons.some(({ skill }) => skill.id === id))
    .sort((a, b) => a.schoolOrder - b.schoolOrder);
  return { lessons, locked };
}

const pointsOf = ({ attrList }: CareerInfo): number => total(attrList, ({ value }) => value);

/** The effects of an attribute's skills. Equal texts are said once. */
const effectsOf = ({ id }: CareerInfo, attribute: number, words: 'text' | 'TTS'): string[] => [
  ...new Set(game.CareerManager.getAttributeSkillInfo(id, attribute).map((skill) => skill[words])),
];

// ---- what is seen ----

export function drawStudy(ctrl: PanelControl<'School'>, career: CareerInfo): void {
  const { lessons, locked } = attributesOf(career);
  const box = ctrl.panel.find('Study.Bg');
  const list = box.find('List_4');
  list.render = (cell, index) => lessons[index] && drawState(ctrl, cell, lessons[index]);
  list.array = [...lessons.map(openCell), ...locked.map(lockedCell)];
  const words = `${text(Show.levelUp)}<br/><font size='25'>${text(Show.nowAtLevel, career.level)}</font>`;
  fill(box, {
    Logo: craftSign(career.id),
    TotalVal_1: text(Show.lessonPoints, pointsOf(career)),
    TotalVal_2: game.StringUtil.formatNumber(game.ItemManager.getCurrencyCount(COINS)),
    LabelBg: words,
    Label: words,
  });
}

/** A lesson has its words further apart while there is no effect to show between them. */
const places = (hasEffects: boolean) =>
  hasEffects ? { name: 10, bar: 50, lesson: 132 } : { name: 26, bar: 68, lesson: 116 };

function openCell({ career, skill, limit, row, timer, state, price, basis, extra }: Lesson): object {
  const effects = effectsOf(career, skill.id, 'text');
  const reward = rewardOf(row);
  const isFull = skill.value >= limit;
  const isBarred = isFull || game.ItemManager.checkConsumeItem(price).length > 0;
  const more = extra > 0 ? colored(text(Show.changeInBrackets, '+', extra)) : '';
  const y = places(effects.length > 0);
  // What it brings stands beside its button when that is all there is to know.
  const line = reward || timer.total > 0 ? 4 : 24;
  return {
    Name: { text: nameOf(skill.table), y: y.name },
    Icon: { skin: artOf(skill).Icon, y: 20 },
    Des: { text: effects.join('<br/>'), visible: effects.length > 0 },
    Bar: { value: skill.value / limit, visible: true, y: y.bar },
    'Bar.Fill': uiPicture(isFull ? Picture.goldBar : Picture.jadeBar),
    Number: { text: `${skill.value}/${limit}`, y: y.name },
    Lock: { visible: false },
    LockLabel: { text: '', visible: false },
    Bottom: { visible: true, y: y.lesson },
    'Bottom.Icon_1': { skin: artOf(skill).Icon, y: line },
    'Bottom.Des_1': { text: `${nameOf(skill.table)} ×${basis}${more}`, y: line },
    'Bottom.Icon_2': artOf({ table: reward }).Icon,
    'Bottom.Des_2': reward ? `${nameOf(reward)} ×${row.rewardCount[0]}` : '',
    'Bottom.Icon_3': { visible: timer.total > 0 },
    'Bottom.Time': timer.total > 0 ? game.Utilities.formatDurationBSeconds(timer.total / 1000) : '',
    'Bottom.Button_List_4': { gray: state === 'idle' && isBarred },
    data: skill.id,
  };
}

function lockedCell(row: Attribute): object {
  const words = demandsOf(row).map((demand) => demand.text);
  return {
    Name: { text: nameOf(row), y: 56 },
    Icon: { skin: artOf({ table: row }).Icon, y: 66 },
    Des: { text: '', visible: false },
    Bar: { value: 0, visible: false },
    Number: '',
    Lock: { visible: true },
    LockLabel: { text: `${inline(uiPicture(Picture.lock), 48, 54)} ${words.join('<br/>')}`, visible: true },
    Bottom: { visible: false },
  };
}

const rewardOf = ({ rewardId: [id] }: Lesson['row']) =>
  id ? game.JsonTool.getExcelData('CurrencyCfg', id) : undefined;

function todo({ state, left, price }: Lesson): string {
  if (state === 'finished') return text(Show.finish);
  if (state === 'running') return game.StringUtil.getTimeText(left);
  const cost = game.ItemManager.getListByArray(price).map((thing) => `${inline(artOf(thing).Icon, 34)} ${thing.count}`);
  return cost.join(' ') + text(Show.toStudy);
}

// ---- time ----

/** Draws the button of a lesson, and counts down its time. */
function drawState(ctrl: PanelControl, cell: CellOf<'School', 'Study.Bg.List_4'>, lesson: Lesson): void {
  const { skin, sign } = looks[lesson.state];
  const button = cell.find('Bottom.Button_List_4');
  // Each visible row has a countdown of its own.
  const timer = ctrl.own(`SchoolCtrl_StudyTime_${cell.parentNode?.nodes.indexOf(cell)}`);
  button.fill({ skin: uiPicture(skin) });
  button.child('Label')?.fill({ ground: buttonFaces[skin] });
  fill(button, { State: uiPicture(sign), Label: todo(lesson) });
  if (lesson.state !== 'running') return;
  const over = () => {
    drawState(ctrl, cell, lesson);
    if (game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(Sound.workDone);
  };
  game.TimerManager.addCountdown(timer, lesson.left, () => fill(button, { Label: todo(lesson) }), over);
}

// ---- what is heard ----

export function studyEntries(career: CareerInfo): FocusItem[] {
  const { lessons, locked } = attributesOf(career);
  const coins = game.JsonTool.getExcelData('CurrencyCfg', COINS);
  return [
    ...lessons.map((lesson, index) => rowEntry('Button_List_4', index, lesson.skill.id, lessonWords(lesson))),
    ...locked.map((row, i) =>
      rowEntry('Button_List_1', lessons.length + i, undefined, spoken(Say.lessonName, nameOf(row)), ...lockWords(row)),
    ),
    entry('TotalBtn', spoken(Say.lessonPoints, pointsOf(career))),
    entry('ConsumeBtn', spoken(Say.nameAndAmount, nameOf(coins), game.ItemManager.getCurrencyCount(COINS))),
    levelEntry(career),
  ];
}

/** The place of the first lesson in which there is something to do; -1 when all are full. */
export const placeToStudy = (career: CareerInfo): number =>
  attributesOf(career).lessons.findIndex(({ isFull }) => !isFull);

/** If all conditions are met, only the server's answer is missing. */
function lockWords(row: Attribute): string[] {
  const unmet = game.RoleManager.checkCondition(row);
  return unmet && unmet !== true ? [spoken(Say.lessonLocked), spoken(Say.lockReason, unmet.tts)] : [];
}

function levelEntry(career: CareerInfo): FocusItem {
  const state = isHighest(career)
    ? text(Show.atHighestLevel)
    : spoken(mayRise(career) ? Say.levelUpReady : Say.levelUpNotReady);
  return { ...entry('OpenUpgradeBtn', spoken(Say.levelUp), spoken(Say.nowAtLevel, career.level), state), data: career };
}

/** The words for a lesson, made anew each time, because the time runs. */
function lessonWords(lesson: Lesson): string {
  const { skill, state, left, limit } = lesson;
  const name = spoken(Say.lessonName, nameOf(skill.table));
  if (state === 'finished') return [name, spoken(Say.learnt), spoken(Say.tapToCollectPoints)].join(',');
  if (state === 'running')
    return [
      name,
      spoken(Say.studyTimeLeft, game.Utilities.formatCountdownTwoUnits(left)),
      spoken(Say.tapToSpeedStudy),
    ].join(',');
  // The reason for a refusal comes first.
  if (skill.value >= limit) return [name, spoken(Say.skillFull), ...standWords(lesson)].join(',');
  return [name, ...offerWords(lesson), spoken(Say.tapToStudy), ...standWords(lesson)].join(',');
}

function offerWords({ price, row, skill, back, basis, extra }: Lesson): string[] {
  const costs = game.ItemManager.getListByArray(price);
  const cost = game.ItemManager.getListTTSByItemList(costs);
  const reward = rewardOf(row);
  return [
    ...(cost ? [spoken(Say.lessonCosts, cost), ...lackWords(costs)] : []),
    ...(back > 0 ? [spoken(Say.partComesBack, back)] : []),
    spoken(Say.lessonBrings, nameOf(skill.table), basis),
    ...(reward ? [spoken(Say.andAlso, soMany(row.rewardCount[0], reward))] : []),
    ...(extra > 0 ? [spoken(Say.practiceBonus, extra)] : []),
  ];
}

function standWords({ career, skill, limit }: Lesson): string[] {
  const isOfUse = game.CareerManager.getCareerAttrSkillInfo(career.id).some(({ active }) => active);
  const effects = effectsOf(career, skill.id, 'TTS');
  return [
    spoken(Say.pointsNow, skill.value),
    spoken(Say.pointLimit, limit),
    ...(effects.length && isOfUse ? [spoken(Say.whatItDoes), ...effects] : [spoken(Say.countsForRecipes)]),
  ];
}
