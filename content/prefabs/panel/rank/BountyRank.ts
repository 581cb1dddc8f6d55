import {
  arrange,
  button,
  column,
  dim,
  found,
  inside,
  label,
  layers,
  panel,
  row,
  Show,
  samples,
  screen,
  size,
  space,
  touch,
} from '../../kit/index.ts';
import { retitled } from '../../kit/retitled.ts';
import { face, lines, places, podium } from './board.ts';
import { rewards } from './rewards.ts';

const { width } = inside;
const title = ['Bounty Board', '悬赏榜单'];

const board = column({ name: 'Rank', gap: space.m }, [
  label('Time', {
    look: 'sky',
    fontSize: size.small,
    align: 'center',
    fits: ['Closes in 6d 23h', '距结算 6天23小时'],
  }),
  podium(width, 56, [label('Score', { fontSize: 34, bold: true, align: 'center', fits: samples.amount })]),
  lines([
    label('Rank', { bold: true, align: 'center', fits: ['100'], width: 72 }),
    face,
    label('Name', { fits: samples.player }),
    label('Score', { bold: true, align: 'right', fits: samples.amount, width: 160 }),
  ]),
  row({ ground: 'jade', height: 64, pad: [space.l, 0], gap: space.m }, [
    label('MyRank', { look: 'sign', fits: places }),
    label('Gain', { look: 'sign', align: 'right', fits: ['Collected: 999.99K', '已收集：9999.99万'], width: 280 }),
  ]),
  found('info1Button', { layout: { left: 0, right: 0, bottom: 0 }, height: 64 }),
  found('info2Button', { layout: { right: 0, top: -touch - space.l }, width: touch, height: touch }),
]);

const bounties = retitled(
  panel({ titles: title, help: true }, [
    board,
    row({ gap: space.l }, [
      button('ShopBtn', { textId: Show.openShop, wide: true }),
      button('RewardBtn', { color: 'gold', textId: Show.presents, wide: true }),
    ]),
  ]),
  ['Label'],
  { fits: title },
);

/** The screen moves the shade between the board and its rewards. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    dim(),
    // The light behind the first three ends at the title.
    ...(bounties.nodes ?? []).map((part) => (part.name === 'Title' ? { ...part, zOrder: 1 } : part)),
    rewards('info3Button', 'info4Button'),
  ]),
);
