import { CHANNEL } from '../rules/chat.ts';

/** Fields with login tickets, payment orders and gift codes. */
const secret = new Set(['ticket', 'platform_id', 'param_info', 'cdk_code']);

/** A message for the log, without its secrets. */
export function shown(name: string, record: object): string {
  const isPrivate = name.includes('PrivateChat') || ('chat_type' in record && record.chat_type === CHANNEL.letters);
  return JSON.stringify(record, (key, value) => (secret.has(key) || (isPrivate && key === 'message') ? '***' : value));
}
