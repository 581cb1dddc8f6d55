import { readFileSync } from 'node:fs';
import protobuf from 'protobufjs';
import { filesIn, write } from './files.ts';

const plain: Record<string, string> = {
  int32: 'number',
  int64: 'number',
  double: 'number',
  bool: 'boolean',
  string: 'string',
};

/** One file a module. Ids count up in the order of the files and, within one, of the messages. */
export function build(): void {
  const records: string[] = [];
  const types: Record<string, unknown[]> = {};
  const ids = { C2S: {} as Record<string, number>, S2C: {} as Record<string, number> };
  let request = 10001;
  let answer = 1;
  for (const file of filesIn('proto')) {
    const { root } = protobuf.parse(readFileSync(file, 'utf8'), { keepCase: true });
    for (const type of root.nestedArray) {
      if (!(type instanceof protobuf.Type)) continue;
      if (type.name.startsWith('C2S_')) ids.C2S[type.name] = request++;
      if (type.name.startsWith('S2C_')) ids.S2C[type.name] = answer++;
      types[type.name] = type.fieldsArray.map((f) => [f.id, f.name, f.type, ...(f.repeated ? [1] : [])]);
      const fields = type.fieldsArray.map((f) => {
        const one = plain[f.type] ?? `${f.type} | null`;
        return `  ${f.name}: ${f.repeated ? `${plain[f.type] ?? f.type}[]` : one};`;
      });
      records.push(`export interface ${type.name} {\n${fields.join('\n')}\n}`);
    }
  }
  const group = (name: string, of: object) =>
    `export interface ${name} {\n${Object.keys(of)
      .map((m) => `  ${m}: ${m};`)
      .join('\n')}\n}`;
  const table = (name: string, value: unknown) => `export const ${name} = ${JSON.stringify(value)} as const;`;
  write(
    'src/net/proto.gen.ts',
    `${[...records, group('Requests', ids.C2S), group('Answers', ids.S2C), table('types', types), table('C2SMsgDefine', ids.C2S), table('S2CMsgDefine', ids.S2C)].join('\n')}\n`,
  );
}
