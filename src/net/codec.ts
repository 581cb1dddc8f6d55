import { PbfReader, PbfWriter } from 'pbf';
import { type Answers, makers, type Requests, types as table } from './proto.gen.ts';

export type Messages = Requests & Answers;

// biome-ignore lint/suspicious/noExplicitAny: a record's fields are those of its message
type Rec = Record<string, any>;

interface Field {
  readonly name: string;
  readonly list: boolean;
  /** The wire type: 2 for length-delimited values, else 0. */
  readonly wire: 0 | 2;
  readonly kind: 'int' | 'bool' | 'string' | 'record';
  /** The type of a nested record. */
  readonly of?: Type;
}

interface Type {
  /** Field 1 first. */
  readonly fields: readonly Field[];
  /** The value of each field when nothing was sent; lists are made anew. */
  readonly blank: readonly unknown[];
  readonly lists: readonly number[];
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
    const fields = (table[name] as string).split(' ').filter(Boolean).map(field);
    const lists = fields.flatMap(({ list }, i) => (list ? [i] : []));
    const make = (values: readonly unknown[]) => Object.fromEntries(fields.map((one, i) => [one.name, values[i]]));
    type = { fields, blank: fields.map(({ kind }) => blank[kind]), lists, make: makers[name] ?? make };
    known.set(name, type);
  }
  return type;
}

/** Whole numbers of every width become plain numbers. */
function value(reader: PbfReader, { kind, of }: Field): unknown {
  if (kind === 'int') return reader.readVarint(true);
  if (of) return read(reader, of, reader.readVarint() + reader.pos);
  return kind === 'bool' ? reader.readBoolean() : reader.readString();
}

function read(reader: PbfReader, { fields, blank, lists, make }: Type, end: number): Rec {
  const values = blank.slice();
  for (const i of lists) values[i] = [];
  while (reader.pos < end) {
    const tag = reader.readVarint();
    const wire = tag & 7;
    const i = (tag >>> 3) - 1;
    const field = fields[i];
    if (field?.wire === wire) {
      if (field.list) (values[i] as unknown[]).push(value(reader, field));
      else values[i] = value(reader, field);
    } else if (field?.list && wire === 2) {
      const stop = reader.readVarint() + reader.pos;
      while (reader.pos < stop) (values[i] as unknown[]).push(value(reader, field));
    } else reader.skip(wire);
  }
  if (reader.pos !== end) throw new RangeError('a record ends elsewhere than it says');
  return make(values);
}

function write(type: Type, record: Rec, writer: PbfWriter): void {
  type.fields.forEach(({ name, list, kind, of }, i) => {
    const given = record[name];
    if (given === null || given === undefined) return;
    for (const value of list ? given : [given]) {
      if (of) writer.writeMessage(i + 1, (part, to) => write(of, part, to), value);
      else if (kind === 'string') writer.writeStringField(i + 1, value);
      else writer.writeVarintField(i + 1, Number(value));
    }
  });
}

/** A message as a plain record. Fields that were not sent are 0, false, empty or null. Throws for damaged bytes. */
export function decode<K extends keyof Messages>(name: K, bytes: Uint8Array): Messages[K] {
  const reader = new PbfReader(bytes);
  try {
    return read(reader, typeOf(name), reader.length) as Messages[K];
  } catch (cause) {
    throw new Error(`${name} can't be decoded`, { cause });
  }
}

/** Leaves out members that the message does not declare. */
export function encode(name: keyof Messages, record: object): Uint8Array {
  const writer = new PbfWriter();
  write(typeOf(name), record, writer);
  return writer.finish();
}
