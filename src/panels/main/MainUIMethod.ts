import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import { aside, fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { currencyPicture, portrait, uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import { DESIGN, escapeText, type Node, stage } from '../../engine/index.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import type { ChatMessage } from '../../managers/social/chatHistory.ts';
import type { View } from '../../map/DragHandler.ts';
import { CHANNEL } from '../../rules/chat.ts';
import { FEATURE } from '../../rules/features.ts';
import { COINS, ENERGY, GEMS } from '../../rules/things.ts';
import { countUp } from '../shared/countUp.ts';
import { bottom, box, left, type MainButton, right } from './buttons.ts';
import { energyWords } from './finding.ts';
import { initMainTaskUI } from './mainTask.ts';

/** The height of the box around the rows of buttons. */
const AROUND_BOX = 84;

/** The width of the score's plate beyond its digits. */
const AFTER_SCORE = 30;

/** The height of a line of the chat, and the room around the lines. */
const LINE = 34;
const AROUND_CHAT = 24;

/** The distance of the player and the purse from the upper edge, also on long phones. */
const TOP = 64;

/** What lies over the town. */
const bars = [
  'TopUI.Chat.Plate',
  'TopUI.EyeBtn',
  'LeftUI.RoleBox',
  'LeftUI.List_6',
  'RightUI.Currency',
  'RightUI.BigIndex',
  'RightUI.List_5',
  'BottomUI.Bg',
  'BottomUI.TaskBox',
  'BottomUI.ButtonBox',
];

/** The name of a channel of the chat. */
const channels: Readonly<Record<number, number>> = {
  [CHANNEL.town]: Show.townChannel,
  [CHANNEL.news]: Show.news,
  [CHANNEL.letters]: Show.letter,
};

const isSeen = ({ isThere, isSeen }: MainButton): boolean => (isThere?.() ?? true) && (isSeen?.() ?? true);

const cells = (buttons: Readonly<Record<string, MainButton>>) =>
  Object.values(buttons)
    .filter(isSeen)
    .map((data) => ({ Image: uiPicture(data.picture), Name: text(data.name), index: data.index, data }));

function chatLine(line: ChatMessage): string {
  const words = escapeText(line.content);
  const channel = channels[line.chatType];
  if (!channel) return words;
  const said = line.type ? words : text(Show.labelled, escapeText(line.name), words);
  return text(Show.channelTag, text(channel)) + said;
}

export class MainUIMethod {
  static readonly initMainTaskUI = initMainTaskUI;

  /** Moves the nodes at the sides and above to the edges of the screen, away from the houses. */
  static spread(root: RootOf<'MainUI'>, isShown: boolean): void {
    const y = TOP - Math.max(stage.height - DESIGN.height, 0) / 2;
    fill(root, {
      TopUI: { x: -aside(), width: DESIGN.width + 2 * aside() },
      'LeftUI.RoleBox': { y },
      'RightUI.Currency': { y },
    });
    PanelMethod.spreadUI(root, isShown);
  }

  /** The parts of the screen under which the town doesn't show. */
  static barsOver(root: RootOf<'MainUI'>): View[] {
    return bars.flatMap((path) => {
      const bar = root.find(path) as Node;
      if (!bar.visible) return [];
      const [from, to] = [bar.toStage(0, 0), bar.toStage(bar.width, bar.height)];
      return { left: from.x, top: from.y, right: to.x, bottom: to.y };
    });
  }

  static initUI(root: RootOf<'MainUI'>): void {
    fill(root, { 'BottomUI.Bg.List_1': cells(bottom), 'RightUI.List_5': cells(right) });
    MainUIMethod.initCurrency(root);
    MainUIMethod.initRoleUI(root);
    MainUIMethod.initActivityList(root);
    MainUIMethod.initChat(root);
    initMainTaskUI(root);
  }

  /** Draws the parts that don't change during a game. */
  static initOtherUI(root: RootOf<'MainUI'>): void {
    fill(root, {
      'RightUI.BigIndex.Label': text(Show.town),
      'RightUI.LogoutBtn': { visible: game.LoginManager.isReview },
    });
  }

  static initActivityList(root: RootOf<'MainUI'>): void {
    fill(root, { 'LeftUI.List_6': cells(left).map((cell) => ({ ...cell, Name_1: cell.Name })) });
  }

  static initButtonBoxUI(root: RootOf<'MainUI'>, show: boolean): void {
    // The hand at the task would look out from behind the box.
    fill(root, { 'BottomUI.ButtonBox': { visible: show }, 'BottomUI.TaskBox.Cursor_Hand': { alpha: show ? 0 : 1 } });
    if (!show) return;
    fill(root, { 'BottomUI.ButtonBox.List_2': cells(box) });
    const rows = root.find('BottomUI.ButtonBox.List_2').height;
    fill(root, { 'BottomUI.ButtonBox': { height: rows + AROUND_BOX } });
  }

  static initCurrency(root: RootOf<'MainUI'>): void {
    const isSold = checkFunctionOpen(FEATURE.recharge);
    const purse = root.find('RightUI.Currency');
    fill(purse, {
      'Image_1.Image': currencyPicture(COINS),
      'Image_2.Image': currencyPicture(GEMS),
      'Image_2.Logo': { visible: isSold },
      'Image_2.RechargeBtn': { visible: isSold },
    });
    const short = (count: number) => game.StringUtil.formatNumber(count);
    countUp(purse.find('Image_1.Label'), game.ItemManager.getCurrencyCount(COINS), short);
    countUp(purse.find('Image_2.Label'), game.ItemManager.getCurrencyCount(GEMS));
  }

  static initRoleUI(root: RootOf<'MainUI'>): void {
    const { RoleManager: role, JsonTool: tables } = game;
    const frame = tables.getExcelData('RoleHeadFrame', role.getFrameId());
    const head = tables.getExcelData('RoleHead', role.getHeadId());
    const roleBox = root.find('LeftUI.RoleBox');
    fill(roleBox, {
      'Image_1.Image': uiPicture(Picture.score),
      'Image_1.Label': role.getScoreByType(1),
      'Image_2.Image': currencyPicture(ENERGY),
      'Image_2.Label': energyWords(),
      Bottom: uiPicture(frame?.bgId ?? 0),
      'Bottom.Frame': uiPicture(frame?.imageId ?? 0),
      'Bottom.Image': portrait(head?.imageId),
      'Bottom.Label': role.getLevel(),
    });
    const score = roleBox.find('Image_1.Label');
    fill(roleBox, { Image_1: { width: score.x + score.width + AFTER_SCORE } });
  }

  static initChat(root: RootOf<'MainUI'>): void {
    const isOpen = checkFunctionOpen(FEATURE.chat);
    const said = game.ChatManager.getSortedChatList().map(chatLine);
    // The town's channel opens later than the chat.
    const canGreet = isOpen && !game.RoleManager.checkCondition(game.JsonTool.getExcelData('Talk', CHANNEL.town));
    const lines = said.length ? said : [text(canGreet ? Show.sayHelloToTown : Show.allQuiet)];
    fill(root, {
      'TopUI.Chat.List_Chat': lines.map((Label) => ({ Label })),
      'TopUI.Chat.Plate': { height: AROUND_CHAT + LINE * lines.length },
      'TopUI.Chat.RedPoint': { visible: isOpen && game.ChatManager.hasNewMessage() },
    });
  }
}
