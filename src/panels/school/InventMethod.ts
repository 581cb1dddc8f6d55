import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, inRow, rowEntry, spoken, text } from '../../core/words.ts';
import { buildingPicture } from '../../managers/town/buildingType.ts';
import { demandsOf } from '../shared/allows.ts';
import { artOf } from '../shared/thing.ts';
import { shareOf } from './recipeDetails.ts';
import { known, productOf, type Recipe, recipeName, recipeRow, studios } from './recipes.ts';
import { craftRow } from './SchoolMethod.ts';

/** The signs for a recipe that is known, that can be researched, or that needs more. */
const signs = { known: Picture.check, ready: Picture.study, locked: Picture.lock } as const;

/** The place of a recipe's name, above all that is told about it. */
const places = { known: 46, ready: 27, locked: 7 } as const;

function recipeState(recipe: Recipe): keyof typeof signs {
  if (known(recipe.id)) return 'known';
  return game.RoleManager.checkCondition(recipe) ? 'locked' : 'ready';
}

/** The recipes at the player's level of a craft. For a craft that isn't learnt, those of the first level. */
const recipesOf = (id: number): Recipe[] => {
  const level = game.CareerManager.getCareerById(id)?.level ?? 1;
  return game.CareerManager.getCareerRecipeList({ id, level }).map(recipeRow);
};

export class InventMethod extends PanelMethod {
  static initUI(root: RootOf<'Invent'>, id: number): void {
    const craft = craftRow(id);
    const career = game.CareerManager.getCareerById(id);
    fill(root.find('InventInfo'), {
      House: buildingPicture(game.JsonTool.getExcelData('Building', studios[id] ?? 0)?.imageId ?? 0),
      Icon: uiPicture(craft.smallId),
      Name: text(craft.nameId),
      Label: career ? text(Show.atLevel, career.level) : text(Show.notYourCraft),
      FirstOpen: { visible: !!career },
      Level: { visible: !!career },
    });
    const recipes = recipesOf(id);
    const next = recipes.find((recipe) => !known(recipe.id));
    fill(root, { List_5: recipes.map((recipe) => ({ ...recipeCell(recipe), Next: { visible: recipe === next } })) });
  }

  static initListByA11y(id: number): FocusItem[] {
    const career = game.CareerManager.getCareerById(id);
    const way = (name: string, words: number): FocusItem => ({ ...entry(name, text(words)), data: id });
    return [
      entry(
        'RepeatBtn',
        text(craftRow(id).nameId),
        career ? spoken(Say.craftLevel, career.level) : text(Show.notYourCraft),
      ),
      ...(career ? [way('UpBtn', Show.school)] : []),
      way('AlbumBtn', Show.openAlbum),
      ...(career ? [way('FirstBtn', Show.firstMakers)] : []),
      ...recipesOf(id).map((recipe, index) =>
        rowEntry('Button_List_5', index, recipe, recipeName(recipe), ...stateWords(recipe)),
      ),
    ];
  }
}

function recipeCell(recipe: Recipe): object {
  const state = recipeState(recipe);
  const share = shareOf(recipe);
  const isBegun = state === 'locked' && share > 0;
  // Without a bar the words are in the middle.
  const y = places[state === 'locked' && !isBegun ? 'ready' : state];
  const { Bg, Icon } = artOf({ table: productOf(recipe) });
  const needs = demandsOf(recipe, true).map((demand) => demand.text);
  return {
    'Item.Bg': Bg,
    'Item.Icon': Icon,
    // The tick says that it is known.
    Name: { text: recipeName(recipe), y },
    Need: { text: state === 'locked' ? inRow(needs) : state === 'known' ? '' : text(Show.readyToResearch), y: y + 40 },
    Bar: { visible: isBegun, value: share },
    State: uiPicture(signs[state]),
    data: recipe,
  };
}

function stateWords(recipe: Recipe): string[] {
  const state = recipeState(recipe);
  if (state === 'known') return [spoken(Say.known)];
  return state === 'ready' ? [text(Show.readyToResearch)] : demandsOf(recipe, true).map(({ tts }) => tts);
}
