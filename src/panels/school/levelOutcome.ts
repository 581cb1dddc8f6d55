import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import { entry, type FocusItem, nameOf, spoken, text } from '../../core/words.ts';
import { type Node, tweens } from '../../engine/index.ts';
import type { CareerInfo } from '../../managers/careers/CareerManager.ts';
import type { S2C_ProfessionUpLevel } from '../../net/proto.gen.ts';
import { shineAround } from '../shared/shine.ts';
import { artOf } from '../shared/thing.ts';
import {
  attributeCells,
  chanceOf,
  endConsolation,
  gainWords,
  levelRow,
  newRecipes,
  showConsolation,
} from './levelUp.ts';
import { productOf, recipeName } from './recipes.ts';

/** The list of new recipes, in one line or in two. */
const oneLine = { y: 591, height: 160 };
const twoLines = { y: 540, height: 265 };

/** The height of the box for a failure, with the consolation and without, and the place of the button. */
const consoled = { height: 678, button: 692 };
const plain = { height: 482, button: 496 };

const skillRow = (id: number) => game.JsonTool.getExcelData('SubAttributeCfg', id);

/** Draws the result of a try to reach a level. */
export function drawOutcome(
  root: Node,
  career: CareerInfo,
  { success, deduct_attributes_info }: S2C_ProfessionUpLevel,
) {
  const box = root.find('UpgradeResult') as Node;
  const title = text(success ? 10749 : 10762);
  game.SoundManager.playEffectById(success ? 10141 : 10142);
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
  if (success) drawGains(box.find('Success') as Node, career);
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

function drawLosses(root: Node, career: CareerInfo, losses: S2C_ProfessionUpLevel['deduct_attributes_info']): void {
  const box = root.find('UpgradeResult.Fail') as Node;
  fill(box, {
    List_6: losses.map(({ sub_attribute_id: id, sub_attribute_value: points }) => ({
      Label: `<img src='${artOf({ table: skillRow(id) }).Icon}' width='32' height='31'/> ${text(10763, nameOf(skillRow(id)), points)}`,
    })),
  });
  const settle = () => {
    const consolation = box.find('Fail') as Node;
    showConsolation(consolation, career, settle);
    const { height, button } = consolation.visible ? consoled : plain;
    fill(box, { Per: { visible: consolation.visible } });
    fill(root, { 'UpgradeResult.ConfirmBtn': { y: box.y + button } });
    box.height = height;
  };
  settle();
}

/** Called when the box closes. */
export function endOutcome(root: Node): void {
  endConsolation();
  tweens.stop(root.find('UpgradeResult.Success.Light') as Node);
}

export function outcomeEntry(
  career: CareerInfo,
  { success, deduct_attributes_info }: S2C_ProfessionUpLevel,
): FocusItem {
  if (success) return entry('ConfirmBtn', spoken(11041), gainWords(career.id, career.level));
  const { consolation, left } = chanceOf(career);
  return entry(
    'ConfirmBtn',
    spoken(11042),
    spoken(11043),
    ...deduct_attributes_info.map((loss) =>
      spoken(11045, nameOf(skillRow(loss.sub_attribute_id)), loss.sub_attribute_value),
    ),
    ...(consolation > 0 ? [spoken(11044, game.Utilities.formatCountdownTwoUnits(left), consolation)] : []),
  );
}
