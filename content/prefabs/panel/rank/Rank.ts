import {
  arrange,
  button,
  column,
  dim,
  found,
  label,
  layers,
  panel,
  row,
  Show,
  samples,
  screen,
  size,
  space,
  tabs,
  touch,
} from '../../kit/index.ts';
import { face, lines, places, podium } from './board.ts';
import { rewards } from './rewards.ts';

const width = 528;
/** The plate that tells the player's own place. */
const OWN = 84;
/** Only the home city's districts are shown. */
const districts = ['Qingbaijiang', '青白江区'];
/** The stage of a career. The screen writes numbers larger. */
const reached = label('Score', {
  fontSize: size.tight,
  bold: true,
  lines: 2,
  align: 'center',
  fits: ['TextStage.CareerLevel.nameId'],
});
const region = label('Region', { look: 'small', fontSize: size.tight, align: 'center', fits: districts });

const board = column({ name: 'Rank', gap: space.m }, [
  podium(width, 92, [reached, region]),
  lines(
    [
      label('Rank', { bold: true, align: 'center', fits: ['100'], width: 52 }),
      face,
      column({ pack: 'center' }, [
        label('Name', { bold: true, fits: samples.player }),
        label('Region', { look: 'small', fits: districts }),
      ]),
      label('Score', { fontSize: 28, bold: true, align: 'right', fits: samples.amount, width: 112 }),
    ],
    84,
  ),
  row({ ground: 'selected', height: OWN, pad: [space.m, 0] }, [
    label('MyRank', { look: 'title', fontSize: 42, align: 'center', fits: places }),
  ]),
  row({ height: touch, gap: space.m }, [
    label('Time', { look: 'sky', fontSize: size.small, fits: ['Closes in 23h 59m', '距结算 23小时59分'] }),
    button('RewardBtn', { color: 'gold', textId: Show.presents, width: 220 }),
  ]),
  found('info1Button', { layout: { left: 0, right: 0, bottom: touch + space.m }, height: OWN }),
  found('info2Button', { layout: { left: width - 220, right: 0, bottom: 0 }, height: touch }),
  found('info3Button', { layout: { left: width - 160, right: 0, top: -touch - space.m }, height: touch }),
]);

const ranks = panel({ title: Show.ranks, help: true }, [
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', ['Text.RankConf.chartsnameId']),
    column({ gap: space.m }, [
      row({ height: touch, gap: space.m }, [
        row({ name: 'SeverBg', zOrder: 1, ground: 'inset', height: 72, pad: [space.m, 0] }, [
          label('Label', {
            bold: true,
            align: 'center',
            fits: [Show.boardOfAllTowns, `Text.${Show.boardOf} Foshan`, `Text.${Show.boardOf} 佛山`],
          }),
        ]),
        button('ChangeBtn', { textId: Show.switch, width: 160, zOrder: 1 }),
      ]),
      board,
    ]),
  ]),
]);

/** The screen moves the shade between the board and its rewards. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    dim(),
    ...(ranks.nodes ?? []),
    rewards('info4Button', 'info5Button'),
  ]),
);
