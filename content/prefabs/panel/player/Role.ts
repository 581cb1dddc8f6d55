import { dim, type Part, panel, Show, space, tabs } from '../../kit/index.ts';
import { withOverlays } from '../../kit/overlay.ts';
import { crafts } from './role/crafts.ts';
import { info } from './role/info.ts';
import { looks } from './role/looks.ts';
import { stageDialogs } from './role/stages.ts';

const { nodes = [], ...page } = panel({ title: Show.playerCard, help: 'own' }, []);
const pages = [info, crafts, tabs('List_1', [Show.player, Show.crafts], { x: space.l + space.m, y: 176 + space.m })];

/** The screen raises "Bg" to 3, between the pages and the dialogs, while one of them is open. */
const raised = (parts: readonly Part[], zOrder: number): Part[] => parts.map((part) => ({ ...part, zOrder }));

export default withOverlays({ ...page, nodes: [dim('Bg', { zOrder: 1 }), ...raised(nodes, 2)] }, [
  ...raised(pages, 2),
  ...raised([...stageDialogs, looks], 4),
]);
