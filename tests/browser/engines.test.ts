import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, test, vi } from 'vitest';
import { complete, place } from '../../server/host/place.ts';
import { ipAddresses } from '../../tools/start/phones.ts';
import type { ServedClient } from '../../tools/start/serve.ts';
import { engines, openReady, serveWith } from '../harness/engines.ts';
import { TestServers } from '../harness/servers.ts';

/** The client, with servers that a browser reaches as it would any other. */
let client: ServedClient;
let web: Server;

/** Serves the client, but refuses each browser's first request for the code of the page, and for that of the panels. */
function busyServer(): Server {
  const refused = new Set<string>();
  return createServer(async ({ url = '', headers }, answer) => {
    const asked = `${/main\.ts|panels-/.exec(url)} ${headers['user-agent']}`;
    const isBusy = !asked.startsWith('null') && !refused.has(asked);
    refused.add(asked);
    const file = await fetch(new URL(url, client.address));
    answer.writeHead(isBusy ? 503 : file.status, { 'Content-Type': file.headers.get('Content-Type') ?? '' });
    answer.end(Buffer.from(await file.arrayBuffer()));
  });
}

beforeAll(async () => {
  const { game } = new TestServers();
  for (const name of Object.keys(engines)) game.act(name.toLowerCase(), place(complete));
  client = await serveWith(game);
  web = busyServer().listen();
});
afterAll(() => {
  web?.close();
  return client?.close();
});

/** Runs in the page: notes what is said, and finds where to touch a node of the panel in front. */
const prepare = `(async () => {
  const [{ stage }, { game }] = await Promise.all([import('/src/engine/index.ts'), import('/src/core/game.ts')]);
  const said = [];
  speechSynthesis.speak = (utterance) => {
    said.push(utterance.text);
    setTimeout(() => utterance.onend?.());
  };
  const front = () => game.PanelManager.curCtrl;
  const inside = (node, name) => node?.nodes[name] ?? node?.child(name);
  const placeOf = (path) => {
    const node = path.split('.').reduce(inside, front()?.panel);
    if (!node) return;
    const { x, y } = node.toStage(node.width / 2, node.height / 2);
    const { left, top, width } = document.querySelector('canvas').getBoundingClientRect();
    const scale = width / stage.width;
    for (let hit = stage.root.hit(x, y); hit; hit = hit.parentNode)
      // On a slow machine the bars of the town have slid away by now. A tap at the edge brings them back.
      if (hit === node) return [Math.round(left + x * scale), Math.max(1, Math.round(top + y * scale))];
  };
  Object.assign(window, { game, said, front, placeOf });
})()`;

const isFront = (panel: string) => `front()?.name === '${panel}'`;

/** The steps by sight to the name, and on from there: what is touched, and what shows that it worked. */
const toName = [
  ['Agreement.Bottom.ConfirmButton', "placeOf('TempLogin.TextInput')"],
  ['TempLogin.TextInput', "document.activeElement.tagName === 'INPUT'"],
] as const;
const onward = [
  ['TempLogin.LoginBtn', "placeOf('Main.StartBtn')"],
  ['Main.StartBtn', isFront('MainUI')],
  ['BottomUI.Bg.List_1.4.Button_List_1', "placeOf('BottomUI.ButtonBox.List_2.7.Button_List_2')"],
  ['BottomUI.ButtonBox.List_2.7.Button_List_2', isFront('Setting')],
  ['Setting.BackButton', isFront('MainUI')],
  ['TopUI.EyeBtn', isFront('Dialog')],
  ['TextBox.Confirm', "said.includes('You now play by ear')"],
] as const;

/** Runs in the page: sends a request and freezes, as a slow phone does, until long after the reply. */
const stall = `(() => {
  game.SenderService.C2S_MetronomeGame_Open();
  for (const end = performance.now() + 10_000; performance.now() < end; );
})()`;

/** In the page: whether the needle of the game is near the middle. */
const swings = "Math.abs(front().panel.find('Box.Arrow')?.angle) < 45";

test.concurrent.each(Object.entries(engines))(
  '%s plays by sight and by ear',
  { timeout: 300_000 },
  async (name, start) => {
    const browser = await start();
    const until = <T>(expression: string, timeout = 60_000) =>
      vi.waitUntil(() => browser.run<T>(expression), { timeout, interval: 100 });
    const heard = (words: RegExp) => `said.some((text) => ${words}.test(text))`;
    /** Waits a little. If it doesn't happen, the step is tried again. */
    const perhaps = (done: string) => until(done, 3000).catch(() => false);
    const follow = async (way: readonly (readonly [string, string])[]) => {
      for (const [name, done] of way)
        for (;;) {
          const next = await until<true | [number, number]>(`!!(${done}) || placeOf('${name}')`);
          if (next === true) break;
          // On a busy machine a tap may last as long as a press, which does something else.
          await browser.tap(...next);
          await perhaps(done);
        }
    };
    try {
      const { port } = web.address() as AddressInfo;
      // As a phone reaches it: without encryption browsers lack some parts at any address but this machine's own.
      const [machine = 'localhost'] = ipAddresses();
      await openReady(browser, `http://${machine}:${port}/?ai=pannock_oversea&vemo_language=en`);
      await browser.tap(180, 390);
      await browser.run(prepare);
      await follow(toName);
      await browser.type(name);
      await browser.type('Enter');
      await follow(onward);

      await until(heard(/^Your Profile/));
      await browser.type('ArrowRight');
      await until(heard(/^Town/));
      await browser.run(stall);
      await browser.run("void front().openOver('SelectGame', [101])");
      await until(heard(/^Arrow,/));
      // A choice before the words were heard out is refused.
      for (const words of [/^Beginner,/, /^Double tap to play/, /hear the chime/])
        do await browser.type('Enter');
        while (!(await perhaps(heard(words))));
      await until(swings);
      await browser.tap(180, 390);
      await until(heard(/^(Hit|Missed), .*2 rounds to go/));
    } finally {
      await browser.close();
    }
  },
);
