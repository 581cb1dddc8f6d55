import {
  button,
  edges,
  found,
  inside,
  item,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  Show,
  space,
  type TextId,
  touch,
} from '../../kit/index.ts';

const HEIGHT = 136;
const GIFT = 100;
const BUTTON = 168;

export interface StepOptions {
  /** How many rewards there are. Beside a single one there is room for its name. */
  rewards: number;
  /** Room beside the plate, and what stands in it. */
  left?: number;
  beside?: readonly Part[];
  /** More parts of the picture of a reward, behind it. */
  behind?: readonly Part[];
}

/** A level with its rewards, and the button that collects them. */
export function step(fits: readonly TextId[], { rewards, left = 0, beside = [], behind = [] }: StepOptions): Part {
  const layout = { ...edges, left };
  const { nodes: [frame, ...front] = [], ...gift } = item('', { size: GIFT });
  const reward = layers({ width: GIFT, height: GIFT }, [
    { ...gift, nodes: [frame as Part, ...behind, ...front] } as Part,
    pressArea('Button_List_1'),
  ]);
  const gifts = { x: left + 20, width: rewards * (GIFT + space.m) - space.m };
  const end = inside.width - space.m - BUTTON;
  const x = gifts.x + gifts.width + space.l;
  const words = { x, width: end - x };
  return layers({ height: HEIGHT }, [
    ...beside,
    plate('', 'cell', { layout }),
    plate('Next', 'selected', { layout, visible: false }),
    plate('Lit', 'due', { layout, visible: false }),
    label('Level', { look: 'title', fits, y: rewards > 1 ? 40 : 20, ...words }),
    list('List_1', { sideways: true, columns: rewards, gap: space.m, y: 16, height: GIFT, ...gifts }, reward),
    layers({ x: end, y: 20, width: BUTTON, height: touch }, [
      button('Button_List_2', { color: 'jade', textId: Show.collect, width: BUTTON }),
      label('Got', { textId: Show.collected, align: 'center', width: BUTTON, height: touch }),
    ]),
    ...(rewards > 1 ? [] : [label('Name', { look: 'small', fits: ['TextItem.ItemCfg.nameId'], y: 70, ...words })]),
    found('LevelBtn4A11y', { layout: edges }),
  ]);
}
