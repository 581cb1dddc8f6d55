import type { Answers } from '../../src/net/proto.gen.ts';
import { type Counts, currencyList, itemLists } from './counts.ts';
import type { Feature } from './feature.ts';
import { type Message, message } from './messages.ts';
import { isSame } from './records.ts';
import type { Role } from './role.ts';

/** The messages for all changes of a role: new totals and records. */
export function changesOf(features: readonly Feature[], before: Role, role: Role): Message[] {
  const messages = packageChange(before, role);
  for (const { updates = {} } of features)
    for (const [name, tell] of Object.entries(updates)) {
      const record = tell(role);
      if (!isSame(record, tell(before))) messages.push(message(name as keyof Answers, record));
    }
  return messages;
}

function packageChange(before: Role, role: Role): Message[] {
  const change = {
    currency_list: currencyList(changed(role.currencies, before.currencies)),
    ...itemLists(changed(role.items, before.items)),
    card_list: fresh(role.cards, before.cards),
    profession_info: fresh(role.careers, before.careers),
    image_id_list: fresh(role.looks.image_id_list, before.looks.image_id_list),
    head_image_list: fresh(role.looks.head_image_list, before.looks.head_image_list),
    head_frame_list: fresh(role.looks.head_frame_list, before.looks.head_frame_list),
    chat_bubble_list: fresh(role.looks.chat_bubble_list, before.looks.chat_bubble_list),
  };
  return Object.values(change).some((list) => list.length) ? [message('S2C_ChangePackageInfo', change)] : [];
}

const changed = (counts: Counts, before: Counts): Counts =>
  Object.fromEntries(Object.entries(counts).filter(([id, count]) => count !== (before[Number(id)] ?? 0)));

const fresh = <T>(list: readonly T[], before: readonly T[]): T[] =>
  list.filter((one) => !before.some((known) => isSame(one, known)));
