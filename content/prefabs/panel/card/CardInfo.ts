import type { NodeSpec } from '../../../../src/engine/index.ts';
import { arrange, column, dim, layers, type Part, panel, row, Show, screen, space, tabs } from '../../kit/index.ts';
import { careerBox, gain, skillBox } from './boxes.ts';
import { experience, upStar } from './growth.ts';
import { info } from './info.ts';
import { skills, stories } from './pages.ts';

/** The pages lie one upon another; the screen shows one of them. */
const page = panel({ titles: ['TextItem.Card.nameId'], lit: true }, [
  row({ gap: space.m }, [
    column({ width: 128 }, [tabs('List_1', [Show.aboutPerson, Show.skills, Show.staffStories]), { type: 'Node' }]),
    layers({}, [info, stories, skills]),
  ]),
]);

const over = (part: Part): NodeSpec =>
  arrange(layers({ name: 'Over', width: screen.width, height: screen.height }, [part])).nodes?.[0] as NodeSpec;

/** The page lies in the dark while one of the boxes is open. */
const card: NodeSpec = {
  ...page,
  nodes: [
    ...(page.nodes ?? []),
    dim('Bg', { visible: false }),
    ...[experience, upStar, careerBox, gain, skillBox('SkillDescBox', 'CloseSkillDescBtn')].map(over),
  ],
};

export default card;
