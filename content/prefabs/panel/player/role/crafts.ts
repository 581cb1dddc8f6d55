import {
  column,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  pressArea,
  row,
  Show,
  screen,
  space,
  touch,
  town,
  ui,
} from '../../../kit/index.ts';
import { helpButton } from './info.ts';

const left = 128 + space.l;
const width = screen.width - 2 * space.l - left;

const inner = width - 2 * space.l;
const place = { x: space.l + left, y: 176 } as const;

const craft = column({ ground: 'cell', height: 420, pad: space.l, gap: space.s }, [
  layers({ width: inner, height: 224 }, [
    { type: 'Image', skin: 'resources/image/effect/glow.png', width: 300, height: 300, x: (inner - 300) / 2, y: -36 },
    { type: 'Image', name: 'Head', width: 192, height: 192 },
  ]),
  label('Name', { look: 'large', align: 'center', fits: ['TextStage.RoleCareer.shortNameId'] }),
  // One or the other.
  layers({ height: 64 }, [
    label('Level', { align: 'center', fits: [`Text.${Show.gradeAtLevel} Apprentice 12`] }),
    row({ name: 'Lock', ground: 'inset', width: 300, height: 64, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', name: 'Image', skin: ui('lock'), width: 40, height: 40 },
      label('Label', { textId: Show.notLearntYet, align: 'center' }),
    ]),
  ]),
  pressArea('Button_List_2'),
]);

/** The crafts, and who brought the player to town. */
export const crafts: Part = column({ name: 'Career', ...place, width, height: 1360, gap: space.l, visible: false }, [
  { ...town, x: -place.x, y: -place.y },
  list('List_2', { height: 2 * 420 + space.l, gap: space.l, fit: true }, craft),
  row({ name: 'Recommend', ground: 'inset', height: touch, pad: [space.l, 0] }, [
    label('Label', { fits: [`Text.${Show.taughtBy} Sesame`], align: 'center' }),
    found('ReferrerBtn', { layout: edges }),
  ]),
  helpButton('QueryBtn_2', width),
  found('info2Button', {
    x: width - touch,
    y: -touch - space.l,
    width: touch,
    height: touch,
  }),
]);
