import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { Craft } from '../../core/named.ts';
import { fill, type Value } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { accented, colored, entry, type FocusItem, nameOf, soMany, spoken, text } from '../../core/words.ts';
import type { CareerInfo } from '../../managers/careers/CareerManager.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import { standing } from '../../managers/role/standing.ts';
import { buildingType } from '../../managers/town/buildingType.ts';
import { CRAFT } from '../../rules/careers.ts';
import { amountOf, CONDITION, conditionsOf } from '../../rules/conditions.ts';
import { demandsOf } from '../shared/allows.ts';
import { explain } from '../shared/explain.ts';
import { routesOf } from '../shared/routes.ts';
import { artOf, owned } from '../shared/thing.ts';
import { itemText, known, productOf, type Recipe, recipeName, triesLeft } from './recipes.ts';

/** The uses of a product, in the order of the recipe's flags: the sign, its name, its meaning, and the spoken words. */
const uses = [
  { button: 'OrderBtn', sign: Picture.forOrder, name: Show.orders, words: Show.ordersWantThis, heard: Say.anOrder },
  { button: 'ShipBtn', sign: Picture.forShip, name: Show.ships, words: Show.shipsTakeThis, heard: Say.aShip },
  {
    button: 'BountyBtn',
    sign: Picture.forBounty,
    name: Show.bounties,
    words: Show.bountiesAskForThis,
    heard: Say.aBounty,
  },
] as const;

const usesOf = ({ effectShowIcon }: Recipe) => uses.filter((_, i) => effectShowIcon[i]);

const chanceOf = ({ successProbability }: Recipe): number => Math.round(successProbability / 100);

const crafts = {
  [CRAFT.sugar]: { sign: Picture.sugarPainter, heard: Say.sugarPicture },
  [CRAFT.dough]: { sign: Picture.doughSculptor, heard: Say.doughFigure },
} as const;

export const craftSign = (career: number): string => uiPicture(crafts[career as Craft].sign);

/** Draws the product of a recipe, its uses, and the conditions of its research. */
export function drawDetails(root: RootOf<'School'>, career: CareerInfo, recipe: Recipe): void {
  const isKnown = !!known(recipe.id);
  const wanted = usesOf(recipe);
  const isSingle = !isKnown && demandsOf(recipe, true)[0]?.type === CONDITION.skillPoints;
  fill(root.find('Main.Detail'), {
    'Title.Label': recipeName(recipe),
    Desc: itemText(recipe.unlockDes),
    Uses: { visible: wanted.length > 0 },
    ...Object.fromEntries(
      uses.map((use) => [`Uses.${use.button}`, { visible: wanted.includes(use), skin: uiPicture(use.sign) }]),
    ),
    'Need.Box_1': { visible: isSingle },
    'Need.Box_2': { visible: !isSingle },
    'Need.Box_3': { visible: !isKnown },
    'Need.Box_3.ExeBtn': { visible: !isKnown, gray: isKnown || !!game.RoleManager.checkCondition(recipe) },
  });
  fill(root, { 'Main.info99Button': { visible: !isKnown } });
  const needs = root.find('Main.Detail.Need');
  const maker = makerOf(recipe);
  fill(needs, { Maker: { visible: isKnown, skin: maker.picture } });
  if (isSingle) fill(needs.find('Box_1'), attributeCells(career, recipe));
  else
    fill(needs.find('Box_2'), {
      // Above the bar, or beside the house.
      Label: isKnown
        ? { text: [text(Show.recipeKnown), ...maker.words].join('<br/>'), y: 92 }
        : { text: pointsOf(career, recipe), y: 10 },
      Bar: { visible: !isKnown, value: shareOf(recipe) },
    });
  if (!isKnown) fill(needs.find('Box_3'), tryCells(recipe));
}

/** The house that makes the product of a recipe; works for the album have none. */
function makerOf(recipe: Recipe): { words: string[]; picture: string } {
  const [route] = routesOf({ table: productOf(recipe), count: 0 });
  const house = game.JsonTool.findRow('Building', game.JsonTool.findRow('JumpPosition', route?.id ?? 0)?.BuildId ?? 0);
  return { words: route ? [route.words] : [], picture: house ? buildingType(house).imageUrl : '' };
}

