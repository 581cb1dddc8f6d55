import type { Feature } from '../turn/feature.ts';
import { activityLottery } from './activityLottery.ts';
import { arranging } from './arranging.ts';
import { bounties } from './bounties.ts';
import { buildingRewards } from './buildingRewards.ts';
import { buildings } from './buildings.ts';
import { cards } from './cards.ts';
import { careers } from './careers.ts';
import { chat } from './chat.ts';
import { construction } from './construction.ts';
import { creation } from './creation.ts';
import { cycleTasks } from './cycleTasks.ts';
import { days } from './days.ts';
import { developer } from './developer.ts';
import { energy } from './energy.ts';
import { entering } from './entering.ts';
import { favour } from './favour.ts';
import { friendGifts } from './friendGifts.ts';
import { friendShop } from './friendShop.ts';
import { friends } from './friends.ts';
import { giftCodes } from './giftCodes.ts';
import { guide } from './guide.ts';
import { help } from './help.ts';
import { items } from './items.ts';
import { levels } from './levels.ts';
import { limitLottery } from './limitLottery.ts';
import { looks } from './looks.ts';
import { mails } from './mails.ts';
import { mapEvents } from './mapEvents.ts';
import { news } from './news.ts';
import { orders } from './orders.ts';
import { packs } from './packs.ts';
import { privileges } from './privileges.ts';
import { production } from './production.ts';
import { profile } from './profile.ts';
import { ranks } from './ranks.ts';
import { recharge } from './recharge.ts';
import { school } from './school.ts';
import { scores } from './scores.ts';
import { ships } from './ships.ts';
import { shops } from './shops.ts';
import { signIn } from './signIn.ts';
import { skillGames } from './skillGames.ts';
import { spending } from './spending.ts';
import { staffing } from './staffing.ts';
import { stall } from './stall.ts';
import { stories } from './stories.ts';
import { synthesis } from './synthesis.ts';
import { tasks } from './tasks.ts';
import { townHelp } from './townHelp.ts';
import { townIndex } from './townIndex.ts';
import { visits } from './visits.ts';
import { winnings } from './winnings.ts';

/** All features. If several react to the same event, they do so in this order. */
export const features: readonly Feature[] = [
  entering,
  creation,
  profile,
  looks,
  guide,
  energy,
  days,
  levels,
  items,
  mails,
  signIn,
  activityLottery,
  careers,
  school,
  cards,
  buildings,
  arranging,
  construction,
  buildingRewards,
  production,
  staffing,
  scores,
  tasks,
  stories,
  visits,
  friends,
  friendGifts,
  friendShop,
  chat,
  news,
  cycleTasks,
  help,
  townHelp,
  orders,
  ships,
  favour,
  bounties,
  ranks,
  skillGames,
  mapEvents,
  recharge,
  shops,
  stall,
  giftCodes,
  developer,
  privileges,
  packs,
  spending,
  synthesis,
  limitLottery,
  townIndex,
  winnings,
];
