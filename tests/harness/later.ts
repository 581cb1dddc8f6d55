import { complete, place } from '../../server/host/place.ts';
import { train } from '../../server/turn/skills.ts';
import type { Player } from './player.ts';
import { GARDEN, KITCHEN, LAMP, PAVILION } from './things.ts';

// The player of the tests with `LATER`: a privilege has ended after it was used up, others have overtaken the player's
// houses, and there is hardly room for more points in any skill.

/** More help than any privilege allows in a day. */
const HELPS = 99;
/** More points than any skill can have. */
const POINTS = 9999;
/** More steps than any test needs. One that waits for what doesn't come ends here. */
const PATIENCE = 6000;

/** What has happened before the player enters. */
export function beginLater({ servers, time }: Player): void {
  time.patience = PATIENCE;
  servers.game.act('pat', ({ role }) => void Object.assign(role.helps, { given: HELPS, asked: HELPS }));
}

/** What happens in the town before a panel opens. */
export async function goOnLater({ servers, time }: Player): Promise<void> {
  const buildings = { [GARDEN]: 20, [KITCHEN]: 20, [PAVILION]: 20 };
  if (!servers.game.world.account('bob'))
    for (const name of ['bob', 'eve', 'sam', 'zoe'])
      servers.game.act(name, place({ ...complete, name, level: 61, buildings }));
  servers.game.act('pat', ({ role, did }) => {
    for (const { sub_attribute_id: id } of role.careers.flatMap((career) => career.sub_attributes)) {
      train(role, id, POINTS);
      train(role, id, -1);
    }
    // With each upgrade the ranks may be counted anew.
    did('upgrade', LAMP, 1);
  });
  await time.advance(2 * servers.line.delay);
}
