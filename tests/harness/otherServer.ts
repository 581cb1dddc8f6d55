import type { Socket } from '../../src/engine/index.ts';
import { decode, encode } from '../../src/net/codec.ts';
import { type Answers, C2SMsgDefine, S2CMsgName } from '../../src/net/proto.gen.ts';

/** Replies that a client doesn't need. */
const idle: ReadonlySet<string> = new Set<keyof Answers>([
  'S2C_BroadcastShop',
  'S2C_BuyCardSkinImage',
  'S2C_CarveTapGame_Over',
  'S2C_ChangeCardSkinImage',
  'S2C_Chat',
  'S2C_CommonShopInfo',
  'S2C_DistractingGame_Update',
  'S2C_FlopGame_Init',
  'S2C_FlopGame_Update',
  'S2C_GetCardSkinImagePackage',
  'S2C_MetronomeGame_Update',
  'S2C_NoticeRemind',
  'S2C_OrdersTaskReward',
  'S2C_Research_SetPlayStatus',
  'S2C_RewardShown',
  'S2C_SingleDistractingGameInfo',
  'S2C_StartResearch',
  'S2C_UpdateRechargeAmount',
  'S2C_UseItem',
]);

/** Fields that only our own server sends. */
const added: { readonly [K in keyof Answers]?: Partial<Answers[K]> } = {
  S2C_ActivityLottery: { note: 0 },
  S2C_ActivityLotteryRecord: { activity_id: 0 },
  S2C_LimitLottery_Lottery: { note: 0 },
  S2C_OrdersHelpNotice: { help_role_name: '' },
  S2C_PushReward: { note: 0, card_id: 0, head_image_list: [], is_answer: false },
};

/**
 * Makes the server behave as somebody else's may: it leaves out what a client doesn't need and what only ours sends,
 * and rewards come before the replies.
 */
export function speakOtherwise(server: Socket): void {
  const send = server.send.bind(server);
  /** What one request has caused. */
  let told: { name: keyof Answers; frame: Uint8Array }[] = [];
  const sendAll = () => {
    const rewards = told.filter(({ name }) => name === 'S2C_PushReward');
    const others = told.filter((one) => !rewards.includes(one));
    const answer = others.findIndex(({ name }) => name.replace('S2C', 'C2S') in C2SMsgDefine);
    others.splice(answer < 0 ? others.length : answer, 0, ...rewards);
    for (const { frame } of others) send(frame);
    told = [];
  };
  server.send = (frame) => {
    const name = S2CMsgName[frame[0] ?? 0];
    if (!name || idle.has(name)) return;
    if (!told.length) queueMicrotask(sendAll);
    const body = encode(name, { ...decode(name, frame.subarray(4)), ...added[name] });
    told.push({ name, frame: Uint8Array.of(...frame.subarray(0, 4), ...body) });
  };
}
