import type { Tables } from '../core/tables.gen.ts';

/** States of a reward that comes once the player has spent a certain sum. */
export enum TierState {
  Taken = 0,
  Short = 1,
  Ready = 2,
}

export function tierState(taken: boolean, total: number, target: number): TierState {
  if (taken) return TierState.Taken;
  return total >= target ? TierState.Ready : TierState.Short;
}

/** Whole units of money; the data count in hundredths. A target of 69.99 is reached with 69. */
export const rechargeTarget = ({ rechargeAmount }: Tables['RechargeReward']): number =>
  Math.floor(rechargeAmount / 100);
