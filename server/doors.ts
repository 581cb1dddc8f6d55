import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text as read } from 'node:stream/consumers';
import { WebSocketServer } from 'ws';
import type { GameServer, Link } from './server.ts';
import { answerWeb } from './web.ts';

/** Pages of this machine may call, and programs, which name no page. */
function isOwn({ headers: { origin } }: IncomingMessage): boolean {
  return !origin || /^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(origin);
}

/** No request has as many bytes. */
const LONGEST = 65_536;

/** So many bytes wait for a client that doesn't read them; then it is cut off. */
const MOST_UNREAD = 1_000_000;

/** Whether a web request has too many bytes, or doesn't say how many. */
const isTooLong = ({ headers }: IncomingMessage): boolean =>
  'transfer-encoding' in headers || Number(headers['content-length'] ?? 0) > LONGEST;

async function answerRequest({ world }: GameServer, request: IncomingMessage, answer: ServerResponse): Promise<void> {
  const { method, url = '', headers } = request;
  if (!isOwn(request)) return void answer.writeHead(403).end();
  if (headers.origin) answer.setHeader('Access-Control-Allow-Origin', headers.origin);
  answer.setHeader('Access-Control-Allow-Headers', 'content-type');
  if (method === 'OPTIONS') return void answer.writeHead(204).end();
  if (isTooLong(request)) return void answer.writeHead(413).end();
  const { status, text } = answerWeb(world, url, await read(request));
  answer.writeHead(status, { 'Content-Type': 'text/plain; charset=utf-8' }).end(text);
}

/** Lets the clients of this machine in, by web requests and by sockets. Answers the port. */
export function openDoors(server: GameServer, port: number): Promise<number> {
  // A caller may hang up in the middle of a request.
  const web = createServer((request, answer) => void answerRequest(server, request, answer).catch(console.log));
  const sockets = new WebSocketServer({
    server: web,
    path: '/ws',
    maxPayload: LONGEST,
    verifyClient: ({ req }: { req: IncomingMessage }) => isOwn(req) && server.takesCalls,
  });
  sockets.on('connection', (socket) => {
    const link: Link = {
      onMessage() {},
      onClose() {},
      send(frame) {
        socket.send(frame);
        if (socket.bufferedAmount > MOST_UNREAD) socket.terminate();
      },
      close: () => socket.close(),
    };
    socket.on('message', (frame) => link.onMessage(frame as Buffer));
    socket.on('close', () => link.onClose());
    socket.on('error', console.log);
    server.connect(link);
  });

  return new Promise((resolve, reject) => {
    sockets.on('error', reject);
    web.listen(port, '127.0.0.1', () => resolve((web.address() as AddressInfo).port));
  });
}
