import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import { itemPicture } from '../../core/uiPicture.ts';
import { type Node, pushed, tweens } from '../../engine/index.ts';
import { known, productOf, recipeRow, starCells } from './recipes.ts';

/** The distance of two boxes, and the milliseconds that a step takes. */
const STEP = 257;
const TIME = 500;

/** The place of the row at rest. */
const MIDDLE = 313;

/** The place and size of a recipe in its box. Those beside the middle reach a little under it. */
const before = { x: 187, scale: { x: 0.7, y: 0.7 } };
const between = { x: STEP / 2, scale: { x: 1, y: 1 } };
const behind = { x: 70, scale: { x: 0.7, y: 0.7 } };
const places = [before, before, between, behind, behind];

/** The colours behind recipes, by the quality of their product. */
const colors = ['#c1edaf', '#b7def5', '#f6e396', '#fbcee1', '#ead1f9', '#ea8968', '#abeef3'];

/** Recipes in a row, with the chosen one in the middle. The ends are joined. */
export class Carousel {
  #recipes: readonly number[] = [];
  #place = 0;
  #isSliding = false;

  constructor(private readonly ctrl: PanelControl<'School'>) {}

  /** The place of the middle recipe in the list. */
  get place(): number {
    return this.#place;
  }

  get recipe(): number {
    return this.#at(0);
  }

  #at(further: number): number {
    const { length } = this.#recipes;
    return this.#recipes[(this.#place + further + length) % length] ?? 0;
  }

  /** Shows other recipes, or the new state of the same ones. */
  draw(recipes: readonly number[], place: number): void {
    this.#recipes = recipes;
    this.#place = Math.min(place, recipes.length - 1);
    this.rest();
  }

  /** Goes to the next recipe or back. Returns false while the last step is still moving. */
  move(by: 1 | -1): boolean {
    if (this.#isSliding) return false;
    this.#isSliding = true;
    this.#place = (this.#place + by + this.#recipes.length) % this.#recipes.length;
    drawRecipe(this.#box(2 + 2 * by), this.#at(by));
    for (const i of [1, 2, 3]) tweens.to(this.#box(i), places[i - by] ?? between, TIME, pushed);
    tweens.to(this.#row, { x: MIDDLE - by * STEP }, TIME, { ...pushed, done: () => this.rest() });
    return true;
  }

  /** Puts everything in its place, also during a movement. */
  rest(): void {
    this.#isSliding = false;
    tweens.stop(this.#row);
    this.#row.x = MIDDLE;
    for (const i of [1, 2, 3]) {
      const box = this.#box(i);
      tweens.stop(box);
      fill(box.parentNode, { Box: places[i] ?? between });
      drawRecipe(box, this.#at(i - 2));
    }
  }

  get #row(): Node {
    return this.ctrl.panel.find('Main.Detail.CoverBox.Panel.HBox');
  }

  #box(i: number): Node {
    return this.#row.find(`Box_${i}.Box`) as Node;
  }
}

function drawRecipe(box: Node, id: number): void {
  const recipe = recipeRow(id);
  const product = productOf(recipe);
  const isKnown = !!known(id);
  const skin = itemPicture(recipe.image);
  fill(box, {
    Bg_1: { color: colors[product.quality - 1] ?? '#ffffff' },
    Icon: { skin, gray: !isKnown },
    Warmth: skin,
    UnLock: { visible: isKnown },
    Lock: { visible: !isKnown },
    List_Star: starCells(product),
  });
}
