import { type Condition, type Conditions, conditionsOf, meets } from '../../rules/conditions.ts';
import { type ConditionResult, listedCondition, unmetCondition } from './conditionTexts.ts';
import { standing } from './standing.ts';

export interface ConditionOptions {
  /** Only the row's first condition of this type counts. */
  readonly type?: number;
  /** The card for which the condition is checked, if the row doesn't name one. */
  readonly cardId?: number;
}

function chosen(row: Conditions, { type, cardId }: ConditionOptions = {}): readonly Condition[] | undefined {
  const conditions = conditionsOf(row, cardId);
  return type === undefined ? conditions : conditions?.filter((condition) => condition.type === type).slice(0, 1);
}

/**
 * The first condition of a row that isn't met. Truthy answers mean locked: true stands for a row that can't be
 * unlocked, and has no words. Null and false mean open; false stands for a row that doesn't exist.
 */
export function checkCondition(
  row: Conditions | null | undefined,
  options?: ConditionOptions,
): ConditionResult | boolean | null {
  if (!row) return false;
  const conditions = chosen(row, options);
  if (!conditions) return true;
  const unmet = conditions.find((condition) => !meets(standing, condition));
  return unmet ? unmetCondition(unmet) : null;
}

/** All conditions of a row, to be listed; with a type only the first of it. True for a row that can't be unlocked. */
export function getCondition(
  row: Conditions | null | undefined,
  options: ConditionOptions & { readonly type: number },
  withProgress?: boolean,
): ConditionResult | true | null;
export function getCondition(
  row: Conditions | null | undefined,
  options?: ConditionOptions & { readonly type?: undefined },
  withProgress?: boolean,
): readonly ConditionResult[] | true | null;
export function getCondition(
  row: Conditions | null | undefined,
  options: ConditionOptions = {},
  withProgress = false,
): readonly ConditionResult[] | ConditionResult | true | null {
  if (!row) return null;
  const conditions = chosen(row, options);
  if (!conditions) return true;
  const listed = conditions.flatMap((condition) => listedCondition(condition, withProgress) ?? []);
  return options.type === undefined ? listed : (listed[0] ?? null);
}
