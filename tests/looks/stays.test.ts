// A panel shows the present state at midnight, and when the connection is back: players may be anywhere on it.
import { expect, test, vi } from 'vitest';
import { game } from '../../src/core/game.ts';
import type { PanelControl } from '../../src/core/PanelControl.ts';
import { Button, List, listRow, type Node } from '../../src/engine/index.ts';
import { askForCounts } from '../../src/managers/login/newDay.ts';
import { asking, C2SMsgName } from '../../src/net/proto.gen.ts';
import { Player } from '../harness/player.ts';
import { enrich, visits } from './visits.ts';

/** Games and stories, which go on by themselves, what ends the game, and the map, which has no events before. */
const apart = /^(MainUI|BigEvent|Game|Pannock|PlotDialog|SelectCareer|SelectSkin|ErrorDialog|Init|Load)/;

const front = () => game.PanelManager.curCtrl as PanelControl;
const shown = (node = front().panel): Node[] => (node.visible ? [node, ...node.nodes.flatMap(shown)] : []);

/** Lets only those requests through to the server that change nothing. */
function onlyAsk(player: Player): void {
  const { WebSocketManager } = game;
  const send = WebSocketManager.sendProto.bind(WebSocketManager);
  WebSocketManager.sendProto = (id, record) => {
    const name = C2SMsgName[id] ?? '';
    if (asking.has(name) || name === 'C2S_HeartbeatRequest') send(id, record);
  };
  player.devices.answer = () => new Promise(() => {});
}

/** Where the player is, and the ways on from there. */
const ways = {
  sighted: {
    // Stars fall all the time.
    place: () => [...new Set(shown().map((node) => `${node.path} ${node instanceof List && node.scrollY}`))].sort(),
    steps: () => shown().flatMap((node) => (node instanceof Button && !listRow(node)?.index ? [node.path] : [])),
    async go(player: Player, path: string) {
      const button = shown().find((node) => node.path === path);
      // Some lie under others.
      if (button) await player.fingers.tap(button).catch(() => {});
      for (const node of shown()) if (node instanceof List) node.scrollY = 50;
    },
    comeBack: () => game.LoginManager.onEnterGameProto(),
  },
  blind: {
    place: () => [front().curLevel, front().choice],
    steps: () =>
      front()
        .curButtonList.slice(0, 8)
        .flatMap((_, place) => [`${place}`, `${place} and on`]),
    async go(player: Player, step: string) {
      front().selectButton(Number.parseInt(step, 10));
      for (const _ of step.split(' and ')) await player.doubleTap();
    },
    /** The server sends everything again. */
    comeBack(player: Player) {
      vi.spyOn(game.WebSocketManager, 'isReturning', 'get').mockReturnValue(true);
      player.servers.game.act('pat', (turn) => turn.tellAll(true));
    },
  },
};

test.each(['sighted', 'blind'] as const)('a %s player keeps their place when everything is sent again', async (way) => {
  const player = await Player[way]({ level: 30, coins: 123_456, gems: 98_765 });
  await enrich(player);
  onlyAsk(player);
  const { place, steps, go, comeBack } = ways[way];
  const moved: string[] = [];
  for (const [key, visit] of Object.entries(visits)) {
    if (apart.test(key)) continue;
    const open = async () => {
      game.PanelManager.closeAllPanel();
      await visit(player);
      await player.wait(500);
      return `${place()}`;
    };
    const first = await open();
    for (const step of ['', ...steps()]) {
      if (step) await go(player, step);
      await player.wait(500);
      const before = `${place()}`;
      if (step && before === first) continue;
      await player.heardOut();
      player.played();
      if (player.panel === key) {
        comeBack(player);
        await player.wait(0);
        askForCounts(() => front().renew());
        await player.wait(500);
        const isHeard = (await player.heardOut()).length || player.played().length;
        if (`${place()}` !== before || isHeard) moved.push(`${key}: ${step}`);
      }
      await open();
    }
  }
  expect(moved).toEqual([]);
});
