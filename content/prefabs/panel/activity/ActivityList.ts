import {
  column,
  inside,
  label,
  lamp,
  layers,
  list,
  page,
  plate,
  pressArea,
  roundButton,
  row,
  Show,
  space,
  town,
} from '../../kit/index.ts';
import { doubled } from './doubled.ts';

/** Eight fill the page. */
const HEIGHT = 156;
/** The rim around the pictures. */
const RIM = 13;

const names = [
  Show.firstPurchaseTab,
  Show.sevenDaySignIn,
  Show.dailyAndWeeklyTasks,
  Show.threeDaysOfHelp,
  Show.festivalDraw,
  Show.gemsAndPacks,
  Show.privilegeCards,
  Show.luckyBaskets,
  Show.topUpRewards,
  Show.weeklyBounties,
];

/** An activity: its picture in a frame, and its name upon it, which leaves room on the right. */
const activity = layers({ height: HEIGHT }, [
  plate('Frame', 'panel'),
  plate('Lit', 'due', { visible: false }),
  layers({ name: 'Window', x: RIM, y: RIM, width: 660 - 2 * RIM, height: HEIGHT - 2 * RIM, clip: true }, [
    { type: 'Image', name: 'Icon', skin: 'resources/image/banner/daily.png' },
  ]),
  label('Name', { look: 'title', fits: names, height: 56, width: 420, x: 32, y: (HEIGHT - 56) / 2 }),
  // Between the longest name that has a time and the picture.
  layers({ name: 'DescBg', ground: 'trough', x: 306, y: (HEIGHT - 44) / 2, width: 146, height: 44, visible: false }, [
    label('Label', { look: 'small', fits: ['23h 59m', '23小时59分'], align: 'center' }),
  ]),
  pressArea('Button_List_1'),
]);

export default page([
  town,
  column({ name: 'Main', ...inside, gap: space.l }, [
    row({ gap: space.s }, [roundButton('BackButton', 'back'), doubled(['Title_1', 'Title'], Show.specials), lamp]),
    list('List_1', { gap: space.m }, activity),
  ]),
]);
