import { game, service } from '../core/game.ts';
import { C2SMsgDefine, type Requests } from './proto.gen.ts';

/** One operation a request, named like it. */
export type SenderService = { readonly [K in keyof Requests]: (record: Partial<Requests[K]>) => void };

declare module '../core/game.ts' {
  interface Game {
    SenderService: SenderService;
  }
}
service(
  'SenderService',
  () =>
    Object.fromEntries(
      Object.entries(C2SMsgDefine).map(([name, id]) => [
        name,
        (record: object) => game.WebSocketManager.sendProto(id, record),
      ]),
    ) as unknown as SenderService,
);
