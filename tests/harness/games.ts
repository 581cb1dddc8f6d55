import { whole } from '../../server/turn/messages.ts';
import type { Turn } from '../../server/turn/turn.ts';
import type { AttributeInfo } from '../../src/net/proto.gen.ts';

/** Gives the player's first craft these skills, which it otherwise has at higher levels. */
export const learn =
  (...skills: number[]) =>
  ({ role }: Turn): void => {
    const known = skills.map((sub_attribute_id) => whole<AttributeInfo>('AttributeInfo', { sub_attribute_id }));
    role.careers[0]?.sub_attributes.push(...known);
  };

/** Cards of the matching game, each twice: 1, 2, 1, 2 … */
export const newBoard = (...cards: number[]) =>
  [...cards, ...cards].map((card, index) => ({
    backId: 10800,
    frontId: 10800 + card,
    name: `card ${card}`,
    type: 0,
    index,
  }));
