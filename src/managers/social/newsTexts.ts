import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import { buildingName, nameOf, text } from '../../core/words.ts';
import type { CityParamInfo, systemMessage } from '../../net/proto.gen.ts';
import { NEWS } from '../../rules/chat.ts';
import { TOWN_VALUES } from '../../rules/things.ts';

/** The values after the player's name, by the kind of news. */
type Values<T> = Readonly<Record<number, (news: T) => unknown[]>>;

const cardName = (id: number): string => nameOf(game.JsonTool.findRow('Card', id));

const productName = (recipe: number): string =>
  nameOf(game.JsonTool.findRow('ItemCfg', game.JsonTool.findRow('RecipeCfg', recipe)?.itemId ?? 0));

const ofPlayers: Values<systemMessage> = {
  [NEWS.stage]: (news) => [news.breakthrough_level],
  [NEWS.cardLevel]: (news) => [cardName(news.card_id), news.card_level],
  [NEWS.cardStar]: (news) => [cardName(news.card_id), news.card_star_level],
  [NEWS.building]: (news) => [buildingName(news.building_id), news.building_level],
  [NEWS.recipe]: (news) => [productName(news.recipe_cfg_id)],
};

/** In the order of `TOWN_VALUES`. */
const valueNames = [Show.taste, Show.comfort, Show.joy] as const;

const ofTown: Values<CityParamInfo> = {
  [NEWS.town]: (news) => [news.city_level],
  [NEWS.townValue]: (news) => [text(valueNames[TOWN_VALUES.indexOf(news.city_param_id)] ?? 0), news.city_param_level],
};

/** Empty for news that this client doesn't know. */
function words<T extends { readonly system_message_cfg_id: number }>(news: T, player: string, values: Values<T>) {
  const row = game.JsonTool.findRow('SystemMessageCfg', news.system_message_cfg_id);
  const tell = row && values[row.eventType];
  return tell ? text(row.textId, player, ...tell(news)) : '';
}

export const playerNews = (news: systemMessage): string => words(news, news.target_role_name, ofPlayers);
export const townNews = (news: CityParamInfo): string => words(news, news.role_name, ofTown);
