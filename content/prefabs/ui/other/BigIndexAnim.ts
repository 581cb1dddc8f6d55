import {
  arrange,
  color,
  column,
  dim,
  keys,
  label,
  layers,
  list,
  pressArea,
  row,
  scaling,
  screen,
  space,
  ui,
} from '../../kit/index.ts';

const town = { look: 'huge', fits: ['热闹小镇', 'Lively Town'], align: 'center', width: 640 } as const;

/** One thing that the town has gained. */
const gain = row({ width: 380, height: 80, pad: [space.l, 0], gap: space.m }, [
  { type: 'Image', name: 'Image', width: 64, height: 64 },
  label('Name', { look: 'light', fontSize: 34, fits: ['Comfort'] }),
  label('Score', { look: 'light', fontSize: 38, width: 96, align: 'right', fits: ['+999'] }),
]);

/** What a finished building adds to the town: its title grows, the gains follow. A tap closes it. */
export default arrange({
  type: 'Animator',
  width: screen.width,
  height: screen.height,
  motions: {
    BigIndex_Start: {
      tracks: { '': { alpha: keys({ 0: 0, 250: 1 }) }, Main: scaling({ 0: 0.6, 250: 1.06, 400: 1 }) },
    },
    BigIndex_End: { tracks: { '': { alpha: keys({ 0: 1, 400: 0 }) } } },
  },
  nodes: [
    dim(),
    column({ name: 'Main', width: 720, x: 360, y: 700, anchorX: 0.5, anchorY: 0.5, gap: 24 }, [
      { type: 'Image', name: 'Image', width: 240, height: 240 },
      // The name is drawn three times: a shadow, a broad rim and the letters.
      layers({ height: 120 }, [
        label('Title0', { ...town, alpha: 0.4, stroke: 28, x: 0, y: 14 }),
        label('Title1', { ...town, stroke: 24 }),
        label('Title2', { ...town, color: color.goldLight }),
      ]),
      layers({ height: 96 }, [
        {
          type: 'Image',
          name: 'ListBg',
          skin: ui('toast'),
          slice: [30, 30, 30, 30],
          width: 380,
          height: 96,
          anchorX: 0.5,
        },
        list('List', { gap: 0, fit: true, width: 380, height: 80, y: 8, anchorX: 0.5 }, gain),
      ]),
    ]),
    pressArea('CloseBigIndexAnim'),
  ],
});
