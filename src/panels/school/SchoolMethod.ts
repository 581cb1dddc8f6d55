import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, type FocusItem, nameOf, spoken, text } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import type { CareerInfo } from '../../managers/careers/CareerManager.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { FEATURE } from '../../rules/features.ts';
import { nextLesson } from './Lesson.ts';
import { recipeEntries } from './recipeDetails.ts';
import type { Recipe } from './recipes.ts';
import { levelEntry } from './schoolStudy.ts';

const boxes = ['Study', 'First', 'Result', 'SmallGame_NH', 'SmallGame_NR', 'Picture'] as const;
const dialogs = ['Upgrade', 'UpgradeResult'] as const;

/** The boxes over the recipes, by the names of the nodes. */
export type Box = (typeof boxes)[number];
export type Dialog = (typeof dialogs)[number];

export const craftRow = (career: number): Tables['RoleCareer'] =>
  game.JsonTool.getExcelData('RoleCareer', career) as Tables['RoleCareer'];

/** Draws the school of a craft. Recipes, lessons and levels have files of their own. */
export class SchoolMethod extends PanelMethod {
  /** Darkens everything behind the top box. */
  static switchLayer(root: Node, box?: Box, dialog?: Dialog): void {
    for (const name of boxes) fill(root, { [name]: { visible: name === box, zOrder: 20 } });
    for (const name of dialogs) fill(root, { [name]: { visible: name === dialog, zOrder: 30 } });
    fill(root, { Bg: { zOrder: dialog ? 29 : box ? 19 : -1 }, Dialog: { visible: false } });
  }

  static initMainUI(root: Node, career: CareerInfo): void {
    const careers = game.CareerManager.getCareerList();
    const place = careers.findIndex(({ id }) => id === career.id);
    fill(root.find('Main') as Node, {
      'Career.Bg.Label': text(craftRow(career.id).schoolNameId),
      'Career.LeftBtn': { visible: place > 0 },
      'Career.RightBtn': { visible: place < careers.length - 1 },
      'Function.StudyBtn.Label': `${text(10731)}<br/><font size='25'>${text(12027, career.level)}</font>`,
      'Function.PlayBtn': { visible: checkFunctionOpen(FEATURE.skillGames) },
      info1Button: { visible: careers.length > 1 },
    });
  }

  static initCareerListByA11y(): FocusItem[] {
    const careers = game.CareerManager.getCareerList();
    return careers.map((career) => ({
      ...entry(
        'CareerList_Button',
        spoken(10976, text(craftRow(career.id).schoolNameId)),
        spoken(10979, spoken(10075, career.level)),
        spoken(11507),
        ...(careers.length > 1 ? [spoken(11699)] : []),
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
      ...(isOpen ? [{ ...entry('PlayBtn', text(10732)), data: career }] : []),
      { ...entry('FirstBtn', spoken(10168)), data: career },
      entry('QueryBtn', spoken(10606)),
      levelEntry(career),
      entry('OpenInventBtn', text(78005)),
    ];
  }

  static sayStudy(career: CareerInfo): string {
    const lesson = nextLesson(career);
    if (!lesson) return spoken(10992);
    const left = game.Utilities.formatCountdownTwoUnits(lesson.left);
    return [spoken(10992), spoken(10993, nameOf(lesson.skill.table)), spoken(10994, left)].join(',');
  }
}
