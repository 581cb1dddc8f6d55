import protobuf from 'protobufjs';
import { describe, expect, test } from 'vitest';
import { decode, encode, type Messages } from '../../src/net/codec.ts';
import { C2SMsgDefine, C2SMsgName, S2CMsgDefine, S2CMsgName } from '../../src/net/proto.gen.ts';
import { filesIn } from '../../tools/build/files.ts';
import { answers, requests } from './names.ts';

const names = Object.keys({ ...C2SMsgDefine, ...S2CMsgDefine }) as (keyof Messages)[];

/** The codec library's own reading of the protocol. */
const root = new protobuf.Root();
root.resolvePath = (_, target) => (target.startsWith('proto/') ? target : `proto/${target}`);
root.loadSync(filesIn('proto'), { keepCase: true });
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
  test('keeps its ids', () => {
    const numbered = (text: string, prefix: string, first: number) =>
      Object.fromEntries(
        text
          .trim()
          .split(/\s+/)
          .map((name, i) => [`${prefix}${name}`, first + i]),
      );
    expect(C2SMsgDefine).toEqual(numbered(requests, 'C2S_', 10001));
    expect(S2CMsgDefine).toEqual(numbered(answers, 'S2C_', 1));
    expect([C2SMsgName[10001], S2CMsgName[223], S2CMsgName[0], S2CMsgName[224]]).toEqual([
      'C2S_HeartbeatRequest',
      'S2C_WarehouseAddNum',
      undefined,
      undefined,
    ]);
  });

  test.each([
    ['every field', full],
    ['no field', () => ({})],
  ])('carries each message with %s set, there and back', (_, make) => {
    for (const name of names) {
      const type = typeOf(name);
      const record = make(type);
      const expected = type.toObject(type.fromObject(record), plain);
      expect(decode(name, encode(name, record)), name).toEqual(expected);
      expect(decode(name, type.encode(type.fromObject(record)).finish()), name).toEqual(expected);
      expect(type.toObject(type.decode(encode(name, record)), plain), name).toEqual(expected);
    }
  });

  test('knows what nobody sent from what is unknown', () => {
    expect(decode('S2C_GetRankFirstInfo', new Uint8Array())).toEqual({ rank_first_list: [], worship_info: [] });
    expect(decode('S2C_ReadMail', new Uint8Array())).toEqual({ mail_info: null });
    const later = encode('S2C_RoleInfoResponse', { level: 3, gameIntro: [4], name: 'Ann' });
    expect(decode('S2C_UpdateRoleExp', later)).toEqual({ level: 0, experience: 0 });
    expect(encode('C2S_GetMailList', { mail_id: 4 })).toHaveLength(0);
  });
});

test('a message cut short decodes or fails as one that does not, and nothing else happens', () => {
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
  expect([...failures]).toEqual(['It does not decode']);
});
