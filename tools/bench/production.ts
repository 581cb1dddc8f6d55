import { game } from '../../src/core/game.ts';
import type { BuildingInfoMessage, ProduceLineInfo } from '../../src/net/proto.gen.ts';
import type { ProductCtrl } from '../../src/panels/product/ProductCtrl.ts';
import { Player } from '../../tests/harness/player.ts';
import type { Row } from '../bench.ts';
import { costOf, timesOf } from '../cost.ts';

const KITCHEN = 1008;
const LINES = [100801, 100802, 100803, 100901];
const DISHES = [102007, 102009, 102004, 102008, 102021];

/** A line with five dishes, the first one in work. */
const busyLine = (produce_line_id: number, now: number): ProduceLineInfo => ({
  produce_line_id,
  queue_count: 4,
  stationed_card_list: [{ card_id: 1001, is_hire: false }],
  produce_queue: DISHES.map((products_id, i) => ({
    produce_seq_id: i + 1,
    products_id,
    produce_time: i ? 0 : now,
    produce_state: i ? 3 : 1,
    create_time: now,
    speed_up_time: 0,
  })),
  card_speed_up_percentage: 0,
  yield_percentage: 0,
});

/** The cost of a change on the screen of a busy kitchen with four lines, and in its list of products. */
export async function production(): Promise<Row[]> {
  const player = await Player.sighted();
  Object.assign(game.JsonTool.getExcelData('Building', KITCHEN) ?? {}, { produceLineList: LINES });
  for (const line of game.JsonTool.getExcelData('BuildingProduceLine'))
    Object.assign(line, { maxQueue: DISHES.length });
  player.servers.game.say('S2C_Role_SetGameIntro', { gameIntro: [7] });
  player.servers.game.act('pat', ({ role, now, send }) => {
    const kitchen = role.buildings.find(({ building_id }) => building_id === KITCHEN) as BuildingInfoMessage;
    kitchen.produce_line = LINES.map((line) => busyLine(line, now));
    send('S2C_PushBuildingInfo', { building_info: [kitchen] });
  });
  await player.wait(10);
  await player.openOver('Product', game.SceneManager.getBuildingDataById(KITCHEN)?.id ?? 0);
  const screen = game.PanelManager.curCtrl as ProductCtrl;
  screen.onClick({ name: 'OrderListBtn' }, { data: { line: LINES[0], place: 0 } });
  const cost = (act: () => void): number => costOf(timesOf(200, act));
  // A phone is some four times slower, and has 16 ms for a frame.
  return [
    { name: 'a second passes on the screen of a kitchen, ms', value: cost(() => screen.tick()), limit: 1 },
    { name: 'the screen of a kitchen is drawn anew, ms', value: cost(() => screen.draw()), limit: 4 },
  ];
}
