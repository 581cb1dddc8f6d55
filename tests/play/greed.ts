import { features } from '../../server/features/index.ts';
import type { World } from '../../server/host/world.ts';
import { Refusal } from '../../server/turn/refusal.ts';
import type { Role } from '../../server/turn/role.ts';
import { Moment, type Turn } from '../../server/turn/turn.ts';

/** All that a player can have too much of. */
const purse = ({ info, currencies, items, careers, cards }: Role): Readonly<Record<string, number>> => ({
  experience: info.experience,
  staff: cards.length,
  ...Object.fromEntries(Object.entries(currencies).map(([id, count]) => [`currency ${id}`, count])),
  ...Object.fromEntries(Object.entries(items).map(([id, count]) => [`item ${id}`, count])),
  ...Object.fromEntries(
    careers.flatMap(({ sub_attributes }) =>
      sub_attributes.map((skill) => [`skill ${skill.sub_attribute_id}`, skill.sub_attribute_value]),
    ),
  ),
});

/** The gains from one moment to the next, if nothing was paid for them. */
function presents(before: Role, after: Role): string[] {
  const [had, has] = [purse(before), purse(after)];
  const changes = [...new Set([...Object.keys(had), ...Object.keys(has)])].map(
    (thing) => [thing, (has[thing] ?? 0) - (had[thing] ?? 0)] as const,
  );
  if (changes.some(([, change]) => change < 0)) return [];
  return changes.filter(([, change]) => change > 0).map(([thing, change]) => `${change} ${thing}`);
}

/** Some requests name nothing, and so take the next reward in a row when that is due as well. */
const isNext = ({ before, role }: Turn): boolean =>
  before.mainTask.currTaskId !== role.mainTask.currTaskId ||
  before.mainTask.finishFlag !== role.mainTask.finishFlag ||
  before.deliveryRewards.length !== role.deliveryRewards.length;

/**
 * Repeats whatever a player asks for at once, as a finger that taps twice or a client that cheats would. The second
 * request is undone again, so nobody notices. Reports what it would have brought for nothing.
 */
export function askTwice(world: World, tell: (gain: string) => void): void {
  const play = world.play.bind(world);
  world.play = (name: string, server: number, act: (turn: Turn) => void): Moment => {
    const before = world.role(name, server);
    const moment = play(name, server, act);
    const once = world.role(name, server);
    if (!before || !once || !presents(before, once).length) return moment;
    const town = moment.newTown ?? moment.before;
    const again = new Moment(features, server, world.now, world.people, town, world.account(name));
    const turn = again.turn(once);
    try {
      act(turn);
      again.finish();
    } catch (error) {
      if (error instanceof Refusal) return moment;
      throw error;
    }
    const gains = presents(once, turn.role);
    if (gains.length && !isNext(turn)) tell(`${gains} with ${turn.messages.map(({ name }) => name)}`);
    return moment;
  };
}
