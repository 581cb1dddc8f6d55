import {
  column,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  pressArea,
  progress,
  roundButton,
  Show,
  space,
  type TextId,
} from '../../kit/index.ts';

const HEIGHT = 104;
const NAME = 168;
const width = 672;

/** Something that may happen on the way, how likely it is, and what the crew makes of that. */
const event = (names: TextId) =>
  layers({ width: 228, height: HEIGHT - space.m }, [
    { type: 'Image', name: 'Icon', width: 56, height: 56, x: 4, y: 16 },
    label('Name', { look: 'small', fits: [names], x: 68, y: 10, width: 156 }),
    label('Number', { look: 'small', bold: true, fits: ['100%-12.5%'], x: 68, y: 44, width: 156 }),
    pressArea('EventBtn'),
  ]);

/** A sign and a name that explain themselves when pressed, and what belongs to them. */
const box = (name: string, sign: string, textId: number, kind: string, parts: readonly Part[]): Part =>
  layers({ name, ground: 'cell', height: HEIGHT }, [
    { type: 'Image', skin: `resources/image/sign/${sign}.png`, width: 56, height: 56, x: space.m, y: 24 },
    label('Name', { bold: true, textId, x: 80, y: 33, width: NAME - 80 + space.m }),
    { type: 'Button', name: `${kind}DialogBtn`, x: 0, y: 0, width: NAME + space.m, height: HEIGHT },
    ...parts,
    found(`${kind}ValueBtn`, { layout: edges }),
  ]);

const events = (names: TextId): Part =>
  list(
    'List_Event',
    { sideways: true, columns: 2, gap: 4, fit: true, x: NAME + 24, y: space.s, height: HEIGHT - space.m },
    event(names),
  );

/** What the way may bring: risk, luck and gain. */
export const attribute = (titled = true): Part =>
  column({ name: 'Attribute', width, gap: space.s }, [
    ...(titled ? [label('Title', { look: 'sky', textId: Show.whatMayHappen, height: 48 })] : []),
    box('Box_1', 'risk', Show.risk, 'Risk', [events('Text.BountyTaskRiskLibrary.typeNameId')]),
    box('Box_2', 'luck', Show.luck, 'Chance', [
      { ...progress('Bar', { value: 0.2 }), x: NAME + 32, y: 54, width: 352 },
      label('BarLabel', { look: 'small', bold: true, fits: ['20%+30%'], x: NAME + 36, y: 18, width: 340 }),
      roundButton('TipsBtn', 'search', { x: width - 96, y: 8 }),
    ]),
    box('Box_3', 'gain', Show.gain, 'Yield', [events('Text.BountyTaskYieldLibrary.typeNameId')]),
  ]);
