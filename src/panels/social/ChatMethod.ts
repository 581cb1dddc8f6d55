import { game } from '../../core/game.ts';
import { Picture, Show } from '../../core/named.gen.ts';
import { fill, nothing, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';
import { escapeText, type Node } from '../../engine/index.ts';
import type { FriendChatInfo } from '../../managers/social/chatHistory.ts';
import { CHANNEL } from '../../rules/chat.ts';
import { isFieldCovered } from '../shared/typeByEar.ts';
import { headCell } from './players.ts';

const SELECTED = '#624732';
const OTHERS = '#848484';

/** The words for an empty channel. */
const quiet: Readonly<Record<number, number>> = {
  [CHANNEL.town]: Show.quietHere,
  [CHANNEL.news]: Show.noNews,
  [CHANNEL.letters]: Show.noLettersYet,
};

/** The distance of the lines from the upper edge of their view. */
const ABOVE = 100;

/** The way to the friends: beside the conversations, or below the words that there are none. */
const ways = { beside: { x: 136, y: 0 }, below: { x: -60, y: 1044 } } as const;

/** From top to bottom. */
const channels = () => [...game.JsonTool.getExcelData('Talk')].reverse();

export const isShielded = (channel: number): boolean =>
  channel === CHANNEL.town
    ? game.RoleManager.worldChatState
    : channel === CHANNEL.news && game.RoleManager.systemChatState;

export class ChatMethod extends PanelMethod {
  static initUI(root: RootOf<'Chat'>): void {
    fill(root, {
      List_1: channels().map((channel) => {
        const gray = !!game.RoleManager.checkCondition(channel);
        return {
          Tab: { skin: uiPicture(channel.iconId), gray },
          Name: { text: text(channel.nameId), gray },
          data: channel,
        };
      }),
      'Main.InputBox.InputBg.TextInput': { prompt: text(Show.saySomethingNice) },
      'Main.InputBox.InputBg.ExpressionBtn': { visible: !game.LoginManager.isReview },
      'Main.InputBox.InputBg.IOSButton': { visible: isFieldCovered() },
    });
  }

  static selectChannel(root: RootOf<'Chat'>, channel: number): void {
    const place = channels().findIndex(({ id }) => id === channel);
    PanelMethod.lightTab(root.find('List_1'), place);
  }

  /** Shows the view of a channel. Returns the box for its lines. */
  static showChannel(root: RootOf<'Chat'>, channel: number, canWrite: boolean): Node {
    const main = root.find('Main');
    const isNews = channel === CHANNEL.news;
    const isLetters = channel === CHANNEL.letters;
    fill(main, {
      HeadChat: { visible: !isNews },
      TextChat: { visible: isNews },
      FriendBox: { visible: isLetters },
      'InputBox.InputBg': { visible: canWrite },
      'InputBox.SendBtn': { visible: canWrite },
    });
    ChatMethod.initShield(root, channel);
    const strip = isLetters ? main.find('FriendBox').height : 0;
    fill(main, { 'HeadChat.ContentPanel': { layout: { left: 0, right: 0, top: ABOVE + strip, bottom: 0 } } });
    return main.find(isNews ? 'TextChat' : 'HeadChat');
  }

  static initShield(root: RootOf<'Chat'>, channel: number): void {
    const picture =
      channel === CHANNEL.letters
        ? Picture.blockedPlayers
        : isShielded(channel)
          ? Picture.channelMuted
          : Picture.channelOpen;
    fill(root, { 'Main.InputBox.ShieldBtn': { skin: uiPicture(picture) } });
  }

  static initQuiet(root: RootOf<'Chat'>, channel: number, count: number): void {
    fill(root, nothing('Main.Bg.Nothing', count ? '' : text(quiet[channel] ?? 0)));
  }

  /** The first conversation is the open one. */
  static initFriendList(root: RootOf<'Chat'>, conversations: readonly FriendChatInfo[]): void {
    const hasSome = conversations.length > 0;
    fill(root, {
      'Main.FriendBox': hasSome ? ways.beside : ways.below,
      'Main.FriendBox.Plate': { visible: hasSome },
      'Main.FriendBox.List_2': conversations.map((letters, index) => ({
        ...headCell(letters),
        Name: { text: escapeText(letters.name), color: index ? OTHERS : SELECTED },
        RedPoint: { visible: letters.isNew },
        Button_List_2_Delete: { visible: !index },
        data: letters,
      })),
    });
  }
}
