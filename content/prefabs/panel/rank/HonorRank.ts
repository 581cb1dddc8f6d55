import {
  arrange,
  button,
  column,
  ground,
  label,
  layers,
  list,
  nothing,
  type Part,
  panel,
  plate,
  row,
  Show,
  samples,
  screen,
  space,
  ui,
} from '../../kit/index.ts';
import { retitled } from '../../kit/retitled.ts';

const side = 208;
/** Room for the name, and for the city below it. */
const NAME = 82;
const cities = ['Text.RegionCityCfg.nameId'];

const portrait: Part = layers({ width: side, height: side }, [
  { type: 'Image', skin: ground.inset.skin, slice: ground.inset.slice, width: side, height: side },
  { type: 'Image', name: 'Image', anchorX: 0.5, x: side / 2, y: 10, width: side - 20, height: side - 20 },
  { type: 'Image', name: 'Held', x: -44, y: side - 104, width: 112, height: 112 },
  { type: 'Image', skin: ui('round_cream'), x: side - 40, y: side - 40, width: 48, height: 48 },
  label('Level', {
    fontSize: 27,
    align: 'center',
    fits: samples.level,
    x: side - 36,
    y: side - 40,
    width: 40,
    height: 44,
  }),
  { type: 'Button', name: 'Button_List_Head', width: side, height: side },
]);

/** Who leads a board, under the title that comes with it. */
const card = column({ height: 494, pad: space.m, gap: space.s }, [
  row({ ground: 'gold', height: 56, pad: [space.s, 0] }, [
    label('Title', { fontSize: 24, bold: true, align: 'center', fits: ['Text.RankConf.honornameId'] }),
  ]),
  portrait,
  layers({ height: NAME }, [
    label('Name', { look: 'title', align: 'center', fits: samples.player, height: NAME }),
    column({ height: NAME, pack: 'end' }, [
      row({ height: 34, gap: space.s }, [
        label('City', { look: 'small', align: 'right', fits: cities }),
        label('Region', { look: 'small', fits: ['Qingbaijiang', '青白江区'] }),
      ]),
    ]),
  ]),
  button('Button_List_Worship', { textId: Show.praise, width: 280 }),
]);

/** The first one lies on gold. */
const leader = layers({ height: 494 }, [plate('', 'cell'), plate('First', 'due', { visible: false }), card]);

const honours = retitled(
  panel({ titles: [Show.hallOfHonour], help: true, town: true }, [
    row({ ground: 'inset', height: 64, pad: [space.l, 0] }, [
      label('Count', { align: 'center', fits: [`Text.${Show.praisesLeft} 6 6`] }),
    ]),
    layers({}, [
      list('List_1', { columns: 2, gap: space.m }, leader),
      nothing('ShowText', [Show.noFirstPlaces], { layout: undefined, x: 116, y: 320 }),
    ]),
  ]),
  ['Title_Bottom', 'Title_Bg', 'Title'],
  { textId: Show.hallOfHonour },
);

export default arrange(layers({ width: screen.width, height: screen.height }, [{ ...honours, name: 'Honor' }]));
