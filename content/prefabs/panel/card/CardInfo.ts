import type { NodeSpec } from '../../../../src/engine/index.ts';
import { arrange, column, dim, layers, type Part, panel, row, screen, space, tabs } from '../../kit/index.ts';
import { careerBox, gain, skillBox } from './boxes.ts';
import { experience, upStar } from './growth.ts';
import { info } from './info.ts';
import { skills, stories } from './pages.ts';

/** The pages lie one upon another; the screen shows one of them. */
const page = panel({ titles: ['TextItem.Card.nameId'] }, [
  row({ gap: space.m }, [
    column({ width: 128 }, [tabs('List_1', [20027, 12108, 20028]), { type: 'Node' }]),
    layers({}, [info, stories, skills]),
  ]),
]);

const over = (part: Part): NodeSpec =>
  arrange(layers({ name: 'Over', width: screen.width, height: screen.height }, [part])).nodes?.[0] as NodeSpec;

/** The ground darkens the page when the screen raises it below one of the boxes. */
const card: NodeSpec = {
  ...page,
  nodes: [
    dim('Bg'),
    ...(page.nodes ?? []),
    ...[
      experience,
      upStar,
      careerBox,
      gain,
      skillBox('SkillDescBox', 'CloseSkillDescBtn'),
      skillBox('Dialog', 'CloseDialogBtn'),
    ].map(over),
  ],
};

export default card;
