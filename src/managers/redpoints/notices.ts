import * as rules from './rules.ts';

/** All that a player can be told of, and the rule that says whether it is so. 7, 8 and 30 are free. */
export const notices: Readonly<Record<number, (about?: never) => boolean>> = {
  1: rules.checkRoleImageRedPoint, // a new skin
  2: rules.checkRoleHeadRedPoint, // a new head image
  3: rules.checkRoleHeadFrameRedPoint, // a new head frame
  4: rules.checkChatBubbleRedPoint, // a new chat bubble
  5: rules.checkLevelRewardRedPoint, // the reward of a level
  6: rules.checkLevelBreakthroughRedPoint, // the role can go on to its next stage
  9: rules.checkCardUpgradeRedPoint, // a card can gain a level
  10: rules.checkCardStarRedPoint, // a card can gain a star
  11: rules.checkCardRecruitRedPoint, // a card can be had
  12: rules.checkCardStoryRewardRedPoint, // the reward of a card's story
  13: rules.checkMailReceiveRedPoint, // a letter brings something
  14: rules.checkBuildingUnlockRedPoint, // a new kind of building
  15: rules.checkBuildingBuildRedPoint, // a building can be built
  16: rules.checkPersonalOrderRewardRedPoint, // the day's reward for goods orders
  17: rules.checkShipOrderDemandRedPoint, // a ship's order can be filled
  18: rules.checkShipOrderRewardRedPoint, // a ship is back with its reward
  19: rules.checkNewOrderHelpRecordRedPoint, // a friend has helped with an order
  20: rules.checkCommonShopRedPoint, // a shop to look at today
  21: rules.checkTimeLimitShopRedPoint, // a shop that closes soon
  22: rules.checkMysteriousShopRedPoint, // the mysterious shop to look at today
  23: rules.checkRechargeRedPoint, // the recharge panel to look at today
  24: rules.checkPlotTaskRedPoint, // a story task can be done
  25: rules.checkBuyItemRedPoint, // a bought item to look at
  26: rules.checkFriendApplyRedPoint, // somebody asks for friendship
  27: rules.checkWorshipRedPoint, // the first of a board can be worshipped
  28: rules.checkTerrainUnlockRedPoint, // a plot of land can be unlocked
  29: rules.checkEnergyFullRedPoint, // the energy is full
  31: rules.checkFirstRecipeRewardRedPoint, // the first maker of a product can be congratulated
  32: rules.checkCareerBreakthroughRedPoint, // a career can gain a level
  33: rules.checkVisitTaskRedPoint, // a visitor's task can go on
  34: rules.checkAlbumRedPoint, // the reward of an album page
  35: rules.checkUseItemRedPoint, // an item that can be used
  36: rules.checkBuildingUpgradeRedPoint, // a building can gain a level
  37: () => rules.checktTotalChargeRedPoint() || rules.checkTotalCostReadPoint(), // one of the next two
  38: rules.checktTotalChargeRedPoint, // a reward for recharging
  39: rules.checkTotalCostReadPoint, // a reward for spending
  40: rules.checkStudyRedPoint, // a study can begin or has finished
  41: rules.checkMiniGameRedPoint, // a skill game can be played
  42: rules.checkRecipeUnlockRedPoint, // a recipe can be researched
  43: rules.checkOutDoorsRedPoint, // something waits out of doors
  44: rules.checkSevenDaySignRedPoint, // the sign-in of today, or an extra reward for it
  45: rules.checkBuildingClipColorRedPoint, // a building is finished and waits for its ribbon to be cut
  46: rules.checkWonderfulActivityRedPoint, // the list of activities to look at
  47: rules.checkCycleTaskRedPoint, // the reward of a daily or weekly task
};

/**
 * What merely could be done has a small green arrow. The red dot is for what is finished and waits for the player,
 * so that it goes out once everything has been collected.
 */
export const quiet: ReadonlySet<number> = new Set([
  ...[1, 2, 3, 4, 25, 35], // new things
  ...[9, 10, 11, 14, 15, 28, 32, 36, 42], // what can grow, be built or be learned
  ...[17, 24, 27, 29, 33, 40, 41], // what can be begun
  ...[20, 21, 22, 23, 46], // what can be looked at
]);
