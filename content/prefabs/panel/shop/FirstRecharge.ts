import { button, color, dialog, item, label, layers, type Part, plateOf, popup, Show } from '../../kit/index.ts';

const width = 640;
const height = 936;
const names = { count: 'Count' } as const;

/** The screen sets the places by how many there are. */
const good = (number: number, x: number, y: number): Part =>
  item(`Good_${number}`, { size: 144, names, press: `ButtonGood_${number}`, visible: false, x, y });

const guest = {
  look: 'title',
  align: 'center',
  fits: ['Cook·Lady Osmanthus', '掌勺师傅·桂花夫人'],
  x: 56,
  y: 614,
  width: width - 112,
} as const;

/** Somebody new for the team, with presents, for those who buy for the first time. */
export default popup([
  dialog({ name: 'RewardBox', title: Show.firstPurchaseGift, width, height, layout: { centerX: 0, centerY: -20 } }, [
    layers({ name: 'GiftTitle', x: 70, y: 64, width: 500, height: 64 }, [
      // A tap on it is one in the box.
      layers({ name: 'Bg', ground: 'inset', mouseThrough: true, width: 500, height: 64 }, [
        label('GiftLabel', { bold: true, align: 'center', fits: [`Text.${Show.allThisFor} $648`], width: 460 }),
      ]),
    ]),
    { type: 'Image', skin: 'resources/image/effect/rays.png', x: 234, y: 170, width: 400, height: 400 },
    { type: 'Image', skin: 'resources/image/character/osmanthus.png', x: 263, y: 176, width: 342, height: 440 },
    { ...plateOf('inset'), x: 40, y: 606, width: width - 80, height: 116 },
    label('Name_1', { ...guest, stroke: 8, strokeColor: color.cream }),
    label('Name_2', guest),
    label('Joins', { look: 'small', textId: Show.cookJoinsYou, align: 'center', x: 56, y: 668, width: width - 112 }),
    layers({ name: 'GoodsBox', x: 0, y: 0, width, height: 0 }, [
      good(1, 129, 158),
      good(2, 34, 310),
      good(3, 159, 462),
    ]),
    button('ConfirmButton', { color: 'gold', textId: Show.buyTheGift, width: 400, x: 120, y: 752 }),
    label('CloseLabel', {
      look: 'small',
      textId: Show.tapToClose,
      align: 'center',
      mouseThrough: false,
      x: 120,
      y: 856,
      width: 400,
      height: 48,
    }),
  ]),
]);
