import { figure } from '../skeletons/figure.ts';
import { still } from '../skeletons/skeleton.ts';
import { at, type Picture, type Pictures, picture } from './draw.ts';
import { neighbours } from './people/neighbours.ts';
import { type Person, sorry } from './people/person.ts';
import { cook, players } from './people/players.ts';
import { bust, icon, portrait } from './people/portrait.ts';
import { ship } from './people/ships.ts';
import { hired, staff } from './people/staff.ts';

/** From head to foot, for the wardrobe. */
function standing(who: Person): Picture {
  const [width, height, size] = [290, 430, 2];
  const figured = still(figure(who));
  const place = at((width - figured.width) * (size / 2), (height - 6 - figured.height) * size, figured.shapes, size);
  return picture(width * size, height * size, place);
}

const each = (
  people: Readonly<Record<string, Person>>,
  address: (name: string) => string,
  draw: (who: Person) => Picture,
) => Object.fromEntries(Object.entries(people).map(([name, who]) => [address(name), draw(who)]));

/** Brings bad news, sorry about it. His title hides him from the chest down. */
const postman = picture(210, 242, at(0, 0, bust(sorry(neighbours.yu)).shapes, 0.9));

export default {
  ...each({ ...players, ...staff, ...hired, ...neighbours, cook }, (name) => `character/${name}_head.png`, icon),
  ...each(players, (name) => `character/${name}.png`, standing),
  ...each({ ...staff, ...neighbours, cook }, (name) => `character/${name}.png`, portrait),
  ...each(
    neighbours,
    (name) => `character/sorry/${name}.png`,
    (who) => portrait(sorry(who)),
  ),
  ...each({ ...staff, ...neighbours }, (name) => `character/bust/${name}.png`, bust),
  'character/bust/morning_heron.png': ship('#cfe3ea', 'heron'),
  'character/bust/red_carp.png': ship('#f6d3bd', 'carp'),
  'character/bust/night_lantern.png': ship('#cbc6e2', 'lantern'),
  'kit/postman.png': postman,
} satisfies Pictures;
