import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { FriendData } from '../../managers/social/FriendManager.ts';
import { DAY_MS } from '../../rules/days.ts';

/** The time of a player's last visit, in the words of one of these rows. */
function visit(
  { lastLoginTime }: FriendData,
  say: (id: number, ...values: unknown[]) => string,
  [lately, days, long]: readonly [number, number, number],
): string {
  const since = game.ServerTimeManager.serverTime - lastLoginTime;
  if (since < DAY_MS) return say(lately);
  return since < 7 * DAY_MS ? say(days, Math.floor(since / DAY_MS)) : say(long);
}

export const visitText = (player: FriendData): string =>
  visit(player, text, [Show.hereLately, Show.daysAway, Show.longGone]);
export const visitSpoken = (player: FriendData): string =>
  visit(player, spoken, [Say.hereLately, Say.daysAway, Say.longGone]);

type Face = Pick<FriendData, 'headId' | 'headFrameId'>;

const headOf = ({ headId }: Face) => game.JsonTool.findRow('RoleHead', headId);

export const headPicture = (player: Face): string => portrait(headOf(player)?.imageId);

const frameOf = ({ headFrameId }: Face) => game.JsonTool.findRow('RoleHeadFrame', headFrameId);

export const framePicture = (player: Face): string => uiPicture(frameOf(player)?.imageId ?? 0);

export const headCell = (player: Face) => ({
  HeadBg: uiPicture(frameOf(player)?.bgId ?? 0),
  Head: headPicture(player),
  HeadFrame: framePicture(player),
});

/** The fields for a cell with a `playerHead`. */
export const playerCell = (player: FriendData) => ({
  Name: escapeText(player.name),
  Level: text(Show.playerLevel, player.level),
  ...headCell(player),
  HeadLevel: String(player.level),
  data: player,
});

export const playerSpoken = (player: FriendData): string =>
  [
    escapeText(player.name),
    spoken(Say.playerLevel, player.level),
    spoken(Say.playerPortrait, nameOf(headOf(player))),
  ].join(',');
