import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import protobuf from 'protobufjs';
import { filesIn, inFile, write } from './files.ts';

/** What the client sees of a type, and how the codec's table marks it. Whole numbers of both widths look alike on the wire. */
const scalars: Record<string, { readonly ts: string; readonly mark: string }> = {
  int32: { ts: 'number', mark: '' },
  int64: { ts: 'number', mark: '' },
  bool: { ts: 'boolean', mark: ':bool' },
  string: { ts: 'string', mark: ':string' },
};

/** Modules stand in the order of their names, capitals and small letters alike; the message ids follow it. */
const order = (file: string): string => basename(file, '.proto').toLowerCase();

function readTypes(): protobuf.Type[] {
  const root = new protobuf.Root();
  for (const file of filesIn('proto').sort((a, b) => (order(a) < order(b) ? -1 : 1))) {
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

const isMessage = (type: protobuf.ReflectionObject): boolean => /^[CS]2[CS]_/.test(type.name);

/** A record that stands inside another bears both names; only messages begin with their direction. */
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
 * What the codec knows of a type: its fields. `name` is a whole number, `name:bool` a flag, `name*:CostInfo` a list of
 * records. Field numbers count up from 1.
 */
function row(type: protobuf.Type): string {
  const fields = type.fieldsArray.map((field, i) => {
    if (field.id !== i + 1) throw new Error(`${type.name}.${field.name}: fields count up from 1 and none is taken out`);
    if (field.map || !(scalars[field.type] || field.resolvedType instanceof protobuf.Type))
      throw new Error(`${type.name}.${field.name}: the codec knows no ${field.type}`);
    const mark = scalars[field.type]?.mark ?? `:${nameOf(field.resolvedType as protobuf.Type)}`;
    return `${field.name}${field.repeated ? '*' : ''}${mark}`;
  });
  return [nameOf(type), ...fields].join(' ');
}

const prefixes = ['S2C_', 'C2S_', ''];

/** The types whose names begin like this, a line for each, without that beginning: so the client is smaller. */
function rows(types: protobuf.Type[], prefix: string): string {
  const own = types.filter((type) => (isMessage(type) ? type.name.slice(0, 4) : '') === prefix);
  const lines = own.map((type) => inFile(type.filename, () => row(type)).slice(prefix.length));
  return `  ...read('${prefix}', \`${lines.join('\n')}\`),\n`;
}

/** The records by message name, and the ids as types, so that an id tells its record. */
function messages(types: protobuf.Type[], prefix: string, records: string, define: string, first: number): string {
  const names = types.map(nameOf).filter((name) => name.startsWith(prefix));
  const lines = (of: (name: string, i: number) => unknown) =>
    names.map((name, i) => `  readonly ${name}: ${of(name, i)};\n`).join('');
  return `export interface ${records} {
${lines((name) => name)}}
export interface ${define} {
${lines((_, i) => first + i)}}
export const ${define} = ids('${prefix}', ${first}) as unknown as ${define};
/** The other way round. */
export const ${define.replace('Define', 'Name')} = names(${define}) as Readonly<Record<number, keyof ${records}>>;
`;
}

export function build(): void {
  const types = readTypes();
  write(
    'src/net/proto.gen.ts',
    `// Made from proto/ by the build.
${types.map((type) => `${comment(type)}export interface ${nameOf(type)} {\n${type.fieldsArray.map(member).join('')}}\n`).join('')}
const read = (prefix: string, lines: string): Record<string, string> =>
  Object.fromEntries(lines.split('\\n').map((line) => [prefix + line.split(' ', 1), line.replace(/^\\w+ ?/, '')]));

/** Every message and record: its fields in the order of their numbers. */
export const types: Readonly<Record<string, string>> = {
${prefixes.map((prefix) => rows(types, prefix)).join('')}};

/** Messages are numbered in the order in which they are declared. */
const ids = (prefix: string, first: number) =>
  Object.fromEntries(
    Object.keys(types)
      .filter((name) => name.startsWith(prefix))
      .map((name, i) => [name, first + i]),
  );
const names = (of: object) => Object.fromEntries(Object.entries(of).map(([name, id]) => [id, name]));

${messages(types, 'C2S_', 'Requests', 'C2SMsgDefine', 10001)}${messages(types, 'S2C_', 'Answers', 'S2CMsgDefine', 1)}`,
  );
}
