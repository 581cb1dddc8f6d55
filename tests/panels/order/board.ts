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

/** The next answer of this name, once it is here. */
async function answer<K extends keyof Answers>(player: Player, name: K, ask: () => void): Promise<Answers[K]> {
  let told: Answers[K] | undefined;
  const hear = (event: { data: Answers[K] }) => {
    told = event.data;
  };
  stage.once(String(S2CMsgDefine[name]), hear);
  ask();
  await player.wait(0);
  if (!told) throw new Error(`${name} has not come`);
  return told;
}

/** Tests count their swipes from there. Players begin where most of them want to go. */
function toFirstEntry(): void {
  if (game.PanelManager.curCtrl) game.PanelManager.curCtrl.curIndex = 0;
}

/** Goes to the order board as the main screen does. These orders lie there, place by place. */
export async function toBoard(player: Player, ...orders: Partial<OrdersInfo>[]): Promise<void> {
  await player.change(({ role }) => {
    for (const [i, order] of orders.entries())
      Object.assign(role.orders[i] as OrdersInfo, { orders_main_body_id: i + 1, ...order });
  });
  const task = await answer(player, 'S2C_PushOrdersTask', () => game.SenderService.C2S_GetOrdersList({}));
  await player.goTo('GoodsOrder', task);
  toFirstEntry();
}

/** By which numbers the server knows what lies on the board, in the first ship and among the bounties. */
export function seqIds(player: Player): Record<'orders' | 'loads' | 'bounties', readonly number[]> {
  const role = player.servers.game.world.role('pat', 1);
  const of = (list: readonly { seq_id: number }[] = []) => list.map(({ seq_id }) => seq_id);
  return { orders: of(role?.orders), loads: of(role?.ships[0]?.orders_list), bounties: of(role?.bounties.tasks) };
}

/** Goes to the dock, where the ships lie like this; their loads by place. */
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
  // The pages on how to play come only once.
  game.SenderService.C2S_Role_SetGameIntro({ id: 1005 });
  const harbour = await answer(player, 'S2C_GetShippingOrdersList', () =>
    game.SenderService.C2S_GetShippingOrdersList({}),
  );
  await player.goTo('ShipOrder', harbour);
  toFirstEntry();
}

/** Goes to where the bounty tasks hang; place by place they are like this. */
export async function toBounties(player: Player, ...tasks: Partial<BountyTaskInfo>[]): Promise<void> {
  await answer(player, 'S2C_GetBountyTask', () => game.SenderService.C2S_GetBountyTask({}));
  await player.change(({ role }) => {
    for (const [i, task] of tasks.entries()) Object.assign(role.bounties.tasks[i] as BountyTaskInfo, task);
  });
  // The pages on how to play come only once.
  game.SenderService.C2S_Role_SetGameIntro({ id: 2035 });
  await answer(player, 'S2C_GetBountyTask', () => game.SenderService.C2S_GetBountyTask({}));
  await player.goTo('BountyOrder');
  toFirstEntry();
}
