import { answers } from '../../server/host/answers.ts';
import { complete, place } from '../../server/host/place.ts';
import { asRow, type Store } from '../../server/host/store.ts';
import { World } from '../../server/host/world.ts';
import type { Turn } from '../../server/turn/turn.ts';
import type { Row } from '../bench.ts';
import { costOf, timesOf } from '../cost.ts';

/** A game server with this many players: p0, p1 and so on. */
function serverOf(count: number): World {
  const world = new World();
  world.login('p');
  world.play('p', 1, place({ ...complete, level: 9 }));
  const role = world.role('p', 1);
  if (!role) throw new Error('nobody has begun');
  const players = Array.from({ length: count }, (_, i) => i);
  const account = (id: number) => ({ name: `p${id}`, id, lastServer: 1, roles: [id + 100_001] });
  const kept: Partial<Record<string, unknown[]>> = {
    account: players.map((id) => asRow('account', id, account(id))),
    role: players.map((id) => {
      const role_id = id + 100_001;
      return asRow('role', role_id, { ...role, info: { ...role.info, role_id, name: `Player${id}` } });
    }),
  };
  return new World({ read: (kind) => (kept[kind] ?? []) as ReturnType<Store['read']>, write() {} });
}

const enter = (turn: Turn): void => answers.C2S_EnterGameRequest?.(turn, { relink: false, language: 'en' } as never);

/** The cost of requests that look at all players: 5,000 players compared with 10. */
export async function crowd(): Promise<Row[]> {
  const [few, many] = [serverOf(10), serverOf(5000)];
  const cost = (world: World, act: (turn: Turn) => void): number =>
    Math.min(...timesOf(200, (i) => world.play(`p${i % 10}`, 1, act)));
  const row = (name: string, act: (turn: Turn) => void): Row => ({
    name: `${name} with 5,000 players, to 10`,
    value: cost(many, act) / cost(few, act),
    limit: 3.5,
  });
  return [
    row('entering', enter),
    row('a rank board', (turn) => answers.C2S_GetRankList?.(turn, { rank_id: 101 } as never)),
  ];
}

/** Players who come back together after a long absence: all that was due meanwhile happens first. */
export async function absent(): Promise<Row[]> {
  const worlds = Array.from({ length: 3 }, () => serverOf(50));
  const times = timesOf(worlds.length, (round) => {
    const world = worlds[round] as World;
    world.shift = 42 * 86_400_000;
    for (let i = 0; i < 50; i++) world.play(`p${i}`, 1, enter);
  });
  return [{ name: '50 players back after six weeks, ms', value: costOf(times), limit: 1200 }];
}
