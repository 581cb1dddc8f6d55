import type { Page } from 'playwright-core';
import type { Link } from '../../server/host/server.ts';
import type { TestServers } from './servers.ts';

/** The address of the servers in the pages of tests. */
export const place = '127.0.0.1:8787';

/** Lets a page play on servers in this process. */
export async function serve(page: Page, servers: TestServers): Promise<void> {
  await page.route(`http://${place}/**`, async (route) => {
    const request = route.request();
    const body = request.postData() ?? undefined;
    const asked = { method: request.method(), url: request.url(), headers: {}, timeout: 0, body };
    const { status, text } = await servers.answer(asked);
    await route.fulfill({ status, body: text, headers: { 'Access-Control-Allow-Origin': '*' } });
  });
  await page.routeWebSocket(`ws://${place}/ws`, (socket) => {
    const link: Link = {
      onMessage() {},
      onClose() {},
      send: (frame) => socket.send(Buffer.from(frame)),
      close: () => void socket.close(),
    };
    socket.onMessage((frame) => link.onMessage(frame as Buffer));
    socket.onClose(() => link.onClose());
    servers.game.connect(link);
  });
}
