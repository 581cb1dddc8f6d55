import { readFileSync } from 'node:fs';
import { vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import { loader } from '../../src/engine/index.ts';
import type { Answers } from '../../src/net/proto.gen.ts';
import { Services, tableFile } from '../core/services.ts';
import { heard } from './heard.ts';
import '../../src/managers/services.ts';
import '../../src/map/services.ts';

type Tables = NonNullable<Parameters<typeof Services.start>[0]>;

const textTables = ['Text', 'TextTTS', 'TextItem', 'TextStage', 'TextBuilding'] as const;
const pictures = ['ResourceMusic', 'ResourceUI', 'ResourceItem', 'ResourceImage'];

/** The notices since the start: number, and what they are about. */
export let notices: unknown[][] = [];

/** Starts the managers with these rows in place of the real tables. Texts are the real ones, and these besides. */
export async function startManagers(tables: Tables): Promise<Services> {
  const texts = textTables.map((name) => {
    const real: object = JSON.parse(readFileSync(tableFile(name), 'utf8'));
    return [name, [...Object.values(real), ...(tables[name] ?? [])]];
  });
  const services = await Services.start({
    BuildingInit: [],
    CardSkillTree: [],
    ShortcutDeal: [],
    ...tables,
    ...Object.fromEntries(texts),
  });
  await loader.load(pictures.map(tableFile), 'json');
  Object.assign(game.LoginManager, { updateAccountInfo() {}, getCreateRoleInfo: () => ({ imageId: 0 }) });
  notices = vi.spyOn(game.RedPointManager, 'addRedPointInfo').mock.calls;
  return services;
}

/** The server says this, and the managers hear it in their order. */
export function tell(name: keyof Answers, record: object = {}): void {
  const [message, id] = heard(name, record);
  game.MessageManager.handleServerMessage(id, message);
}
