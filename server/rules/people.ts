import type { friendInfo, S2C_Role_Detail } from '../../src/net/proto.gen.ts';
import { isHouse } from '../../src/rules/buildingKinds.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { scoresOf } from './scores.ts';
import { findTownsperson } from './townspeople.ts';

/** A player in the form for lists. */
export const asPerson = ({ info, login, seen }: Role): friendInfo => ({
  roleId: info.role_id,
  name: info.name,
  level: info.level,
  loginTime: Math.max(login, seen),
  imageId: info.image_id,
  headImageId: info.head_image_id,
  headFrameId: info.headFrameId,
  chatBubbleId: info.chatBubbleId,
});

export const isFriend = ({ friends }: Role, id: number): boolean => friends.list.includes(id);

/** A player or townsperson of this game server. */
export function findPerson(turn: Turn, id: number): friendInfo | undefined {
  const player = turn.player(id);
  return player ? asPerson(player) : findTownsperson(turn, id);
}

/** The data of a player's card. */
export function cardOf(turn: Turn, id: number): Omit<S2C_Role_Detail, 'role_type'> {
  const player = turn.player(id);
  if (player) {
    const { info, buildings, careers } = player;
    return {
      roleId: id,
      name: info.name,
      level: info.level,
      totalScore: scoresOf(player).total,
      contribute: info.contribute,
      imageId: info.image_id,
      breakthrough_level: info.breakthrough_level,
      building_list: buildings.filter(({ building_id, fixed }) => fixed && isHouse(find('Building', building_id))),
      profession_info: careers,
    };
  }
  const person = findTownsperson(turn, id) ?? refuse('not there', `nobody has the number ${id}`);
  return { ...person, totalScore: person.scores.total };
}
