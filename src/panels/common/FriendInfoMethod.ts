import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { portrait, uiPicture } from '../../core/uiPicture.ts';
import { accented, buildingName, entry, type FocusItem, nameOf, spoken, stageName, text } from '../../core/words.ts';
import { escapeText, type Node } from '../../engine/index.ts';
import type { S2C_Role_Detail } from '../../net/proto.gen.ts';
import { Relation } from '../../rules/friends.ts';

type Player = S2C_Role_Detail;
type House = Player['building_list'][number];
type Craft = Player['profession_info'][number];

/** The distance of each of two buttons from the middle. */
const BESIDE = 155;

export const isBlocked = ({ roleId }: Player): boolean =>
  game.FriendManager.getBlacklist().some((player) => player.roleId === roleId);

const isOwn = ({ roleId }: Player): boolean => roleId === game.RoleManager.getRoleId();

const buildingOf = ({ building_id }: House) => game.JsonTool.getExcelData('Building', building_id);

const stageOf = ({ profession_level, profession }: Craft) =>
  game.CareerManager.getCareerLvDataByLvAndId(profession_level, profession);

const skinOf = ({ imageId }: Player) => game.JsonTool.getExcelData('RoleDecoration', imageId);

const titleOf = ({ breakthrough_level }: Player): string =>
  stageName(game.JsonTool.getExcelData('RoleBreakthroughLevelCfg', breakthrough_level)?.epithetId);

/** Draws the card of a player, and makes the spoken entries. */
export class FriendInfoMethod extends PanelMethod {
  static initUI(root: RootOf<'FriendInfo'>, player: Player, relation: Relation): void {
    fill(root.find('FriendInfo'), {
      'Title.Label': text(relation === Relation.Friend ? Show.friendTitle : Show.playerCard),
      Name: escapeText(player.name),
      'Info.Uid': text(Show.playerNumber, player.roleId),
      'Info.Score': text(Show.playerTotalScore, game.StringUtil.formatNumber(player.totalScore)),
      'Info.Vip': text(Show.contribution, game.StringUtil.formatNumber(player.contribute)),
      'Level.FontClip': String(player.level),
      'LevelName.Label': titleOf(player),
      'HeadFrame.Head': portrait(skinOf(player)?.imageId),
      'Career.Label': text(Show.theirCrafts),
      'Career.List_1': player.profession_info.map((craft) => ({
        Name: String(craft.profession_level),
        Image: uiPicture(stageOf(craft)?.itemId ?? 0),
      })),
      'Building.Label': text(Show.theirBuildings),
      'Building.List_2': player.building_list.map((house) => ({
        Label: `${buildingName(house.building_id)}\n${text(Show.buildingLevel, accented(house.level)).trim()}`,
        Building: game.JsonTool.getExcelData('ResourceBuilding', buildingOf(house)?.imageId ?? 0)?.url ?? '',
      })),
    });
    FriendInfoMethod.initButtons(root, player, relation);
  }

  static initButtons(root: RootOf<'FriendInfo'>, player: Player, relation: Relation): void {
    const isFriend = relation === Relation.Friend;
    const box = root.find('FriendInfo');
    const confirm = box.child('ConfirmBtn') as Node;
    fill(box, {
      ConfirmBtn: {
        visible: isFriend || (relation === Relation.Stranger && !isOwn(player)),
        label: text(isFriend ? Show.write : Show.addFriend),
        layout: { ...confirm.layout, centerX: isFriend ? BESIDE : 0 },
      },
      CancelBtn: { visible: isFriend, label: text(Show.remove) },
      ShieldBtn: { visible: isFriend && !isBlocked(player) },
    });
    for (const area of ['info1Button', 'info2Button', 'info3Button', 'info4Button'])
      fill(box, { [area]: { visible: game.AccessHandler.isAccessibility } });
  }

  static initFirstListByA11y(player: Player, relation: Relation): FocusItem[] {
    const facts = [
      entry('BaseInfo', FriendInfoMethod.baseInfo(player)),
      entry('CareerInfo', FriendInfoMethod.careerInfo(player)),
      entry('BuildingInfo', FriendInfoMethod.buildingInfo(player)),
    ];
    if (relation === Relation.Stranger && !isOwn(player)) return [...facts, entry('ConfirmBtn', spoken(Say.addFriend))];
    if (relation !== Relation.Friend) return facts;
    const shield = isBlocked(player) ? [] : [entry('ShieldBtn', spoken(Say.block))];
    return [...facts, entry('ConfirmBtn', spoken(Say.chat)), entry('CancelBtn', spoken(Say.removeFriend)), ...shield];
  }

  static baseInfo(player: Player): string {
    return [
      escapeText(player.name),
      spoken(Say.currentLevel, player.level),
      titleOf(player),
      spoken(Say.playerTotalScore, player.totalScore),
      spoken(Say.playerNumber, player.roleId),
      spoken(Say.contribution, player.contribute),
      nameOf(skinOf(player)),
    ].join(',');
  }

  static careerInfo({ profession_info: crafts }: Player): string {
    const each = crafts.map((craft) => {
      const name = stageName(game.JsonTool.getExcelData('RoleCareer', craft.profession)?.shortNameId);
      return [spoken(Say.levelOfCraft, craft.profession_level, name), stageName(stageOf(craft)?.nameId)].join(',');
    });
    return [spoken(Say.craftCount, crafts.length), ...each].join(',');
  }

  static buildingInfo({ building_list: houses }: Player): string {
    return [
      spoken(Say.buildingCount, houses.length),
      ...houses.map((house) => spoken(Say.buildingAtLevel, buildingName(house.building_id), house.level)),
    ].join(',');
  }
}
