import { Reader, Writer } from 'protobufjs/minimal.js';
import { types as table } from './proto.gen.ts';

// biome-ignore lint/suspicious/noExplicitAny: a record's fields are those of its message
type Rec = Record<string, any>;
type Scalar = 'int32' | 'int64' | 'double' | 'bool' | 'string';

interface Field {
  readonly no: number;
  readonly name: string;
  readonly type: Scalar | 'record';
  readonly list: boolean;
  readonly of?: Type;
}

interface Type {
  fields: Field[];
  byNumber: Field[];
}

const wire: Record<Scalar, number> = { int32: 0, int64: 0, bool: 0, double: 1, string: 2 };
const blank = { int32: 0, int64: 0, double: 0, bool: false, string: '', record: null };

const types: Record<string, Type> = {};
for (const name in table) types[name] = { fields: [], byNumber: [] };
for (const [name, fields] of Object.entries(table as unknown as Record<string, [number, string, string, 1?][]>)) {
  const type = types[name] as Type;
  for (const [no, field, kind, list] of fields) {
    const of = types[kind];
    type.fields.push({ no, name: field, type: of ? 'record' : (kind as Scalar), list: !!list, of });
  }
  for (const field of type.fields) type.byNumber[field.no] = field;
}

/** The whole numbers of the protocol fit a plain number; most fit one byte. */
function int64(reader: Reader): number {
  const first = reader.buf[reader.pos] as number;
  if (first < 128) {
    reader.pos++;
    return first;
  }
  return Number(reader.int64().toString());
}

function value(reader: Reader, { type, of }: Field): unknown {
  if (of) return read(reader, of, reader.uint32() + reader.pos);
  return type === 'int64' ? int64(reader) : reader[type as Scalar]();
}

function read(reader: Reader, type: Type, end: number): Rec {
  const record: Rec = {};
  for (const field of type.fields) record[field.name] = field.list ? [] : blank[field.type];
  while (reader.pos < end) {
    const tag = reader.uint32();
    const field = type.byNumber[tag >>> 3];
    if (!field) reader.skipType(tag & 7);
    else if (!field.list) record[field.name] = value(reader, field);
    else if ((tag & 7) === 2 && !field.of && field.type !== 'string') {
      const stop = reader.uint32() + reader.pos;
      while (reader.pos < stop) record[field.name].push(value(reader, field));
    } else record[field.name].push(value(reader, field));
  }
  return record;
}

function write(writer: Writer, type: Type, record: Rec): Writer {
  for (const field of type.fields) {
    const given = record[field.name];
    if (given === null || given === undefined) continue;
    for (const one of field.list ? given : [given]) {
      if (field.of) write(writer.uint32((field.no << 3) | 2).fork(), field.of, one).ldelim();
      else writer.uint32((field.no << 3) | wire[field.type as Scalar])[field.type as Scalar](one as never);
    }
  }
  return writer;
}

/** A message as a plain record: every field is there, lists empty and numbers 0 when nothing was sent. */
export function decode(name: string, bytes: Uint8Array): Rec {
  const reader = Reader.create(bytes);
  return read(reader, types[name] as Type, reader.len);
}

/** Members that the message does not declare are left out. */
export function encode(name: string, record: Rec): Uint8Array {
  return write(Writer.create(), types[name] as Type, record).finish();
}
