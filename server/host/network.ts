import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { type AddressInfo, BlockList } from 'node:net';
import { networkInterfaces } from 'node:os';
import { text as read } from 'node:stream/consumers';
import { type WebSocket, WebSocketServer } from 'ws';
import { clock } from '../../src/engine/clock.ts';
import type { GameServer, Link } from './server.ts';
import { answerWeb } from './web.ts';

/** Only pages of this machine may connect, and programs, which name no page. */
function isOwn({ headers: { origin } }: IncomingMessage): boolean {
  return !origin || /^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(origin);
}

/**
 * A phone's page calls this machine by the name under which the phone has found the page. Only IP addresses and the
 * names of a home network count: any site on the web could make its own name lead here.
 */
function isNear({ headers: { origin = '', host = '' } }: IncomingMessage): boolean {
  const [, name] = /^http:\/\/([\d.]+|\[.+\]|[\w-]+(?:\.local)?)(?::\d+)?$/.exec(origin) ?? [];
  return name === host.replace(/:\d+$/, '');
}

/** These addresses exist only inside networks, so nobody on the web can call from one of them. */
const inner = ['10.0.0.0/8', '100.64.0.0/10', '127.0.0.0/8', '169.254.0.0/16', '172.16.0.0/12', '192.168.0.0/16'];

/** Whether a caller is in a network of this machine, which the whole web can reach if no router stands before it. */
export function isInside(caller: string, interfaces = networkInterfaces()): boolean {
  const own = Object.values(interfaces).flatMap((places = []) => places);
  const networks = new BlockList();
  for (const network of [...inner, ...own.flatMap(({ family, cidr }) => (family === 'IPv4' && cidr) || [])]) {
    const [number = '', bits] = network.split('/');
    networks.addSubnet(number, Number(bits));
  }
  return networks.check(caller);
}

/** No request is longer than this, in bytes. */
const LONGEST = 65_536;

/** A client with more unread bytes is disconnected. */
const MOST_UNREAD = 1_000_000;

/** Milliseconds between two pings. A client that hasn't answered one by the next is gone, though its socket never closed. */
const PULSE = 30_000;

/** Closes the socket of a client that is gone, so that its player doesn't stay online. */
function watch(socket: WebSocket): void {
  let isThere = true;
  const stop = clock.every(PULSE, () => {
    if (!isThere) return socket.terminate();
    isThere = false;
    socket.ping();
  });
  socket.on('pong', () => {
    isThere = true;
  });
  socket.on('close', stop);
}

/** Whether a web request is too long, or doesn't state its length. */
const isTooLong = ({ headers }: IncomingMessage): boolean =>
  'transfer-encoding' in headers || Number(headers['content-length'] ?? 0) > LONGEST;

async function answerRequest({ world }: GameServer, request: IncomingMessage, answer: ServerResponse): Promise<void> {
  const { method, url = '', headers } = request;
  if (headers.origin) answer.setHeader('Access-Control-Allow-Origin', headers.origin);
  answer.setHeader('Access-Control-Allow-Headers', 'content-type');
  if (method === 'OPTIONS') return void answer.writeHead(204).end();
  if (isTooLong(request)) return void answer.writeHead(413).end();
  const { status, text } = answerWeb(world, url, await read(request));
  answer.writeHead(status, { 'Content-Type': 'text/plain; charset=utf-8' }).end(text);
}

/** Accepts the clients of this machine, or of its whole network, by web requests and by sockets. Returns the port. */
export function listen(server: GameServer, port: number, toAll = false): Promise<number> {
  const isWelcome = (request: IncomingMessage) =>
    toAll ? isInside(request.socket.remoteAddress ?? '') && (isOwn(request) || isNear(request)) : isOwn(request);
  const web = createServer((request, answer) => {
    if (!isWelcome(request)) return void answer.writeHead(403).end();
    // A caller may hang up in the middle of a request.
    answerRequest(server, request, answer).catch(console.log);
  });
  const sockets = new WebSocketServer({
    server: web,
    path: '/ws',
    maxPayload: LONGEST,
    // After each request it is everybody else's turn, however many a program sends at once.
    allowSynchronousEvents: false,
    verifyClient: ({ req }: { req: IncomingMessage }) => isWelcome(req) && server.takesCalls,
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
    watch(socket);
    server.connect(link);
  });

  return new Promise((resolve, reject) => {
    sockets.on('error', reject);
    web.listen(port, toAll ? '0.0.0.0' : '127.0.0.1', () => resolve((web.address() as AddressInfo).port));
  });
}
