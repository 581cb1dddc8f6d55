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

const real = ['Text', 'TextTTS', 'TextItem', 'TextStage', 'TextBuilding'] as const;
const pictures = ['ResourceMusic', 'ResourceUI', 'ResourceItem', 'ResourceImage'] as const;
/** Tables that tests share, because reading them takes longer than most tests. */
const read = new Map<string, object>();

function readOnce(url: string): object {
  const rows = read.get(url) ?? JSON.parse(readFileSync(url, 'utf8'));
  read.set(url, rows);
  return rows;
}

/** The red dots added since the start: their notice, and what it is about. */
export let notices: unknown[][] = [];

/** Starts the managers with these rows in place of the real tables. Texts are the real ones, and these besides. */
export async function startManagers(tables: Tables): Promise<Services> {
  const added = real.flatMap((name) => {
    const { [name]: own } = tables;
    return own ? [[name, [...Object.values(readOnce(tableFile(name))), ...own]]] : [];
  });
  const services = await Services.start({
    BuildingInit: [],
    CardSkillTree: [],
    ShortcutDeal: [],
    ...tables,
    ...Object.fromEntries(added),
  });
  const shared = [...real, ...pictures].map(tableFile);
  const get = loader.get.bind(loader);
  vi.spyOn(loader, 'get').mockImplementation((url) => get(url) ?? (shared.includes(url) ? readOnce(url) : undefined));
  Object.assign(game.LoginManager, { updateAccountInfo() {}, getCreateRoleInfo: () => ({ imageId: 0 }) });
  notices = vi.spyOn(game.RedPointManager, 'addRedPointInfo').mock.calls;
  return services;
}

/** Passes a message of the server to the managers, in their usual order. */
export function tell(name: keyof Answers, record: object = {}): void {
  const [message, id] = heard(name, record);
  game.MessageManager.handleServerMessage(id, message);
}
