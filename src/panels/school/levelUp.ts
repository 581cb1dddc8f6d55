import { game } from '../../core/game.ts';
import { Picture, Say, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { colored, entry, type FocusItem, nameOf, rowEntry, spoken, stageName, text } from '../../core/words.ts';
import { type Node, tweens } from '../../engine/index.ts';
import type { CareerInfo } from '../../managers/careers/CareerManager.ts';
import { sumOf } from '../../managers/careers/careerSkills.ts';
import type { S2C_ProfessionUpLevel } from '../../net/proto.gen.ts';
import { isLastLevel, type LevelUpChance, levelUpChance } from '../../rules/careers.ts';
import { shineAround } from '../shared/shine.ts';
import { artOf } from '../shared/thing.ts';
import { productOf, recipeName, recipeRow } from './recipes.ts';

/** The task that counts down the time in which a failure helps the next try. */
const CONSOLATION = 'SchoolCtrl_UpgradeInfo_Fail';

/** The height of the limit in the box, alone or with new attributes. */
const LIMIT = 148;
const LIMIT_AND_ATTRIBUTES = 284;
/** The heights above the limit and around the rest, of the chance, and of each condition. */
const ABOVE = 260;
const CHANCE = 448;
const HEADING = 48;
const CONDITION = 96;
const EDGE = 24;
/** The sizes of the box after the last level, which shows only the level and the limit. */
const summit = { height: 460, badge: 128 };

const levelRow = (career: number, level: number): Tables['CareerLevel'] | undefined =>
  game.CareerManager.getCareerLvDataByLvAndId(level, career);

const rowOf = ({ id, level }: CareerInfo) => levelRow(id, level) as Tables['CareerLevel'];

export const isHighest = (career: CareerInfo): boolean => isLastLevel(rowOf(career));

export const mayRise = (career: CareerInfo): boolean => !game.RoleManager.checkCondition(rowOf(career));

function chanceOf(career: CareerInfo): LevelUpChance {
  const failures = { count: career.failCount, failed: career.failTime };
  return levelUpChance(rowOf(career), failures, sumOf(career.attrList), game.ServerTimeManager.serverTime);
}

function newRecipes(career: number, level: number) {
  const before = levelRow(career, level - 1)?.formulaList ?? [];
  const now = levelRow(career, level)?.formulaList ?? [];
  return now.filter((id) => !before.includes(id)).map(recipeRow);
}

const newAttributes = (career: number, level: number) => game.CareerManager.getCareerNewAttrData(career, level);

const attributeCells = (career: number, level: number): object[] =>
  newAttributes(career, level).map((row) => ({ Attr: artOf({ table: row }).Icon, Name: nameOf(row) }));

// ---- what is seen ----

/** Draws the gains of the next level, with its conditions or its chance. After the last one only the limit shows. */
export function drawLevelUp(root: RootOf<'School'>, career: CareerInfo): void {
  const { id, level } = career;
  const next = levelRow(id, level + 1);
  const box = root.find('Upgrade.Bg');
  const isReady = mayRise(career);
  const attributes = attributeCells(id, level + 1);
  const gains = attributes.length ? LIMIT_AND_ATTRIBUTES : LIMIT;
  const conditions = HEADING + CONDITION * game.CareerManager.getCareerLevelCondition(id).length;
  const y = gains + ABOVE;
  box.height = next ? y + (isReady ? CHANCE : Math.min(conditions, CHANCE)) + EDGE : summit.height;
  fill(box, {
    Result: { height: gains },
    'Level.Left': { x: next ? 0 : summit.badge },
    'Level.Left.Logo_1': uiPicture(rowOf(career).itemId),
    'Level.Left.Label_1': level,
    'Level.Arrow': { visible: !!next },
    'Level.Right': { visible: !!next },
    'Level.Right.Logo_2': uiPicture(next?.itemId ?? 0),
    'Level.Right.Label_2': level + 1,
    'Result.Title.Label': text(next ? Show.nextLevelBrings : Show.atHighestLevel),
    'Result.Max.Old': rowOf(career).subAttributesMax,
    'Result.Max.Arrow': { visible: !!next },
    'Result.Max.New': next?.subAttributesMax ?? '',
    'Result.List_Attr': attributes,
    Condition: { visible: !!next && !isReady, y },
    Info: { visible: !!next && isReady, y },
  });
  if (next && isReady) drawChance(box.find('Info'), career);
  else drawConditions(box, career);
}

function drawConditions(box: Node, career: CareerInfo): void {
  const { jumpId } = rowOf(career);
  fill(box, {
    'Condition.List_5': game.CareerManager.getCareerLevelCondition(career.id).map(
      ({ url, label_1, label_2 }, place) => ({
        Label_1: label_1,
        Label_2: label_2,
        Button_List_2: { skin: url || uiPicture(Picture.cross), visible: jumpId[place] !== 0 },
      }),
    ),
  });
}

function drawChance(info: Node, career: CareerInfo): void {
  const { basis, skill, total } = chanceOf(career);
  fill(info, {
    ShowLabel: { visible: total < 100 },
    'Basis.Count': text(Show.percent, basis) + (skill > 0 ? colored(text(Show.percentMore, skill)) : ''),
    Total: text(Show.percent, total),
  });
  showConsolation(info.find('Fail') as Node, career, () => drawChance(info, career));
}

/** Shows how much a failure helps the next try, and for how long. Calls `over` at the end. */
function showConsolation(box: Node, career: CareerInfo, over: () => void): void {
  const { consolation, left } = chanceOf(career);
  endConsolation();
  box.visible = consolation > 0;
  if (!box.visible) return;
  const show = (ms: number) =>
    fill(box, { Time: text(Show.consolationTimeLeft, game.Utilities.formatCountdownTwoUnits(ms)) });
  fill(box, { Count: colored(text(Show.percent, consolation)) });
  game.TimerManager.addCountdown(CONSOLATION, left, show, over);
}

const endConsolation = (): void => game.TimerManager.removeTask(CONSOLATION);

// ---- what is heard ----

export function levelUpEntries(career: CareerInfo): FocusItem[] {
  if (isHighest(career))
    return [entry('RepeatBtn', text(Show.atHighestLevel), spoken(Say.pointLimit, rowOf(career).subAttributesMax))];
  if (!mayRise(career)) return conditionEntries(career);
  const { total } = chanceOf(career);
  return [
    entry('UpgradePerTTS', chanceWords(career)),
    entry('UpgradeRewardTTS', gainWords(career.id, career.level + 1)),
    entry('UpgradeBtn', spoken(Say.tapToLevelUp), ...(total < 100 ? [spoken(Say.failureLosesPoints)] : [])),
  ];
}

function conditionEntries({ id }: CareerInfo): FocusItem[] {
  const conditions = game.CareerManager.getCareerLevelCondition(id);
  const missing = conditions.filter(({ state }) => !state).length;
  const lines = conditions.map(({ TTS }, index) => rowEntry('RepeatBtn', index, undefined, TTS));
  return [
    entry(
      'UpgradeRewardTTS',
      spoken(Say.nextLevelBrings),
      spoken(Say.conditionsMissing, missing),
      spoken(Say.tapToHearMore),
      spoken(Say.swipeForConditions),
    ),
    ...lines.filter(({ TTS }) => TTS),
  ];
}

export function chanceWords(career: CareerInfo): string {
  const { basis, skill, consolation, left, total } = chanceOf(career);
  return [
    spoken(Say.yourChance, total),
    spoken(Say.madeUpOf),
    spoken(Say.chanceFromCraft, basis) + (skill > 0 ? spoken(Say.chanceFromPractice, skill) : ''),
    ...(consolation > 0
      ? [spoken(Say.chanceAfterFailure, consolation, game.Utilities.formatCountdownTwoUnits(left))]
      : []),
  ].join(',');
}

export function gainWords(career: number, level: number): string {
  const [before, row] = [levelRow(career, level - 1), levelRow(career, level)];
  const attributes = newAttributes(career, level).map(nameOf);
  const recipes = newRecipes(career, level).map(recipeName);
  return [
    spoken(Say.newLevel, level),
    spoken(Say.newGrade, stageName(row?.nameId)),
    spoken(Say.pointLimitRises, before?.subAttributesMax, row?.subAttributesMax),
    ...(attributes.length ? [spoken(Say.newLessons, attributes.join(','))] : []),
    ...(recipes.length ? [spoken(Say.newRecipes, recipes.join(','))] : []),
  ].join(',');
}

// ---- the result of a try ----

/** The list of new recipes, in one line or in two. */
const oneLine = { y: 591, height: 160 };
const twoLines = { y: 540, height: 265 };

/** The height of the box for a failure, with the consolation and without, and the place of the button. */
const consoled = { height: 678, button: 692 };
const plain = { height: 482, button: 496 };

const skillRow = (id: number) => game.JsonTool.getExcelData('SubAttributeCfg', id);

export function drawOutcome(
  root: RootOf<'School'>,
  career: CareerInfo,
  { success, deduct_attributes_info }: S2C_ProfessionUpLevel,
) {
  const box = root.find('UpgradeResult');
  const title = text(success ? Show.levelUpWorked : Show.levelUpFailed);
  game.SoundManager.playEffectById(success ? Sound.craftHasGrown : Sound.levelUpFailed);
  fill(box, {
    Title: { y: success ? 345 : 408 },
    'Title.Title_1': title,
    'Title.Title_2': title,
    'Title.Title_s': { text: title, visible: success },
    'Title.Title_f': { text: title, visible: !success },
    ConfirmBtn: { y: 1265 },
    Success: { visible: success },
    Fail: { visible: !success },
  });
  if (success) drawGains(box.find('Success'), career);
  else drawLosses(root, career, deduct_attributes_info);
}

function drawGains(box: Node, { id, level }: CareerInfo): void {
  const recipes = newRecipes(id, level);
  fill(box, {
    'Max.Old': levelRow(id, level - 1)?.subAttributesMax ?? '',
    'Max.New': levelRow(id, level)?.subAttributesMax ?? '',
    List_Attr: attributeCells(id, level),
    Bottom_1: { visible: recipes.length > 0 },
    List_Rec: recipes.map((recipe) => ({ ...artOf({ table: productOf(recipe) }), Name: recipeName(recipe) })),
  });
  fill(box, { List_Rec: recipes.length > 3 ? twoLines : oneLine });
  shineAround(box.find('Light') as Node);
}

function drawLosses(
  root: RootOf<'School'>,
  career: CareerInfo,
  losses: S2C_ProfessionUpLevel['deduct_attributes_info'],
): void {
  const box = root.find('UpgradeResult.Fail');
  fill(box, {
    List_6: losses.map(({ sub_attribute_id: id, sub_attribute_value: points }) => ({
      Label: `<img src='${artOf({ table: skillRow(id) }).Icon}' width='32' height='31'/> ${text(Show.pointsLost, nameOf(skillRow(id)), points)}`,
    })),
  });
  const settle = () => {
    const consolation = box.find('Fail');
    showConsolation(consolation, career, settle);
    const { height, button } = consolation.visible ? consoled : plain;
    fill(box, { Per: { visible: consolation.visible } });
    fill(root, { 'UpgradeResult.ConfirmBtn': { y: box.y + button } });
    box.height = height;
  };
  settle();
}

export function endOutcome(root: RootOf<'School'>): void {
  endConsolation();
  tweens.stop(root.find('UpgradeResult.Success.Light'));
}

export function outcomeEntry(
  career: CareerInfo,
  { success, deduct_attributes_info }: S2C_ProfessionUpLevel,
): FocusItem {
  if (success) return entry('ConfirmBtn', spoken(Say.craftHasGrown), gainWords(career.id, career.level));
  const { consolation, left } = chanceOf(career);
  return entry(
    'ConfirmBtn',
    spoken(Say.levelUpFailed),
    spoken(Say.youLostPoints),
    ...deduct_attributes_info.map((loss) =>
      spoken(Say.pointsLost, nameOf(skillRow(loss.sub_attribute_id)), loss.sub_attribute_value),
    ),
    ...(consolation > 0
      ? [spoken(Say.chanceHigherFor, game.Utilities.formatCountdownTwoUnits(left), consolation)]
      : []),
  );
}