/** The sub-attributes of the craft. Those without a meaning for the recipe are grey. */
function attributeCells(career: CareerInfo, recipe: Recipe): Record<string, Value> {
  const needed = new Map(conditionsOf(recipe)?.map(({ values: [id, points] }) => [id, points]));
  const cells = game.CareerManager.getCareerAttrData(career.id).map((row, i): Record<string, Value> => {
    const points = needed.get(row.id);
    const has = game.CareerManager.getCareerAttrById(career.id, row.id)?.value ?? 0;
    const gray = points === undefined;
    return {
      [`Icon_${i + 1}`]: { skin: artOf({ table: row }).Icon, gray },
      [`Name_${i + 1}`]: { text: nameOf(row), gray },
      [`Num_${i + 1}`]: gray ? '' : `${colored(has, has >= points)}/${points}`,
    };
  });
  return Object.assign({}, ...cells);
}

/** The conditions of a recipe, with the player's progress. */
const needsOf = (recipe: Recipe, words: 'text' | 'tts'): string[] =>
  demandsOf(recipe, true).map((demand) => demand[words]);

const pointsOf = ({ id }: CareerInfo, recipe: Recipe): string =>
  `<img src='${craftSign(id)}' width='52' height='52'/> ${needsOf(recipe, 'text').join('<br/>')}`;

/** How much of the asked points the player has. */
export function shareOf(recipe: Recipe): number {
  const [demand] = conditionsOf(recipe) ?? [];
  return demand ? Math.min(1, amountOf(standing, demand) / demand.values[1]) : 0;
}

function tryCells(recipe: Recipe): Record<string, Value> {
  const chance = accented(chanceOf(recipe));
  return {
    List_Need: entriesOf(recipe).map((thing) => ({ ...artOf(thing), Label: owned(thing), data: thing })),
    'ExeBtn.Label_1': text(Show.recipeChance, chance),
    Count: text(Show.successesToGo, triesLeft(recipe)),
  };
}

export function explainUse(root: RootOf<'School'>, use: 0 | 1 | 2): void {
  const { sign, name, words } = uses[use];
  explain(root, [sign, name, words]);
}

// ---- what is heard ----

export function recipeEntries(career: CareerInfo, recipe: Recipe): FocusItem[] {
  const isKnown = !!known(recipe.id);
  const canTry = !game.RoleManager.checkCondition(recipe);
  const about = (name: string, ...parts: string[]): FocusItem => ({ ...entry(name, ...parts), data: recipe });
  return [
    { ...entry('FormulaBtn', ...describe(career, recipe)), data: career },
    entry('LeftPageBtn', spoken(Say.nextRecipe)),
    entry('RightPageBtn', spoken(Say.previousRecipe)),
    about('ExeBtn1', ...(isKnown ? [spoken(Say.recipeKnown), ...makerOf(recipe).words] : needWords(recipe))),
    ...(isKnown
      ? []
      : [
          about(
            'ExeBtn',
            spoken(Say.research, recipeName(recipe)),
            ...(canTry ? [spoken(Say.tapToTry)] : []),
            ...costWords(recipe),
          ),
        ]),
  ];
}

function describe({ id }: CareerInfo, recipe: Recipe): string[] {
  const wanted = usesOf(recipe).map(({ heard }) => spoken(heard));
  return [
    spoken(crafts[id as Craft].heard),
    recipeName(recipe),
    spoken(known(recipe.id) ? Say.known : Say.notKnownYet),
    ...(wanted.length ? [spoken(Say.recipeWantedFor), ...wanted] : []),
    itemText(recipe.unlockDes),
  ];
}

const needWords = (recipe: Recipe): string[] => [
  spoken(Say.toResearchIt) + needsOf(recipe, 'tts').join(','),
  spoken(Say.oneTryCosts, game.ItemManager.getListTTSByItemList(entriesOf(recipe))),
  spoken(Say.recipeChance, chanceOf(recipe)),
  text(Show.successesToGo, triesLeft(recipe)),
];

function costWords(recipe: Recipe): string[] {
  const [thing] = entriesOf(recipe);
  if (!thing) return [];
  const amount = (count = 0) => soMany(count, thing.table);
  return [spoken(Say.oneTryCostsYouHave, amount(thing.count), amount(thing.havingCount))];
}
