import { game } from '../../core/game.ts';
import type { MailInfo } from '../../net/proto.gen.ts';
import { FEATURE } from '../../rules/features.ts';
import { WORSHIPS } from '../../rules/ranks.ts';
import { checkFunctionOpen } from '../role/reach.ts';

export function checkMailReceiveRedPoint(id?: number): boolean {
  const waits = (mail?: MailInfo) => !!mail && game.MailManager.hasReward(mail) && !mail.receive_reward;
  return id === undefined ? game.MailManager.getMails().some(waits) : waits(game.MailManager.getMail(id));
}

export const checkFriendApplyRedPoint = (role?: number): boolean =>
  checkFunctionOpen(FEATURE.friends) && game.RedPointManager.unseen.has('applicants', role);

export function checkWorshipRedPoint(board?: number): boolean {
  const { RankManager: ranks } = game;
  if (!checkFunctionOpen(FEATURE.honours) || ranks.getTotalWorshipNum() >= WORSHIPS) return false;
  const boards = board === undefined ? ranks.getHonorRankList().map(({ rankId }) => rankId) : [board];
  return boards.some((id) => ranks.getWorshipNum(id) < 1);
}
