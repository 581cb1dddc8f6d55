import type { S2C_RoleDecorationInfo } from '../../src/net/proto.gen.ts';
import { CONDITION } from '../../src/rules/conditions.ts';
import { PRIVILEGE } from '../../src/rules/privileges.ts';
import { HEAD, things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import { FOR_GOOD, PLAIN_BUBBLE, PLAIN_FRAME, type Role } from '../turn/role.ts';
import { row, rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { lends } from './privileges.ts';

interface Offer {
  readonly buyCostType: readonly number[];
  readonly buyCostId: readonly number[];
  readonly buyCostCount: readonly number[];
}

interface Timed {
  expired_time: number;
}

/** Sets the first avatar with its head. */
export function chooseAvatar({ info, looks }: Role, id: number): void {
  info.image_id = id;
  info.head_image_id = row('RoleDecoration', id).headImageId;
  looks.image_id_list = [id];
  looks.head_image_list = [{ head_image_id: info.head_image_id, expired_time: FOR_GOOD }];
}

function pay(turn: Turn, { buyCostType, buyCostId, buyCostCount }: Offer): void {
  if (!buyCostId.length) refuse('not open yet');
  turn.pay(things(buyCostType, buyCostId, buyCostCount));
}

/** Whether a player has a look now. `name` is the field of its id. */
const has = <T extends Timed>(list: readonly T[], name: keyof T, id: number, now: number): boolean =>
  list.some((one) => one[name] === id && (one.expired_time < 0 || one.expired_time > now));

/** Sells a look for ever. One that has ended can be bought again. */
function buy<T extends Timed>(turn: Turn, offer: Offer, list: T[], name: keyof T, bought: T): void {
  if (has(list, name, Number(bought[name]), turn.now)) refuse('already taken');
  pay(turn, offer);
  const old = list.findIndex((one) => one[name] === bought[name]);
  list.splice(old < 0 ? list.length : old, 1, bought);
}

/** The avatars, heads, frames and chat bubbles of a player. */
export const looks: Feature = {
  role: () => ({
    looks: whole<S2C_RoleDecorationInfo>('S2C_RoleDecorationInfo', {
      head_frame_list: [{ head_frame_id: PLAIN_FRAME, expired_time: FOR_GOOD }],
      chat_bubble_list: [{ chat_bubble_id: PLAIN_BUBBLE, expired_time: FOR_GOOD }],
    }),
  }),
  tells: { S2C_RoleDecorationInfo: ({ role }) => role.looks },

  answers: {
    C2S_RoleDecorationInfo: ({ role, send }) => send('S2C_RoleDecorationInfo', role.looks),

    /** A skin includes its head. */
    C2S_BuyRoleSkinImage(turn, { skin_image_id: id }) {
      const { image_id_list } = turn.role.looks;
      const skin = row('RoleDecoration', id);
      if (image_id_list.includes(id)) refuse('already taken');
      pay(turn, skin);
      image_id_list.push(id);
      turn.give([{ kind: HEAD, id: skin.headImageId, count: 1 }]);
      turn.send('S2C_BuyRoleSkinImage', { skin_image_id: id });
    },
    C2S_BuyRoleHeadImage(turn, { head_image_id }) {
      const head = { head_image_id, expired_time: FOR_GOOD };
      buy(turn, row('RoleHead', head_image_id), turn.role.looks.head_image_list, 'head_image_id', head);
      turn.send('S2C_BuyRoleHeadImage', { head_image_id });
    },
    C2S_BuyRoleHeadFrame(turn, { head_frame_id }) {
      const frame = { head_frame_id, expired_time: FOR_GOOD };
      buy(turn, row('RoleHeadFrame', head_frame_id), turn.role.looks.head_frame_list, 'head_frame_id', frame);
      turn.send('S2C_BuyRoleHeadFrame', { head_frame_id });
    },
    C2S_BuyRoleChatBubble(turn, { chat_bubble_id }) {
      const bubble = { chat_bubble_id, expired_time: FOR_GOOD };
      buy(turn, row('RoleChatBubble', chat_bubble_id), turn.role.looks.chat_bubble_list, 'chat_bubble_id', bubble);
      turn.send('S2C_BuyRoleChatBubble', { chat_bubble_id });
    },

    C2S_ChangeImage({ role: { info, looks }, send }, { image_id }) {
      if (!looks.image_id_list.includes(image_id)) refuse('not open yet');
      info.image_id = image_id;
      send('S2C_ChangeImage', { image_id });
    },
    C2S_ChangeHeadImage({ role: { info, looks }, now, send }, { head_image_id }) {
      if (!has(looks.head_image_list, 'head_image_id', head_image_id, now)) refuse('not open yet');
      info.head_image_id = head_image_id;
      send('S2C_ChangeHeadImage', { head_image_id });
    },
    C2S_ChangeHeadFrame({ role, now, send }, { head_frame_id: id }) {
      if (!has(role.looks.head_frame_list, 'head_frame_id', id, now) && !lends(role, 'frame', id, now))
        refuse('not open yet');
      role.info.headFrameId = id;
      send('S2C_ChangeHeadFrame', { head_frame_id: id });
    },
    C2S_ChangeChatBubble({ role, now, send }, { chat_bubble_id: id }) {
      if (!has(role.looks.chat_bubble_list, 'chat_bubble_id', id, now) && !lends(role, 'bubble', id, now))
        refuse('not open yet');
      role.info.chatBubbleId = id;
      send('S2C_ChangeChatBubble', { chat_bubble_id: id });
    },
  },

  hears: {
    /** New frames and chat bubbles are news. A lent one that has ended is replaced. */
    lend({ role: { info, looks, privileges }, now, send }, before) {
      for (const { function_type: type, function_value: id } of privileges) {
        if (before.some((one) => one.function_type === type && one.function_value === id)) continue;
        if (type === PRIVILEGE.frame) send('S2C_AddHeadFrame', { frame_image_id: id });
        if (type === PRIVILEGE.bubble) send('S2C_AddChatBubble', { chat_bubble_id: id });
      }
      const { headFrameId: frame, chatBubbleId: bubble } = info;
      if (!has(looks.head_frame_list, 'head_frame_id', frame, now) && !lends({ privileges }, 'frame', frame, now)) {
        info.headFrameId = PLAIN_FRAME;
        send('S2C_ChangeHeadFrame', { head_frame_id: PLAIN_FRAME });
      }
      if (
        !has(looks.chat_bubble_list, 'chat_bubble_id', bubble, now) &&
        !lends({ privileges }, 'bubble', bubble, now)
      ) {
        info.chatBubbleId = PLAIN_BUBBLE;
        send('S2C_ChangeChatBubble', { chat_bubble_id: PLAIN_BUBBLE });
      }
    },
  },

  /** Some heads come when their card reaches a level. */
  settles({ role, give }) {
    const levels = new Map(role.cards.map(({ card_id, level }) => [card_id, level]));
    for (const { id, functionType, functionParam1, functionParam2 } of rows('RoleHead')) {
      const isEarned =
        functionType[0] === CONDITION.ownLevel && (levels.get(functionParam1[0] ?? 0) ?? 0) >= (functionParam2[0] ?? 0);
      if (isEarned && !role.looks.head_image_list.some((head) => head.head_image_id === id))
        give([{ kind: HEAD, id, count: 1 }]);
    }
  },
};
