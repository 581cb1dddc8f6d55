import { game } from '../../core/game.ts';
import type { MailInfo } from '../../net/proto.gen.ts';
import { WORSHIPS } from '../../rules/ranks.ts';
import { checkFunctionOpen } from '../role/reach.ts';

/** The features in "FunctionOpen". */
const FRIENDS = 8;
const HONOUR_BOARD = 10;

export function checkMailReceiveRedPoint(id?: number): boolean {
  const waits = (mail?: MailInfo) => !!mail && game.MailManager.hasReward(mail) && !mail.receive_reward;
  return id === undefined ? game.MailManager.getMails().some(waits) : waits(game.MailManager.getMail(id));
}

export const checkFriendApplyRedPoint = (role?: number): boolean =>
  checkFunctionOpen(FRIENDS) && game.RedPointManager.unseen.has('applicants', role);

export function checkWorshipRedPoint(board?: number): boolean {
  const { RankManager: ranks } = game;
  if (!checkFunctionOpen(HONOUR_BOARD) || ranks.getTotalWorshipNum() >= WORSHIPS) return false;
  const boards = board === undefined ? ranks.getHonorRankList().map(({ rankId }) => rankId) : [board];
  return boards.some((id) => ranks.getWorshipNum(id) < 1);
}
