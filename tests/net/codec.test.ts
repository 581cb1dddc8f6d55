import protobuf from 'protobufjs';
import { describe, expect, test } from 'vitest';
import { decode, encode, type Messages } from '../../src/net/codec.ts';
import { C2SMsgDefine, C2SMsgName, S2CMsgDefine, S2CMsgName } from '../../src/net/proto.gen.ts';
import { filesIn } from '../../tools/build/files.ts';
import { readIds } from '../../tools/build/proto.ts';

const names = Object.keys({ ...C2SMsgDefine, ...S2CMsgDefine }) as (keyof Messages)[];

/** The codec library's own reading of the protocol. */
const root = new protobuf.Root();
root.resolvePath = (_, target) =>
  target.startsWith('google/')
    ? `node_modules/protobufjs/${target}`
    : target.includes('/')
      ? target
      : `proto/${target}`;
root.loadSync(
  filesIn('proto').filter((file) => file.endsWith('.proto')),
  { keepCase: true },
);
const typeOf = (name: string) => root.lookupType(`Message.${name}`);
const plain = { longs: Number, defaults: true };

const samples: Record<string, unknown> = { int32: -7, int64: 5_000_000_000, bool: true, string: '小吃 café 🍜' };

/** A record with every field set, and two entries in every list. */
function full(type: protobuf.Type): object {
  const value = (field: protobuf.Field) => samples[field.type] ?? full(field.resolvedType as protobuf.Type);
  return Object.fromEntries(
    type.fieldsArray.map((field) => [field.name, field.repeated ? [value(field), value(field)] : value(field)]),
  );
}

describe('the protocol', () => {
  test('keeps the numbers of its messages', () => {
    expect([C2SMsgName[10001], C2SMsgName[10096], C2SMsgName[10192], C2SMsgName[10000]]).toEqual([
      'C2S_HeartbeatRequest',
      'C2S_RefreshOrders',
      'C2S_WarehouseAddNum',
      undefined,
    ]);
    expect([S2CMsgName[1], S2CMsgName[155], S2CMsgName[223], S2CMsgName[0]]).toEqual([
      'S2C_ErrorResponse',
      'S2C_EnterGameResponse',
      'S2C_WarehouseAddNum',
      undefined,
    ]);
  });

  test.each([
    ['S2C_A', ['C2S_A', 'S2C_A'], 'C2S_A has no number yet: add it at the end of proto/ids'],
    ['C2S_A\nC2S_B', ['C2S_B'], 'C2S_A is in proto/ids, but there is no such message'],
    ['C2S_A\nC2S_B\nC2S_A', ['C2S_A', 'C2S_B'], 'C2S_A is in proto/ids twice'],
  ])('numbers %j for %j: %s', (file, messages, fault) => {
    expect(() => readIds(file, messages)).toThrow(fault);
  });

  test('has numbers for 255 replies, and for any amount of requests', () => {
    const many = (prefix: string, count: number) => Array.from({ length: count }, (_, i) => `${prefix}${i + 1}`);
    const numbered = (...names: string[]) => readIds(names.join('\n'), names);
    expect(numbered(...many('C2S_', 300), ...many('S2C_', 255))).toHaveLength(555);
    expect(() => numbered(...many('S2C_', 256))).toThrow('S2C_256 is one message too many');
  });

  test.each([
    ['every field', full],
    ['no field', () => ({})],
  ])('encodes and decodes each message with %s set', (_, make) => {
    for (const name of names) {
      const type = typeOf(name);
      const record = make(type);
      const expected = type.toObject(type.fromObject(record), plain);
      expect(decode(name, encode(name, record)), name).toEqual(expected);
      expect(decode(name, type.encode(type.fromObject(record)).finish()), name).toEqual(expected);
      expect(type.toObject(type.decode(encode(name, record)), plain), name).toEqual(expected);
    }
  });

  test('fills in missing fields, and ignores unknown ones', () => {
    expect(decode('S2C_GetRankFirstInfo', new Uint8Array())).toEqual({ rank_first_list: [], worship_info: [] });
    expect(decode('S2C_ReadMail', new Uint8Array())).toEqual({ mail_info: null });
    const later = encode('S2C_RoleInfoResponse', { level: 3, gameIntro: [4], name: 'Ann' });
    expect(decode('S2C_UpdateRoleExp', later)).toEqual({ level: 0, experience: 0 });
    expect(encode('C2S_GetMailList', { mail_id: 4 })).toHaveLength(0);
  });
});

test('a message that is cut short decodes, or fails with the one known error', () => {
  const failures = new Set<string>();
  for (const name of names) {
    const bytes = encode(name, full(typeOf(name)));
    for (let length = 0; length < bytes.length; length++)
      try {
        decode(name, bytes.subarray(0, length));
      } catch (error) {
        failures.add((error as Error).message.replace(name, 'It'));
      }
  }
  expect([...failures]).toEqual(["It can't be decoded"]);
});
