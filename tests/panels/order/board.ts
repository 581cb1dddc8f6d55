import { game } from '../../../src/core/game.ts';
import { stage } from '../../../src/engine/index.ts';
import {
  type Answers,
  type BountyTaskInfo,
  type CargoShipInfo,
  type OrdersInfo,
  S2CMsgDefine,
} from '../../../src/net/proto.gen.ts';
import type { Player } from '../../harness/player.ts';

/** Makes a request with `ask`, and returns the server's reply of this name. */
async function answer<K extends keyof Answers>(player: Player, name: K, ask: () => void): Promise<Answers[K]> {
  let reply: Answers[K] | undefined;
  const hear = (event: { data: Answers[K] }) => {
    reply = event.data;
  };
  stage.once(String(S2CMsgDefine[name]), hear);
  ask();
  await player.wait(0);
  if (!reply) throw new Error(`${name} did not arrive`);
  return reply;
}

/** The game starts the focus where most players want to go; tests count their swipes from the first entry. */
function toFirstEntry(): void {
  if (game.PanelManager.curCtrl) game.PanelManager.curCtrl.curIndex = 0;
}

/** Opens the order board the way the main screen does, with these orders in its first places. */
export async function toBoard(player: Player, ...orders: Partial<OrdersInfo>[]): Promise<void> {
  await player.change(({ role }) => {
    for (const [i, order] of orders.entries())
      Object.assign(role.orders[i] as OrdersInfo, { orders_main_body_id: i + 1, ...order });
  });
  const task = await answer(player, 'S2C_PushOrdersTask', () => game.SenderService.C2S_GetOrdersList({}));
  await player.goTo('GoodsOrder', task);
  toFirstEntry();
}

/** The server's numbers for the orders on the board, the loads of the first ship, and the bounties. */
export function seqIds(player: Player): Record<'orders' | 'loads' | 'bounties', readonly number[]> {
  const role = player.servers.game.world.role('pat', 1);
  const of = (list: readonly { seq_id: number }[] = []) => list.map(({ seq_id }) => seq_id);
  return { orders: of(role?.orders), loads: of(role?.ships[0]?.orders_list), bounties: of(role?.bounties.tasks) };
}

/** Opens the dock, with these ships and their loads in its first places. */
export async function toDock(
  player: Player,
  ...ships: (Omit<Partial<CargoShipInfo>, 'orders_list'> & { loads?: Partial<OrdersInfo>[] })[]
): Promise<void> {
  await player.change(({ role }) => {
    for (const [i, { loads = [], ...ship }] of ships.entries()) {
      const there = Object.assign(role.ships[i] as CargoShipInfo, ship);
      for (const [place, load] of loads.entries()) Object.assign(there.orders_list[place] as OrdersInfo, load);
    }
  });
  // Marks the help as read, so that it doesn't open.
  game.SenderService.C2S_Role_SetGameIntro({ id: 1005 });
  const harbour = await answer(player, 'S2C_GetShippingOrdersList', () =>
    game.SenderService.C2S_GetShippingOrdersList({}),
  );
  await player.goTo('ShipOrder', harbour);
  toFirstEntry();
}

/** Opens the bounties, with these tasks in the first places. */
export async function toBounties(player: Player, ...tasks: Partial<BountyTaskInfo>[]): Promise<void> {
  await answer(player, 'S2C_GetBountyTask', () => game.SenderService.C2S_GetBountyTask({}));
  await player.change(({ role }) => {
    for (const [i, task] of tasks.entries()) Object.assign(role.bounties.tasks[i] as BountyTaskInfo, task);
  });
  // Marks the help as read, so that it doesn't open.
  game.SenderService.C2S_Role_SetGameIntro({ id: 2035 });
  await answer(player, 'S2C_GetBountyTask', () => game.SenderService.C2S_GetBountyTask({}));
  await player.goTo('BountyOrder');
  toFirstEntry();
}
