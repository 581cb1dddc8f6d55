import { label, plateOf, popup, pressArea, Show, screen } from '../../kit/index.ts';

const { width, height } = screen;
const middle = { x: width / 2, y: 720 } as const;
const words = { align: 'center', x: 80, width: width - 160 } as const;

/** Today's gift lies in a chest. A tap anywhere opens it. */
export default popup([
  {
    type: 'Image',
    name: 'Image',
    skin: 'resources/image/effect/rays.png',
    anchorX: 0.5,
    anchorY: 0.5,
    width: 680,
    height: 680,
    ...middle,
  },
  {
    type: 'Skeleton',
    name: 'SpineRender',
    source: 'resources/spine/chest.skel',
    anchorX: 0.5,
    anchorY: 0.5,
    width: 260,
    height: 260,
    scale: { x: 1.5, y: 1.5 },
    ...middle,
  },
  label('Title', { ...words, look: 'huge', fontSize: 64, textId: Show.todaysGift, y: 300 }),
  { ...plateOf('panel'), x: 60, y: 958, width: width - 120, height: 180 },
  label('LabelStatus', { ...words, textId: Show.giftsForAnother, y: 978 }),
  label('LabelTime', { ...words, bold: true, fits: ['29d 23h 59m 59s', '29天23小时59分59秒'], y: 1022 }),
  label('LabelTime_1', { ...words, look: 'small', textId: Show.tapToCollect, y: 1078 }),
  pressArea('CloseButton', { x: 0, y: 0, width, height, layout: {} }),
]);
