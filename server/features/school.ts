import type { Tables } from '../../src/core/tables.gen.ts';
import { random } from '../../src/engine/random.ts';
import type { AttributeInfo, ProfessionInfo, UnlockRecipe } from '../../src/net/proto.gen.ts';
import { isLastLevel, levelUpChance, studyGain, studyTime } from '../../src/rules/careers.ts';
import { careerPrice, priceOf } from '../../src/rules/prices.ts';
import { timeLeft } from '../../src/rules/speedUp.ts';
import { SKILL, type Thing, things } from '../../src/rules/things.ts';
import { fromDrop } from '../rules/drops.ts';
import { skip } from '../rules/speedUp.ts';
import { EARLY, type Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { craftLevel, skillsOf, train } from '../turn/skills.ts';
import { find, row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { openSkills } from './careers.ts';

/** The first maker of a recipe's product. */
interface FirstMaker {
  readonly recipe: number;
  /** The role's number, and the level of its craft at that time. */
  readonly role: number;
  readonly level: number;
}

declare module '../turn/role.ts' {
  interface Role {
    /** Recipes whose first makers were congratulated. */
    congratulated: number[];
  }
}

declare module '../turn/town.ts' {
  interface Town {
    firstMakers: FirstMaker[];
  }
}

/** Types of products. */
const RECIPE = 1;
const PAINTING = 3;

const careerOf = ({ careers }: Role, id: number): ProfessionInfo =>
  careers.find(({ profession }) => profession === id) ?? refuse('not there', `no career ${id}`);

// ---- studies ----

interface Lesson {
  readonly career: ProfessionInfo;
  readonly skill: AttributeInfo;
  readonly study: Tables['SubAttributeSchoolCfg'];
}

/** The study of a sub-attribute: the one that has begun, or else that of the career's level. */
function studyOf({ profession_level }: ProfessionInfo, { learn_cfg_id, sub_attribute_id }: AttributeInfo) {
  if (learn_cfg_id) return row('SubAttributeSchoolCfg', learn_cfg_id);
  const study = rows('SubAttributeSchoolCfg').find(
    (one) => one.subAttributesId === sub_attribute_id && one.professionLevel === profession_level,
  );
  return study ?? refuse('not there');
}

export function lessonOf(role: Role, profession: number, id: number): Lesson {
  const career = careerOf(role, profession);
  const skill = career.sub_attributes.find(({ sub_attribute_id }) => sub_attribute_id === id) ?? refuse('not there');
  return { career, skill, study: studyOf(career, skill) };
}

/** Seconds until a study ends. */
export function leftOf({ career, skill, study }: Lesson, now: number): number {
  if (!skill.start_learn_time) return refuse('not there');
  const total = studyTime(study, career.sort === 2);
  return Math.max(timeLeft({ total, start: skill.start_learn_time, skipped: skill.speed_up_time }, now), 0);
}

const roomIn = ({ career, skill }: Lesson): number => craftLevel(career).subAttributesMax - skill.sub_attribute_value;

// ---- levels ----

/**
 * A failed try to reach a level costs the best sub-attribute the points of one study. Of equals it is the last, because
 * the first one makes studies richer, and without it another one would be needed.
 */
function forget(role: Role, career: ProfessionInfo) {
  const best = [...career.sub_attributes].sort((a, b) => a.sub_attribute_value - b.sub_attribute_value).at(-1);
  if (!best) return [];
  const lost = Math.min(best.sub_attribute_value, studyGain(studyOf(career, best), skillsOf(career)));
  train(role, best.sub_attribute_id, -lost);
  return [{ sub_attribute_id: best.sub_attribute_id, sub_attribute_value: lost }];
}

// ---- recipes ----

/** Half of the price is returned after a failed try. */
const halfOf = (price: readonly Thing[]): Thing[] =>
  price.map((thing) => ({ ...thing, count: Math.floor(thing.count / 2) })).filter(({ count }) => count > 0);

/** Counts a successful try. Returns the recipe if the player is the first one who knows it. */
function comeNearer(turn: Turn, known: UnlockRecipe, recipe: Tables['RecipeCfg'], level: number): number {
  const { role, town, now, did, give, send } = turn;
  known.unlock_recipe_count++;
  if (known.unlock_recipe_count < recipe.successCount) return 0;
  known.time = now;
  if (recipe.productsType !== RECIPE || town.firstMakers.some((first) => first.recipe === recipe.id)) return 0;
  town.firstMakers.push({ recipe: recipe.id, role: role.info.role_id, level });
  did('firstMaker', recipe.id);
  // Without a number it waits for the picture of the result.
  send('S2C_PushReward', { reward_info: give(fromDrop(recipe.dropId)) });
  return recipe.id;
}

const takeAlbumReward =
  (type: number) =>
  ({ role, reward }: Turn, { recipe_id }: { recipe_id: number }): void => {
    const recipe = row('RecipeCfg', recipe_id);
    const known = role.recipes.find((one) => one.recipe_id === recipe_id && one.time > 0);
    if (!known || recipe.productsType !== type || !recipe.illustratedType) return refuse('not there');
    if (known.receive_reward) refuse('already taken');
    known.receive_reward = true;
    reward(things(recipe.rewardType, recipe.rewardId, recipe.rewardCount));
  };

/** Studies, levels of a craft, and the research of recipes. */
export const school: Feature = {
  role: () => ({ congratulated: [] }),
  town: () => ({ firstMakers: [] }),

  answers: {
    C2S_LearnSubAttributes({ role, now, pay, send }, { profession_id, sub_attribute_id }) {
      const lesson = lessonOf(role, profession_id, sub_attribute_id);
      const { career, skill, study } = lesson;
      if (skill.start_learn_time) refuse('busy');
      if (roomIn(lesson) <= 0) refuse('full');
      pay(careerPrice(study, career.sort === 2));
      Object.assign(skill, { start_learn_time: now, speed_up_time: 0, learn_cfg_id: study.id });
      send('S2C_LearnSubAttributes', { profession_info: career });
    },

    C2S_FinishLearnSubAttributes({ role, now, reward, did, send }, { profession_id, sub_attribute_id: id }) {
      const lesson = lessonOf(role, profession_id, id);
      const { career, skill, study } = lesson;
      if (leftOf(lesson, now) > EARLY) refuse('not ready');
      const count = Math.min(studyGain(study, skillsOf(career)), roomIn(lesson));
      const points = count > 0 ? [{ kind: SKILL, id, count }] : [];
      reward([...points, ...things(study.rewardType, study.rewardId, study.rewardCount)]);
      Object.assign(skill, { start_learn_time: 0, speed_up_time: 0, learn_cfg_id: 0 });
      did('study', id);
      send('S2C_FinishLearnSubAttributes', { profession_info: career });
    },

    C2S_LearnSpeedUp(turn, { profession_id, sub_attribute_id, count, use_currency }) {
      const lesson = lessonOf(turn.role, profession_id, sub_attribute_id);
      const { seconds, cost_info } = skip(turn, leftOf(lesson, turn.now), { count, use_currency });
      lesson.skill.speed_up_time += seconds;
      turn.send('S2C_LearnSpeedUp', { profession_info: lesson.career, cost_info });
    },

    C2S_ProfessionUpLevel({ role, now, need, send }, { profession_id }) {
      const career = careerOf(role, profession_id);
      const level = craftLevel(career);
      if (isLastLevel(level)) refuse('full');
      need(level);
      const failures = { count: career.fail_count, failed: career.fail_time * 1000 };
      const success = random() * 100 < levelUpChance(level, failures, skillsOf(career), now * 1000).total;
      if (success) {
        Object.assign(career, { profession_level: career.profession_level + 1, fail_count: 0, fail_time: 0 });
        openSkills(role, career);
      } else Object.assign(career, { fail_count: career.fail_count + 1, fail_time: now });
      const deduct_attributes_info = success ? [] : forget(role, career);
      send('S2C_ProfessionUpLevel', { success, profession_info: career, deduct_attributes_info });
    },

    C2S_UnlockRecipe(turn, { recipe_id }) {
      const { role, need, pay, give, send } = turn;
      const recipe = row('RecipeCfg', recipe_id);
      const career = careerOf(role, recipe.professionId);
      if (!craftLevel(career).formulaList.includes(recipe_id)) refuse('not open yet');
      need(recipe);
      const before = role.recipes.find((one) => one.recipe_id === recipe_id);
      if (before?.time) refuse('already taken');
      const price = priceOf(recipe);
      pay(price);
      const known = before ?? whole<UnlockRecipe>('UnlockRecipe', { recipe_id });
      if (!before) role.recipes.push(known);
      const success = random() * 10_000 < recipe.successProbability;
      const global_first = success ? comeNearer(turn, known, recipe, career.profession_level) : 0;
      const reward_info = success ? null : give(halfOf(price));
      send('S2C_UnlockRecipe', { success, global_first, reward_info, unlock_recipe_list: role.recipes });
    },

    C2S_ReceiveRecipeReward: takeAlbumReward(RECIPE),
    C2S_Research_PaintingReward: takeAlbumReward(PAINTING),

    /** The player's own products count as congratulated. A recipe may have left the tables since. */
    C2S_GetFirstProductsInfo({ role, players, town, send }) {
      const first_products_list = town.firstMakers.flatMap(({ recipe: recipe_id, role: maker, level }) => {
        const recipe = find('RecipeCfg', recipe_id);
        if (!recipe) return [];
        const role_name = players.find(({ info }) => info.role_id === maker)?.info.name ?? '';
        const receive_reward = maker === role.info.role_id || role.congratulated.includes(recipe_id);
        return { recipe_id, role_name, profession_id: recipe.professionId, profession_level: level, receive_reward };
      });
      send('S2C_GetFirstProductsInfo', { first_products_list });
    },

    C2S_Congratulate({ role, town, reward, send }, { recipe_id }) {
      const first = town.firstMakers.find(({ recipe }) => recipe === recipe_id) ?? refuse('not there');
      if (first.role === role.info.role_id || role.congratulated.includes(recipe_id)) refuse('already taken');
      role.congratulated.push(recipe_id);
      reward(fromDrop(row('RecipeCfg', recipe_id).congratulateDropId));
      send('S2C_Congratulate', { recipe_id });
    },
  },
};
