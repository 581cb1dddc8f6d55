import { ENTERTAINMENT, PRODUCTION } from '../../src/rules/buildingKinds.ts';
import type { Player } from '../harness/player.ts';
import { SCHOOL } from '../harness/things.ts';
import { BySight } from './bySight.ts';
import { type Evening, evening } from './evening.ts';
import { chores } from './leisureBySight.ts';

/** How long a player who knows the game looks at a screen, in milliseconds. */
const LOOK = 300;

/** An evening by sight: the same chores, by taps. */
export async function eveningBySight(player: Player, tell: (event: string) => void): Promise<Evening> {
  const town = new BySight(player, tell, LOOK);
  const { eye } = town;
  const line = 'Production.List_8.0.UnLockBox.ProductListBtn';
  const ways = {
    // One look at the town tells it.
    'what waits': async () => {},
    houses: async () => {
      for (const house of town.houses([PRODUCTION])) {
        await eye.visit(house);
        if (player.panel !== 'Product') continue;
        await eye.use('Production.HarvestBtn');
        if (eye.words('Production.List_8.0.UnLockBox.State') === 'Free') {
          await eye.press(line);
          // While the warehouse has no room for what is done, nothing new is begun.
          if (player.node('ProductList').visible) await eye.press('ProductList.ProductBtn');
        }
        await eye.go();
      }
      for (const house of town.houses([ENTERTAINMENT])) {
        const bubble = eye.over(house, 'Other_Bubble');
        eye.comeNear(house);
        // The ribbon of another house may hang before it.
        if (bubble?.visible && eye.reaches(bubble)) await eye.tap(bubble);
        await eye.go();
      }
    },
    orders: async () => void (await eye.deliver()),
    'main task': () => eye.press('BottomUI.TaskBox.TaskBtn'),
    lessons: async () => {
      await eye.visit(SCHOOL);
      await eye.press('Main.Function.StudyBtn');
      for (const lesson of town.rows('Study.Bg.List_4', 3))
        if (await eye.use(`${lesson}.Bottom.Button_List_4`)) await eye.use(`${lesson}.Bottom.Button_List_4`);
    },
    'skill game': async () => {
      await eye.visit(SCHOOL);
      await eye.follow(/^Skill games$/);
    },
    'daily tasks': () => chores(town),
    meal: async () => void (await eye.follow(/^Activities$/, /^Eat and rest$/)),
    'gifts of friends': async () => {
      await eye.follow(/^Friends$/, /^Send all$/);
      await eye.follow(/^Collect all$/);
    },
    mail: async () => {
      if (await eye.follow(/^More$/, /^Mail$/)) await eye.use('MailMain.GetAll');
    },
    shop: async () => void (await eye.follow(/^More$/, /^Shop$/, /^Buy/)),
    leaving: async () => void (await eye.follow(/^More$/, /^Settings$/, /^Leave/)),
  };
  return evening(player, ways, async () => void (await eye.go()));
}
