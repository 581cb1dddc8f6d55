import type { S2C_RoleDecorationInfo } from '../../src/net/proto.gen.ts';
import type { Feature } from '../feature.ts';
import { whole } from '../messages.ts';
import type { Role } from '../role.ts';
import { row } from '../tables.ts';

export const PLAIN_FRAME = 401;
export const PLAIN_BUBBLE = 501;

/** The end of what a player keeps for ever. */
export const FOR_GOOD = -1;

/** The first avatar comes with its head. */
export function chooseAvatar({ info, looks }: Role, id: number): void {
  info.image_id = id;
  info.head_image_id = row('RoleDecoration', id).headImageId;
  looks.image_id_list = [id];
  looks.head_image_list = [{ head_image_id: info.head_image_id, expired_time: FOR_GOOD }];
}

/** Avatars, heads, frames and chat bubbles that the player owns. */
export const looks: Feature = {
  role: () => ({
    looks: whole<S2C_RoleDecorationInfo>('S2C_RoleDecorationInfo', {
      head_frame_list: [{ head_frame_id: PLAIN_FRAME, expired_time: FOR_GOOD }],
      chat_bubble_list: [{ chat_bubble_id: PLAIN_BUBBLE, expired_time: FOR_GOOD }],
    }),
  }),
  tells: { S2C_RoleDecorationInfo: ({ role }) => role.looks },
};
