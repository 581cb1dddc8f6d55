import { readFileSync } from 'node:fs';
import protobuf from 'protobufjs';
import { filesIn, inFile, write } from './files.ts';

/** The client's type for a type of the protocol, and its mark in the codec's table. */
const scalars: Record<string, { readonly ts: string; readonly mark: string }> = {
  int32: { ts: 'number', mark: '' },
  int64: { ts: 'number', mark: '' },
  bool: { ts: 'boolean', mark: ':bool' },
  string: { ts: 'string', mark: ':string' },
};

const IDS = 'proto/ids';

/** The first number of requests and of answers. The client reads only one byte of an answer's number. */
const numbers = { C2S_: { first: 10001, most: Number.POSITIVE_INFINITY }, S2C_: { first: 1, most: 255 } };

function readTypes(): protobuf.Type[] {
  const root = new protobuf.Root();
  for (const file of filesIn('proto').filter((file) => file.endsWith('.proto'))) {
    Object.assign(protobuf.parse, { filename: file });
    inFile(file, () =>
      protobuf.parse(readFileSync(file, 'utf8'), root, { keepCase: true, alternateCommentMode: true }),
    );
  }
  const types = (space: protobuf.NamespaceBase): protobuf.Type[] =>
    space.nestedArray.flatMap((o) => [
      ...(o instanceof protobuf.Type ? [o] : []),
      ...(o instanceof protobuf.Namespace ? types(o) : []),
    ]);
  const found = types(root);
  for (const type of found) inFile(type.filename, () => type.resolveAll());
  return found;
}

/** Reads the file of numbers: the messages in the order of their numbers. */
export function readIds(file: string, messages: readonly string[]): string[] {
  const ids = file.split('\n').filter((line) => line && !line.startsWith('#'));
  for (const name of messages)
    if (!ids.includes(name)) throw new Error(`${name} has no number yet: add it at the end of ${IDS}`);
  for (const [i, name] of ids.entries()) {
    if (!messages.includes(name))
      throw new Error(
        `${name} is in ${IDS}, but there is no such message. Messages can't be removed or renamed, because players may still have an older client`,
      );
    if (ids.indexOf(name) < i) throw new Error(`${name} is in ${IDS} twice`);
  }
  for (const [prefix, { most }] of Object.entries(numbers)) {
    const surplus = ids.filter((name) => name.startsWith(prefix))[most];
    if (surplus)
      throw new Error(`${surplus} is one message too many: clients read one byte, so ${most} is the highest number`);
  }
  return ids;
}

const isMessage = (type: protobuf.ReflectionObject): boolean => /^[CS]2[CS]_/.test(type.name);

/** Nested records have both names. Only messages begin with their direction. */
const nameOf = (type: protobuf.ReflectionObject): string =>
  isMessage(type)
    ? type.name
    : type.fullName
        .replace('.Message.', '')
        .replace(/^[CS]2[CS]_/, '')
        .replace('.', '_');

const comment = (of: protobuf.ReflectionObject, indent = ''): string =>
  of.comment ? `${indent}/** ${of.comment.replaceAll('\n', ' ')} */\n` : '';

function member(field: protobuf.Field): string {
  const scalar = scalars[field.type]?.ts;
  const one = scalar ?? nameOf(field.resolvedType as protobuf.Type);
  const type = field.repeated ? `${one}[]` : scalar ? one : `${one} | null`;
  return `${comment(field, '  ')}  ${field.name}: ${type};\n`;
}

/**
 * A line of the codec's table: the fields of a type. `name` is a whole number, `name:bool` a flag, `name*:CostInfo` a
 * list of records. Field numbers count up from 1.
 */
function row(type: protobuf.Type): string {
  const fields = type.fieldsArray.map((field, i) => {
    if (field.id !== i + 1)
      throw new Error(`${type.name}.${field.name}: number the fields 1, 2, 3 and so on, without a gap`);
    if (field.map || !(scalars[field.type] || field.resolvedType instanceof protobuf.Type))
      throw new Error(`${type.name}.${field.name}: the codec doesn't support the type ${field.type}`);
    const mark = scalars[field.type]?.mark ?? `:${nameOf(field.resolvedType as protobuf.Type)}`;
    return `${field.name}${field.repeated ? '*' : ''}${mark}`;
  });
  return [nameOf(type), ...fields].join(' ');
}

