import {
  column,
  dialog,
  dim,
  label,
  layers,
  list,
  type Part,
  paragraph,
  plate,
  roundButton,
  Show,
  screen,
  space,
} from '../../kit/index.ts';

const whole = { width: screen.width, height: screen.height, x: 0, y: 0 } as const;

const find = column({ width: 168, height: 188, gap: space.s }, [
  layers({ width: 112, height: 112 }, [
    { type: 'Image', name: 'Bg', width: 112, height: 112 },
    { type: 'Image', name: 'Icon', width: 80, height: 80 },
  ]),
  label('Name', { look: 'small', lines: 2, align: 'center', fits: ['TextItem.ItemCfg.nameId'] }),
]);

/** What the crew may find with luck. */
export const finds: Part = layers({ name: 'Detail', ...whole, visible: false }, [
  dim(),
  { type: 'Button', name: 'CloseDetailBtn_1', ...whole },
  dialog({ title: Show.whatLuckMayBring, close: 'CloseDetailBtn_2', width: 640 }, [
    list('List', { columns: 3, rows: 2, gap: space.s }, find),
  ]),
]);

const width = 600;

/** All that a skill does. The screen makes the plate as high as the text. */
export const skillText: Part = layers({ name: 'SkillDescBox', ...whole, visible: false }, [
  dim('Shade'),
  plate('Bg', 'panel', { layout: { centerX: 0, top: 560 }, width, height: 280 }),
  label('Name', { look: 'title', fits: ['Listening to the Wind', '闻着香味找路'], x: 100, y: 584, width: width - 140 }),
  paragraph('Desc', {
    fits: ['Less of the risk “A Long Detour”: 12.5%', '“绕了一大圈”的风险降低12.5%'],
    x: 100,
    y: 640,
    width: width - 80,
  }),
  roundButton('CloseSkillDescBtn', 'close', { x: 588, y: 524 }),
]);
