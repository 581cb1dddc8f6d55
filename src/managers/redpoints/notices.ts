import * as rules from './rules.ts';

type Rule = (about?: never) => boolean;

interface Notice {
  readonly isDue: Rule;
  /** The notice is about something that could be done, not about something that waits. */
  readonly isQuiet: boolean;
  /** The number by which `checkRedPoint` knows it, too. */
  readonly id?: number;
}

/** Something is finished and waits for the player: a red dot, which goes out once it has been collected. */
const waits = (isDue: Rule, id?: number): Notice => ({ isDue, isQuiet: false, id });

/** Something could be done: a small green arrow. */
const could = (isDue: Rule, id?: number): Notice => ({ isDue, isQuiet: true, id });

/** All notices for players. A new one needs no number. */
export const notices = {
  skin: could(rules.checkRoleImageRedPoint, 1), // a new skin
  head: could(rules.checkRoleHeadRedPoint, 2), // a new head image
  frame: could(rules.checkRoleHeadFrameRedPoint, 3), // a new head frame
  bubble: could(rules.checkChatBubbleRedPoint, 4), // a new chat bubble
  levelReward: waits(rules.checkLevelRewardRedPoint, 5), // the reward of a level
  nextStage: waits(rules.checkLevelBreakthroughRedPoint, 6), // the role can go on to its next stage
  cardLevel: could(rules.checkCardUpgradeRedPoint, 9), // a card can gain a level
  cardStar: could(rules.checkCardStarRedPoint, 10), // a card can gain a star
  recruit: could(rules.checkCardRecruitRedPoint, 11), // a card can be had
  cardStory: waits(rules.checkCardStoryRewardRedPoint, 12), // the reward of a card's story
  mail: waits(rules.checkMailReceiveRedPoint, 13), // a letter brings something
  newBuilding: could(rules.checkBuildingUnlockRedPoint, 14), // a new kind of building
  construction: could(rules.checkBuildingBuildRedPoint, 15), // a building can be built
  dayReward: waits(rules.checkPersonalOrderRewardRedPoint, 16), // the day's reward for goods orders
  shipLoad: could(rules.checkShipOrderDemandRedPoint, 17), // a ship's order can be filled
  shipReward: waits(rules.checkShipOrderRewardRedPoint, 18), // a ship is back with its reward
  orderHelp: waits(rules.checkNewOrderHelpRecordRedPoint, 19), // a friend has helped with an order
  shop: could(rules.checkCommonShopRedPoint, 20), // a shop to look at today
  closingShop: could(rules.checkTimeLimitShopRedPoint, 21), // a shop that closes soon
  pedlar: could(rules.checkMysteriousShopRedPoint, 22), // the mysterious shop to look at today
  recharge: could(rules.checkRechargeRedPoint, 23), // the recharge panel to look at today
  story: could(rules.checkPlotTaskRedPoint, 24), // a story task can be done
  bought: could(rules.checkBuyItemRedPoint, 25), // a bought item to look at
  applicant: waits(rules.checkFriendApplyRedPoint, 26), // somebody asks for friendship
  worship: could(rules.checkWorshipRedPoint, 27), // the first of a board can be worshipped
  land: could(rules.checkTerrainUnlockRedPoint, 28), // a plot of land can be unlocked
  energy: could(rules.checkEnergyFullRedPoint, 29), // the energy is full
  firstMaker: waits(rules.checkFirstRecipeRewardRedPoint, 31), // the first maker of a product can be congratulated
  careerLevel: could(rules.checkCareerBreakthroughRedPoint, 32), // a career can gain a level
  visitor: could(rules.checkVisitTaskRedPoint, 33), // a visitor's task can go on
  album: waits(rules.checkAlbumRedPoint, 34), // the reward of an album page
  usable: could(rules.checkUseItemRedPoint, 35), // an item that can be used
  buildingLevel: could(rules.checkBuildingUpgradeRedPoint, 36), // a building can gain a level
  tiers: waits(() => rules.checktTotalChargeRedPoint() || rules.checkTotalCostReadPoint(), 37), // one of the next two
  topUp: waits(rules.checktTotalChargeRedPoint, 38), // a reward for recharging
  spending: waits(rules.checkTotalCostReadPoint, 39), // a reward for spending
  study: could(rules.checkStudyRedPoint, 40), // a study can begin, or another one after it
  studyOver: waits(rules.isStudyOver), // a study has finished
  skillGame: could(rules.checkMiniGameRedPoint, 41), // a skill game can be played
  recipe: could(rules.checkRecipeUnlockRedPoint, 42), // a recipe can be researched
  outings: could(rules.checkOutDoorsRedPoint, 43), // one of the next three, out of doors
  meal: waits(rules.isMealReady), // a meal is ready
  bountyOver: waits(rules.isBountyOver), // a bounty task has ended
  bounty: could(rules.canStartBounty), // a bounty task can be started
  signIn: waits(rules.checkSevenDaySignRedPoint, 44), // the sign-in of today, or an extra reward for it
  ribbon: waits(rules.checkBuildingClipColorRedPoint, 45), // a building is finished and waits for its ribbon to be cut
  specials: could(rules.checkWonderfulActivityRedPoint, 46), // the list of activities to look at
  cycleTask: waits(rules.checkCycleTaskRedPoint, 47), // the reward of a daily or weekly task
} as const satisfies Readonly<Record<string, Notice>>;

export type NoticeName = keyof typeof notices;

const names = new Map(Object.entries(notices).map(([name, { id }]) => [id, name as NoticeName]));

export const noticeName = (notice: NoticeName | number): NoticeName | undefined =>
  typeof notice === 'number' ? names.get(notice) : notice;
