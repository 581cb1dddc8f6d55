import { game } from '../core/game.ts';
import { C2SMsgDefine, type Requests } from './proto.gen.ts';

/** One operation for each request, with the request's name. Missing fields arrive as 0, false or empty. */
export type SenderService = { readonly [K in keyof Requests]: (record?: Partial<Requests[K]>) => void };

const sender =
  (id: number) =>
  (record: object = {}) =>
    game.WebSocketManager.sendProto(id, record);

export const senderService = () =>
  Object.fromEntries(Object.entries(C2SMsgDefine).map(([name, id]) => [name, sender(id)])) as unknown as SenderService;