/** Code that makes a record from the values of its fields. */
function maker(type: protobuf.Type): string {
  const fields = type.fieldsArray.map(({ name }, i) => `${name}: v[${i}]`);
  return `  ${nameOf(type)}: (${fields.length ? 'v' : ''}) => ({ ${fields.join(', ')} }),
`;
}

const prefixes = ['S2C_', 'C2S_', ''];

/** A line for each type whose name begins with the prefix, which is left out to make the client smaller. */
function rows(types: protobuf.Type[], prefix: string): string {
  const own = types.filter((type) => (isMessage(type) ? type.name.slice(0, 4) : '') === prefix);
  const lines = own.map((type) => inFile(type.filename, () => row(type)).slice(prefix.length));
  return `  ...read('${prefix}', \`${lines.join('\n')}\`),\n`;
}

/** The records by message name, and the ids as types, so that an id implies its record. */
function messages(ids: string[], prefix: keyof typeof numbers, records: string, define: string): string {
  const { first } = numbers[prefix];
  const names = ids.filter((name) => name.startsWith(prefix));
  const lines = (of: (name: string, i: number) => unknown) =>
    names.map((name, i) => `  readonly ${name}: ${of(name, i)};\n`).join('');
  return `export interface ${records} {
${lines((name) => name)}}
export interface ${define} {
${lines((_, i) => first + i)}}
export const ${define} = ids('${prefix}', ${first}) as unknown as ${define};
/** The names by id. */
export const ${define.replace('Define', 'Name')} = names(${define}) as Readonly<Record<number, keyof ${records}>>;
`;
}

/** The requests that pay, without their prefix, each with the field that falls while the player waits. */
function paying(types: protobuf.Type[]): string {
  const own = types.filter((type) => type.getOption('(pays)'));
  const falling = (type: protobuf.Type) => type.fieldsArray.find((field) => field.getOption('(falls)'))?.name;
  return own.map((type) => [type.name.slice('C2S_'.length), falling(type) ?? []].flat().join(':')).join(' ');
}

/** The requests that only ask, without their prefix. */
const asking = (types: protobuf.Type[]): string =>
  types
    .filter((type) => type.getOption('(asks)'))
    .map(({ name }) => name.slice('C2S_'.length))
    .join(' ');

export function build(): void {
  const found = readTypes();
  const named = found.filter(isMessage).map(({ name }) => name);
  const ids = inFile(IDS, () => readIds(readFileSync(IDS, 'utf8'), named));
  const place = (type: protobuf.Type) => (isMessage(type) ? ids.indexOf(type.name) : -1);
  const types = found.sort((a, b) => place(a) - place(b));
  write(
    'src/net/proto.gen.ts',
    `// Made from proto/ by the build.
${types.map((type) => `${comment(type)}export interface ${nameOf(type)} {\n${type.fieldsArray.map(member).join('')}}\n`).join('')}
const read = (prefix: string, lines: string): Record<string, string> =>
  Object.fromEntries(lines.split('\\n').map((line) => [prefix + line.split(' ', 1), line.replace(/^\\w+ ?/, '')]));

/** The fields of every message and record, in the order of their numbers. */
export const types: Readonly<Record<string, string>> = {
${prefixes.map((prefix) => rows(types, prefix)).join('')}};

/** Functions that make the records. Written out like this, they take half the time. */
export const makers: Readonly<Record<string, (values: readonly unknown[]) => object>> = {
${types
  .filter((type) => !isMessage(type))
  .map(maker)
  .join('')}};

/** Messages stand in the order of their numbers. */
const ids = (prefix: string, first: number) =>
  Object.fromEntries(
    Object.keys(types)
      .filter((name) => name.startsWith(prefix))
      .map((name, i) => [name, first + i]),
  );
const names = (of: object) => Object.fromEntries(Object.entries(of).map(([name, id]) => [id, name]));

${messages(ids, 'C2S_', 'Requests', 'C2SMsgDefine')}${messages(ids, 'S2C_', 'Answers', 'S2CMsgDefine')}
/** Requests that take something from the player, each with the field that falls by itself until the answer. */
export const paying: ReadonlyMap<string, string> = new Map(
  '${paying(types)}'
    .split(' ')
    .map((request) => request.split(':'))
    .map(([name, falling = '']) => ['C2S_' + name, falling]),
);
/** Requests that only ask, or tell what the player has looked at. */
export const asking: ReadonlySet<string> = new Set('${asking(types)}'.split(' ').map((name) => 'C2S_' + name));
`,
  );
}
