import { whole } from '../../server/turn/messages.ts';
import { game } from '../../src/core/game.ts';
import type { chatMessage } from '../../src/net/proto.gen.ts';
import { Player } from '../../tests/harness/player.ts';
import type { Row } from '../bench.ts';
import { costOf } from '../cost.ts';

/** A new line while the chat shows as many as it can. */
export async function chat(): Promise<Row[]> {
  const player = await Player.blind();
  const said = (sendTs: number) =>
    whole<chatMessage>('chatMessage', {
      role_id: 7,
      role_name: 'Wandering Cook',
      message: 'Hello! '.repeat(7),
      sendTs,
    });
  const { game: server } = player.servers;
  server.say('S2C_GetWorldChatMessage', { message_list: Array.from({ length: 100 }, (_, i) => said(i + 1)) });
  await player.wait(10);
  await player.openOver('Chat');
  await player.doubleTap();
  await player.doubleTap();
  const times: number[] = [];
  for (let i = 0; i < 100; i++) {
    server.say('S2C_WorldChat', { messageInfo: said(200 + i) });
    const start = performance.now();
    await player.wait(0);
    times.push(performance.now() - start);
  }
  if (game.PanelManager.curCtrl?.getTTS().endsWith('Hello!') !== true) throw new Error('Nothing was heard');
  return [{ name: 'somebody speaks where a hundred lines show, ms', value: costOf(times), limit: 4 }];
}
