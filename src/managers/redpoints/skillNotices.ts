import { game } from '../../core/game.ts';
import { studyTime } from '../../rules/careers.ts';
import { FEATURE } from '../../rules/features.ts';
import { gameTable } from '../../rules/skillGames.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import type { CareerInfo } from '../careers/CareerManager.ts';
import { canPay } from '../items/itemLists.ts';
import { careerPriceOf } from '../items/prices.ts';
import { checkFunctionOpen } from '../role/reach.ts';

/** The highest value that a career's skills can reach at its level. */
const limitOf = ({ level, id }: CareerInfo): number =>
  game.CareerManager.getCareerLvDataByLvAndId(level, id)?.subAttributesMax ?? 0;

/** A study can begin, or has finished; either way the next one has to be affordable. */
export function checkStudyRedPoint(career?: CareerInfo): boolean {
  if (!career) return false;
  const isSecond = career.professionSort === 2;
  return career.attrList.some(({ id, value, startTime, speedUpTime }) => {
    const study = game.CareerManager.getStudyTable(career.level, id, career.id);
    if (!study || !canPay(careerPriceOf(study, isSecond))) return false;
    if (startTime <= 0) return value < limitOf(career);
    const timer = { total: studyTime(study, isSecond) * 1000, start: startTime, skipped: speedUpTime };
    return timeLeft(timer, game.ServerTimeManager.serverTime) <= 0;
  });
}

/** Whether a study of this career is over, or without a career any study. */
export const isStudyOver = (career?: CareerInfo): boolean => game.CareerManager.checkStudyFinish(career && [career]);

export function checkMiniGameRedPoint(career?: CareerInfo): boolean {
  if (!career || !checkFunctionOpen(FEATURE.skillGames)) return false;
  return career.attrList.some(({ value, table }) => {
    const name = gameTable(table?.gameType ?? 0);
    const row = name && game.JsonTool.findRow(name, table?.gameId[0] ?? 0);
    return !!row && value < limitOf(career) && game.RoleManager.getEnergy() >= (row.costCount[0] ?? 0);
  });
}
