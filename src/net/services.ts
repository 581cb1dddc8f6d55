import { type Made, register } from '../core/game.ts';
import { HttpManager } from './HttpManager.ts';
import { senderService } from './SenderService.ts';
import { WebSocketManager } from './WebSocketManager.ts';

/** The services of this room. Each is made when it is first asked for. */
const services = {
  HttpManager: () => new HttpManager(),
  SenderService: senderService,
  WebSocketManager: () => new WebSocketManager(),
};
register(services);

declare module '../core/game.ts' {
  interface Game extends Made<typeof services> {}
}
