import { Reader, Writer } from 'protobufjs/minimal.js';
import { type Answers, type Requests, types as table } from './proto.gen.ts';

export type Messages = Requests & Answers;

// biome-ignore lint/suspicious/noExplicitAny: a record's fields are those of its message
type Rec = Record<string, any>;

interface Field {
  readonly name: string;
  readonly list: boolean;
  /** How the value looks on the wire: 2 for what says its own length, else 0. */
  readonly wire: 0 | 2;
  readonly kind: 'int' | 'bool' | 'string' | 'record';
  /** What a record holds. */
  readonly of?: Type;
}

interface Type {
  /** Field 1 first. */
  readonly fields: readonly Field[];
  /** What each field holds when nothing was sent; lists are made anew. */
  readonly blank: readonly unknown[];
  readonly lists: readonly number[];
  /** A record of these values. Written out for each type, this is twice as fast as field by field. */
  readonly make: (values: readonly unknown[]) => Rec;
}

const blank = { int: 0, bool: false, string: '', record: null };

function field(text: string): Field {
  const [name = '', type = 'int'] = text.split(':');
  const kind = type in blank ? (type as Field['kind']) : 'record';
  return {
    name: name.replace('*', ''),
    list: name.endsWith('*'),
    wire: kind === 'string' || kind === 'record' ? 2 : 0,
    kind,
    of: kind === 'record' ? typeOf(type) : undefined,
  };
}

const known = new Map<string, Type>();

function typeOf(name: string): Type {
  let type = known.get(name);
  if (!type) {
    const [text, make] = table[name] as (typeof table)[string];
    const fields = text.split(' ').filter(Boolean).map(field);
    const lists = fields.flatMap(({ list }, i) => (list ? [i] : []));
    type = { fields, blank: fields.map(({ kind }) => blank[kind]), lists, make };
    known.set(name, type);
  }
  return type;
}

/** Whole numbers of every width are plain numbers. */
function int(reader: Reader): number {
  let value = 0;
  for (let pos = reader.pos, unit = 1; unit < 2 ** 49; unit *= 128) {
    const byte = reader.buf[pos++] as number;
    value += (byte & 127) * unit;
    if (byte < 128) {
      reader.pos = pos;
      return value;
    }
  }
  // Negative, beyond any count, or past the end of the bytes.
  return Number(reader.int64());
}

function value(reader: Reader, { kind, of }: Field): unknown {
  if (kind === 'int') return int(reader);
  if (of) return read(reader, of, reader.uint32() + reader.pos);
  return reader[kind as 'bool' | 'string']();
}

function read(reader: Reader, { fields, blank, lists, make }: Type, end: number): Rec {
  const values = blank.slice();
  for (const i of lists) values[i] = [];
  while (reader.pos < end) {
    const tag = reader.uint32();
    const wire = tag & 7;
    const i = (tag >>> 3) - 1;
    const field = fields[i];
    if (field?.wire === wire) {
      if (field.list) (values[i] as unknown[]).push(value(reader, field));
      else values[i] = value(reader, field);
    } else if (field?.list && wire === 2) {
      const stop = reader.uint32() + reader.pos;
      while (reader.pos < stop) (values[i] as unknown[]).push(value(reader, field));
    } else reader.skipType(wire);
  }
  if (reader.pos !== end) throw new RangeError('a record ends elsewhere than it says');
  return make(values);
}

function write(writer: Writer, type: Type, record: Rec): Writer {
  type.fields.forEach(({ name, list, wire, kind, of }, i) => {
    const given = record[name];
    if (given === null || given === undefined) return;
    for (const value of list ? given : [given]) {
      writer.uint32(((i + 1) << 3) | wire);
      if (kind === 'int') writer.int64(value);
      else if (of) write(writer.fork(), of, value).ldelim();
      else writer[kind as 'bool'](value);
    }
  });
  return writer;
}

/**
 * A message as a plain record. Every field is there: what was not sent is 0, false, empty or, for a record, null.
 * Throws when the bytes are no such message.
 */
export function decode<K extends keyof Messages>(name: K, bytes: Uint8Array): Messages[K] {
  const reader = Reader.create(bytes);
  try {
    return read(reader, typeOf(name), reader.len) as Messages[K];
  } catch (cause) {
    throw new Error(`${name} does not decode`, { cause });
  }
}

/** Leaves out members that the message does not declare. */
export function encode(name: keyof Messages, record: object): Uint8Array {
  return write(Writer.create(), typeOf(name), record).finish();
}
