import { TABLES_FAILED } from '../../../../src/core/builtInTexts.ts';
import {
  arrange,
  clouds,
  keys,
  label,
  layers,
  type Part,
  row,
  scaling,
  screen,
  space,
  townHouses,
} from '../../kit/index.ts';

/** One of the makers' two signs. */
const sign = (name: string, picture: string): Part => ({
  type: 'Image',
  name,
  skin: `resources/image/load/${picture}.png`,
  width: 240,
  height: 240,
  anchorX: 0.5,
  anchorY: 0.5,
});

/** A sign comes forward after this many milliseconds. */
const coming = (after: number) => ({
  alpha: keys({ [after]: 0, [after + 150]: 1 }),
  ...scaling({ [after]: 0.7, [after + 220]: 1.06, [after + 340]: 1 }),
});

const signs = row({ name: 'Signs', gap: space.xl }, [
  sign('Kitchen', 'UI_qd_panel_gslogo'),
  sign('Ears', 'UI_qd_panel_gslogo2'),
]);

const hills = (fill: string, ...all: readonly (readonly [x: number, y: number, radius: number])[]) =>
  all.map((circle) => ({ circle, fill }));

/** The middle of the light behind the signs. */
const LIGHT = 815;

/** Light that spreads from there, as on the page before. */
const rays = Array.from({ length: 12 }, (_, i) =>
  [0, 1].flatMap((edge) => {
    const turn = ((i + edge / 2) * Math.PI) / 6;
    return [Math.round(360 + 2400 * Math.cos(turn)), Math.round(LIGHT + 2400 * Math.sin(turn))];
  }),
).map((corners) => [screen.width / 2, LIGHT, ...corners]);

/** The makers' signs, under the town's sky, which covers tablets and long phones too. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    layers({ name: 'HomePage', mouseThrough: false }, [
      {
        type: 'Shape',
        name: 'Paper',
        drawings: [
          { rect: [-3 * screen.width, -screen.height / 2, 7 * screen.width, 2 * screen.height], fill: '#bfe0d5' },
          { polygons: rays, fill: '#ffffff3b' },
          { circle: [screen.width / 2, LIGHT, 330], fill: '#d6ebdc' },
          ...hills('#bfdda4', [-980, 1960, 700], [-140, 1900, 640], [760, 1980, 720], [1640, 1920, 680]),
        ],
      },
      { type: 'Shape', name: 'Clouds', y: -880, drawings: clouds },
      { type: 'Shape', name: 'Houses', y: -76, drawings: townHouses },
      {
        type: 'Shape',
        name: 'Meadow',
        drawings: [...hills('#a9d089', [-560, 2080, 720], [320, 2120, 760], [1240, 2080, 700])],
      },
      { ...signs, type: 'Animator', motions: { come: { tracks: { Kitchen: coming(0), Ears: coming(150) } } } } as Part,
      // The screen writes it as soon as it has the texts.
      label('Words', { look: 'title', fits: ['TextLoad.10567'], align: 'center', x: 40, y: 940, width: 640 }),
      label('Failure', {
        fits: [TABLES_FAILED],
        width: screen.width - 2 * space.xl,
        lines: 6,
        align: 'center',
        visible: false,
      }),
    ]),
  ]),
);
