import { whole } from '../../server/turn/messages.ts';
import { game } from '../../src/core/game.ts';
import { clock } from '../../src/engine/index.ts';
import type { BuildingInfoMessage } from '../../src/net/proto.gen.ts';
import { Player } from '../../tests/harness/player.ts';
import type { Row } from '../bench.ts';
import { costOf } from '../cost.ts';

/** Kitchens, gardens and other production buildings. */
const kinds = [1008, 1009, 1010, 1011, 1012];

/** A town of sixty houses. */
const town = Array.from({ length: 60 }, (_, i) =>
  whole<BuildingInfoMessage>('BuildingInfoMessage', {
    building_seq_id: i + 1,
    building_id: kinds[i % kinds.length],
    location: { x: 12 + 4 * (i % 10), y: 18 + 4 * Math.floor(i / 10) },
    level: 1,
    fixed: true,
  }),
);

/** Milliseconds until the main screen is open again, with its first frame. */
async function comeBack(player: Player): Promise<number> {
  game.PanelManager.openPanel('Friend', undefined, game.PanelManager.curCtrl);
  await player.wait(300);
  const { curCtrl } = game.PanelManager;
  const start = performance.now();
  if (curCtrl) game.PanelManager.closePanelAndOpenParent(curCtrl);
  await player.wait(17);
  const time = performance.now() - start;
  if (player.panel !== 'MainUI') throw new Error(`The way back leads to ${player.panel}`);
  return time;
}

/** The return to the main screen, which is drawn anew whenever a screen closes. */
export async function returning(): Promise<Row[]> {
  const rows: Row[] = [];
  for (const [sense, come] of [
    ['sight', Player.sighted],
    ['ear', Player.blind],
  ] as const) {
    const player = await come({ level: 30 });
    player.servers.game.say('S2C_PushSceneInfo', { building_info: town });
    await player.wait(1000);
    const times: number[] = [];
    for (let i = 0; i < 30; i++) times.push(await comeBack(player));
    rows.push({ name: `back to the main screen with 60 buildings, by ${sense}, ms`, value: costOf(times), limit: 8 });
  }
  clock.use();
  return rows;
}
