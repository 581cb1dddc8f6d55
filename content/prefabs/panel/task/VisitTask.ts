import {
  across,
  button,
  column,
  goOn,
  item,
  label,
  layers,
  list,
  type Part,
  plate,
  popup,
  pressArea,
  ribbonTitle,
  row,
  Show,
  screen,
  space,
  type TextId,
} from '../../kit/index.ts';

const width = 656;
/** What is wanted is larger than the thanks for it. */
const size = { wanted: 168, thanks: 112 } as const;

/** Things side by side, each of which can be looked at. */
const things = (name: string, press: string, size: number, fits: readonly TextId[]): Part =>
  list(
    name,
    { sideways: true, columns: 4, fit: true, gap: space.m, layout: { centerX: 0, top: 0 } },
    item('Item', { size, fits, press }),
  );

const wanted = row({ height: size.wanted, pad: [space.m, 0], gap: space.l }, [
  layers({ width: 144, height: 144 }, [
    { type: 'Image', name: 'Bg', width: 144, height: 144 },
    { type: 'Image', name: 'Icon', width: 108, height: 108 },
    { type: 'Button', name: 'Button_List_2', width: 144, height: 144 },
  ]),
  column({ gap: space.s, pack: 'center' }, [
    label('Name', { look: 'title', fits: ['TextItem.ItemCfg.nameId'] }),
    label('Number', { fits: ['99/99'] }),
  ]),
]);

/** What a visitor would like. The visitor looks over the box; a touch beside it leads back. */
export default popup([
  pressArea('BackButton'),
  column(
    {
      name: 'Dialog',
      width,
      x: (screen.width - width) / 2,
      y: 660,
      pad: [space.xl, space.xl + space.l, space.xl],
      gap: space.l,
      mouseThrough: false,
    },
    [
      layers({ name: 'Bg', width, height: 1, x: 0, y: 0 }, [
        { type: 'Image', name: 'Role', width: 404, height: 520, x: -16, y: -500 },
      ]),
      plate('Plate', 'panel'),
      ribbonTitle('Title', Show.whatToDo, across(width)),
      layers({ name: 'Tips', ground: 'chat', width: 300, height: 164, x: 344, y: -400, pad: space.l }, [
        label('Label', { fits: ['TextPlot.VisitTaskCfg.greeting'], lines: 3, align: 'center' }),
      ]),
      layers({ height: size.wanted }, [
        layers({ name: 'Des' }, [
          label('Label', { fits: ['Text.VisitTaskCfg.des'], look: 'title', lines: 2, align: 'center' }),
        ]),
        layers({ name: 'Need', ground: 'inset' }, [list('List_2', { rows: 1, height: size.wanted }, wanted)]),
      ]),
      column({ ground: 'inset', pad: [space.m, space.m], gap: space.s }, [
        label('RewardLabel', { textId: Show.theirThanks, align: 'center' }),
        layers({ name: 'Reward', height: size.thanks }, [things('List_1', 'Button_List_1', size.thanks, ['9999'])]),
      ]),
      row({ gap: space.l }, [
        button('GiveUpBtn', { textId: Show.sayNo, wide: true }),
        button('ConfirmBtn', { color: 'jade', textId: Show.allDone, wide: true }),
      ]),
      goOn('TipsLabel', Show.tapToClose, { layout: { centerX: 0, bottom: -88 } }),
    ],
  ),
]);
