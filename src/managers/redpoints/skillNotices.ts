import { game } from '../../core/game.ts';
import type { AttributeInfo, CareerInfo } from '../CareerManager.ts';
import { careerCost } from '../careerCosts.ts';
import { checkFunctionOpen } from './asking.ts';

/** The feature in "FunctionOpen". */
const SKILL_GAMES = 54;

/** The tables of the games; each serves two types. */
const games = ['MetronomeGame', 'CarveTapGame', 'FlopGame', 'DistractingGame'] as const;

/** The skills of a career in the order of their ids, each with whether it can still grow at this level. */
function skillsOf({ level, id, attrList }: CareerInfo): (AttributeInfo & { readonly canGrow: boolean })[] {
  const max = game.CareerManager.getCareerLvDataByLvAndId(level, id)?.subAttributesMax ?? 0;
  return attrList.map((skill) => ({ ...skill, canGrow: skill.value < max })).sort((a, b) => a.id - b.id);
}

/** A study can begin, or has finished. */
export function checkStudyRedPoint(career?: CareerInfo): boolean {
  if (!career) return false;
  const isSecond = career.professionSort === 2;
  return skillsOf(career).some(({ id, canGrow, startTime, speedUpTime }) => {
    const study = game.CareerManager.getStudyTable(career.level, id, career.id);
    if (!study || game.ItemManager.checkConsumeItem(careerCost(study, isSecond)).length) return false;
    if (startTime <= 0) return canGrow;
    const seconds = isSecond ? study.otherCareerLearnTime : study.learnTime;
    return game.ServerTimeManager.serverTime - (startTime - speedUpTime) >= seconds * 1000;
  });
}

export function checkMiniGameRedPoint(career?: CareerInfo): boolean {
  if (!career || !checkFunctionOpen(SKILL_GAMES)) return false;
  return skillsOf(career).some(({ canGrow, table }) => {
    const name = games[Math.ceil((table?.gameType ?? 0) / 2) - 1];
    const row = canGrow && name && game.JsonTool.findRow(name, table?.gameId[0] ?? 0);
    return !!row && game.RoleManager.getEnergy() >= (row.costCount[0] ?? 0);
  });
}
