import { expect } from 'vitest';
import { openSkills } from '../../../server/features/careers.ts';
import { train } from '../../../server/turn/skills.ts';
import { row } from '../../../server/turn/tables.ts';
import { game } from '../../../src/core/game.ts';
import type { Player } from '../../harness/player.ts';

interface Craft {
  level?: number;
  /** Points of the first attributes. */
  points?: readonly number[];
  /** Recipes, each with the number of successes. */
  recipes?: Readonly<Record<number, number>>;
}

/** Gives the craft of a player this level, these points and these recipes. */
export async function grow(
  player: Player,
  { level = 1, points = [], recipes = {} }: Craft,
  name = 'pat',
): Promise<void> {
  player.servers.game.act(name, ({ role, now }) => {
    const [craft] = role.careers;
    if (!craft) return;
    craft.profession_level = level;
    openSkills(role, craft);
    for (const [i, count] of points.entries()) train(role, craft.sub_attributes[i]?.sub_attribute_id ?? 0, count);
    for (const [id, count] of Object.entries(recipes)) {
      const time = count >= row('RecipeCfg', Number(id)).successCount ? now : 0;
      role.recipes.push({ recipe_id: Number(id), receive_reward: false, time, unlock_recipe_count: count });
    }
  });
  await player.wait(0);
}

/** By ear, the focus starts on the lessons; the recipes are to the left of them. */
async function toRecipes(player: Player): Promise<void> {
  expect(player.heard()).toMatch(/\nLessons/);
  while (!/^(Sugar|Dough) (picture|figure)/.test(player.heard())) await player.swipe('left');
}

/** Opens the school; by ear, also moves the focus to its recipes. */
export async function enter(player: Player): Promise<void> {
  await player.openOver('School', 101);
  if (game.AccessHandler.isAccessibility) await player.doubleTap();
  await player.wait(3000);
  if (game.AccessHandler.isAccessibility) await toRecipes(player);
  player.heard();
  player.sent();
  player.played();
}

export const lines = (player: Player) => player.heard().split('\n');

/** Swipes right until an entry begins with this text. */
export async function find(player: Player, start: string): Promise<string> {
  for (let i = 0; i < 20; i++) {
    const heard = lines(player).at(-1) ?? '';
    if (heard.startsWith(start)) return heard;
    await player.swipe('right');
  }
  throw new Error(`Nothing begins with ${start}`);
}
