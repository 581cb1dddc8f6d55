import type { CityParamInfo, systemMessage } from '../../src/net/proto.gen.ts';
import { CHANNEL, NEWS } from '../../src/rules/chat.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { rows } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';
import { listensTo } from './chat.ts';

type Facts = Partial<systemMessage> | Partial<CityParamInfo>;

declare module '../turn/role.ts' {
  interface Role {
    /** News about the player that the town hasn't heard yet. */
    news: { readonly about: number; readonly facts: Facts; readonly time: number }[];
  }
}

/**
 * Seconds until the town hears of something, and between two news. News interrupt the present speech, and a player who
 * has just found a recipe still has to finish it.
 */
const REST = 60;

function tell({ role, now }: Turn, about: number, facts: Facts): void {
  const time = Math.max(now, role.news.at(-1)?.time ?? 0) + REST;
  role.news.push({ about, facts, time });
}

/** Only every tenth level is worth news. */
const isRare = (level: number): boolean => level % 10 === 0;

function announceNext({ role, now, announce }: Turn): void {
  const { info, news } = role;
  const next = news.shift();
  const id = rows('SystemMessageCfg').find(({ eventType }) => eventType === next?.about)?.id;
  if (!next || !id) return;
  const facts = { ...next.facts, system_message_cfg_id: id, send_time: now };
  const isFor = listensTo(CHANNEL.news);
  if (next.about === NEWS.town || next.about === NEWS.townValue) {
    const city_param_info = whole<CityParamInfo>('CityParamInfo', { ...facts, role_name: info.name });
    announce('S2C_BroadcastCityMessage', { city_param_info }, isFor);
  } else {
    const who = { role_id: info.role_id, role_serverId: info.server_id, target_role_name: info.name };
    announce('S2C_SystemChat', { messageInfo: whole<systemMessage>('systemMessage', { ...facts, ...who }) }, isFor);
  }
}

/** News about the players' successes. */
export const news: Feature = {
  role: () => ({ news: [] }),

  due: [{ when: ({ news }) => news[0]?.time, happen: announceNext }],

  hears: {
    stage: (turn, breakthrough_level) => tell(turn, NEWS.stage, { breakthrough_level }),
    cardLevel(turn, card_id, card_level) {
      if (isRare(card_level)) tell(turn, NEWS.cardLevel, { card_id, card_level });
    },
    cardStar(turn, card_id, card_star_level) {
      if (isRare(card_star_level)) tell(turn, NEWS.cardStar, { card_id, card_star_level });
    },
    upgrade(turn, building_id, building_level) {
      if (isRare(building_level)) tell(turn, NEWS.building, { building_id, building_level });
    },
    firstMaker: (turn, recipe_cfg_id) => tell(turn, NEWS.recipe, { recipe_cfg_id }),
    // All players together need weeks for each of these.
    townValue: (turn, city_param_id, city_param_level) =>
      tell(turn, NEWS.townValue, { city_param_id, city_param_level }),
    townLevel: (turn, city_level) => tell(turn, NEWS.town, { city_level }),
  },
};
