import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { errorText, type FocusItem, spoken, text } from '../../core/words.ts';
import type { Node, TextInput } from '../../engine/index.ts';
import { type ChatMessage, type FriendChatInfo, MOST } from '../../managers/social/chatHistory.ts';
import { CHANNEL } from '../../rules/chat.ts';
import { type Actions, type Hearing, Panel, recordOf } from '../Panel.ts';
import { isFriend, tellFriendship } from '../shared/friendship.ts';
import { typeByEar } from '../shared/typeByEar.ts';
import { ChatLines, HEAD, isAtEnd, isOwn } from './ChatLines.ts';
import { ChatMethod } from './ChatMethod.ts';
import * as entries from './chatEntries.ts';
import { Writing } from './Writing.ts';

/** The channel, and the partner for letters. */
type ChatArgs = readonly [channel?: number, partner?: number];

/** The level with the lines of a channel. */
const lineLevels: Readonly<Record<number, number>> = { [CHANNEL.town]: 3, [CHANNEL.letters]: 4 };

/** The town's chat with its news, and the player's letters. */
export class ChatCtrl extends Panel<'Chat'> {
  /** The open channel; 0 while the panel is closed. */
  curType = 0;
  /** The player whose letters are shown; 0 for none. */
  selectedFriendId = 0;
  /** The time of the player's last line, in any channel. */
  lastSpeakTime = 0;
  readonly #lines = new ChatLines();
  readonly #writing = new Writing(this);
  /** The node of the lines. */
  #view!: Node;
  /** Whether the text field shows. */
  #hasField = false;

  protected override readonly levels = [
    entries.channelEntries,
    () => this.#menu(),
    () => (this.curType === CHANNEL.letters ? this.#conversationMenu() : this.#lineEntries()),
    () => this.#lineEntries(),
  ];

  #menu(): FocusItem[] {
    if (this.curType === CHANNEL.letters) return entries.lettersMenu(this.#conversations());
    return this.curType === CHANNEL.town ? entries.townMenu(this.field) : entries.newsMenu();
  }

  #conversationMenu(): FocusItem[] {
    return entries.conversationMenu(this.field, this.#canWrite);
  }

  protected override ready(): void {
    this.panel.find('Main.HeadChat.ContentPanel').on('scroll', this.#onScroll, this);
    this.field.on('enter', () => this.#writing.say());
  }

  override rehearse(): void {
    ChatMethod.initUI(this.panel);
    ChatMethod.showChannel(this.panel, CHANNEL.town, true);
    ChatMethod.initQuiet(this.panel, CHANNEL.town, 0);
  }

  override onOpen([channel = this.curType, partner = this.selectedFriendId]: ChatArgs = []): void {
    super.onOpen([channel, partner]);
    ChatMethod.initUI(this.panel);
    if (channel) this.#comeTo(channel, partner);
    else this.#begin();
  }

  protected override closed(): void {
    this.curType = 0;
    this.#writing.address('');
  }

  override renew(): void {
    super.renew();
    this.#writing.recall(this.#shownLines);
  }

  override onDestroy(): void {
    this.#lines.clear();
    super.onDestroy();
  }

  #begin(): void {
    const isLocked = game.RoleManager.checkCondition(game.JsonTool.getExcelData('Talk', CHANNEL.town));
    this.#show(isLocked ? CHANNEL.news : CHANNEL.town);
    this.enter(1, 0);
    this.firstTTS(spoken(Say.chatTitle, this.getTTS()));
  }

  /** Opens a channel from another player's card, or after the return from another panel. */
  #comeTo(channel: number, partner: number): void {
    const isBlocked = game.FriendManager.getBlacklist().some(({ roleId }) => roleId === partner);
    const isToSomebody = channel === CHANNEL.letters && partner > 0 && !isBlocked;
    if (isToSomebody) game.ChatManager.getFriendChatInfo(partner);
    this.selectedFriendId = isBlocked ? 0 : partner;
    this.#show(channel);
    if (!this.isBack) {
      const place = entries.channelEntries().findIndex(({ data }) => data.id === channel);
      this.enter(1, place);
      if (channel === CHANNEL.letters && !isToSomebody) this.enter(2, 0);
    } else if (channel === CHANNEL.town) this.#renewLines();
    // Somebody may have been blocked or forgiven there.
    else if (this.curLevel === 2) this.enter(2);
    // Without letters the server's answer leads to the second level, unless the player is there already.
    if (!this.#isAsking || this.curLevel === 2) this.speakCurTTS();
  }

  // ---- channels ----

  #show(channel: number): void {
    this.curType = channel;
    if (channel === CHANNEL.letters) this.#showLetters();
    else this.#showTown();
    ChatMethod.selectChannel(this.panel, channel);
  }

  #choose(channel: Tables['Talk']): void {
    if (game.RoleManager.checkCondition(channel)) {
      const [needed] = channel.functionParam;
      return this.refuse(text(Show.opensAtLevel, needed), spoken(Say.opensAtLevel, needed));
    }
    if (!Object.values<number>(CHANNEL).includes(channel.id))
      return this.refuse(text(Show.channelNotOpen), spoken(Say.channelNotOpen));
    this.#show(channel.id);
    game.SoundManager.playEffectById(Sound.tab);
    if (this.#isAsking) return;
    this.enterAloud(2, 0);
  }

  /** Everybody can write to the town, but letters only to friends. */
  get #canWrite(): boolean {
    if (this.curType !== CHANNEL.letters) return this.curType === CHANNEL.town;
    return isFriend({ roleId: this.selectedFriendId });
  }

  #draw(lines: readonly ChatMessage[]): void {
    this.#writing.address(this.curType === CHANNEL.letters ? `${this.selectedFriendId}` : 'town');
    this.#hasField = this.#canWrite;
    this.#view = ChatMethod.showChannel(this.panel, this.curType, this.#hasField);
    this.#lines.draw(this.#view, lines, this.curType === CHANNEL.town);
    ChatMethod.initQuiet(this.panel, this.curType, lines.length);
  }

  #showTown(): void {
    const { worldChatList, systemChatList } = game.ChatManager;
    const isTown = this.curType === CHANNEL.town;
    this.#draw(isTown ? worldChatList : systemChatList);
    if (isTown && !worldChatList.length) game.SenderService.C2S_GetWorldChatMessage();
  }

  // ---- letters ----

  /** The shown conversation comes first. */
  #conversations(): FriendChatInfo[] {
    const all = game.ChatManager.friendChatList;
    const isSelected = ({ roleId }: FriendChatInfo) => roleId === this.selectedFriendId;
    return [...all.filter(isSelected), ...all.filter((letters) => !isSelected(letters))];
  }

  /** The player has no letters yet. The server's answer leads on. */
  get #isAsking(): boolean {
    return this.curType === CHANNEL.letters && !this.selectedFriendId;
  }

  #showLetters(): void {
    this.#drawLetters();
    if (this.#isAsking) game.SenderService.C2S_GetPrivateChatMessage();
  }

  #drawLetters(): void {
    const conversations = this.#conversations();
    const [shown] = conversations;
    this.selectedFriendId = shown?.roleId ?? 0;
    this.#seen();
    ChatMethod.initFriendList(this.panel, conversations);
    this.#draw(shown?.contentList ?? []);
  }

  /** In play by sight the shown letters count as read. */
  #seen(): void {
    if (!game.AccessHandler.isAccessibility) game.ChatManager.clearNewMessage(this.selectedFriendId);
  }

  /** Called when the newest line comes into sight. */
  #onScroll(): void {
    const isNew = this.curType === CHANNEL.letters && this.#conversations()[0]?.isNew;
    if (!isNew || game.AccessHandler.isAccessibility || !isAtEnd(this.#view)) return;
    this.#seen();
    ChatMethod.initFriendList(this.panel, this.#conversations());
  }

  #select({ roleId }: FriendChatInfo): void {
    const isOther = roleId !== this.selectedFriendId;
    this.selectedFriendId = roleId;
    if (isOther) this.#drawLetters();
    if (!game.AccessHandler.isAccessibility) return;
    // The list of conversations isn't sorted anew, so that the player finds the next one.
    this.setButtonList(this.#conversationMenu());
    this.speakCurTTS();
  }

  #askToDelete(): void {
    const letters = game.ChatManager.getFriendChatInfo(this.selectedFriendId);
    const { roleId } = letters;
    const remove = () => {
      // A letter may have come before the confirmation.
      if (letters.contentList.length) return game.SenderService.C2S_DelPrivateChatMessage({ targetId: roleId });
      game.ChatManager.deleteFriendChatInfo(roleId);
      this.#deleted();
    };
    this.openOver('Dialog', [1, ['', text(Show.confirmDeleteLetters), ''], remove]);
  }

  #deleted(): void {
    this.selectedFriendId = 0;
    this.#showLetters();
    this.enterAloud(2, 0);
  }

  protected override readonly answers: Hearing = {
    S2C_WorldChat: () => {
      const line = game.ChatManager.getLastWorldChatMessage();
      // Lines of blocked players are kept, but not shown.
      const isHeard = line && game.ChatManager.worldChatList.includes(line);
      if (isHeard && this.curType === CHANNEL.town) this.#add(line);
    },
    S2C_GetWorldChatMessage: () => {
      if (this.curType !== CHANNEL.town) return;
      this.#draw(game.ChatManager.worldChatList);
      this.#renewLines();
    },
    S2C_PrivateChat: ({ data: { messageInfo } }) => {
      if (!messageInfo || this.curType !== CHANNEL.letters) return;
      if (!this.selectedFriendId) return this.#drawLetters();
      const isShown = [messageInfo.role_id, messageInfo.target_role_id].includes(this.selectedFriendId);
      const line = game.ChatManager.convertProtoToChatMessage(messageInfo, CHANNEL.letters);
      if (isShown && !this.#lines.has(line)) this.#add(line);
      ChatMethod.initFriendList(this.panel, this.#conversations());
    },
    S2C_Chat: () => this.#writing.taken(),
    refused: () => this.#writing.giveBack(),
    S2C_Friend_List: () => this.#learnFriends(),
    S2C_GetPrivateChatMessage: () => {
      if (this.curType !== CHANNEL.letters) return;
      const isAwaited = this.#isAsking;
      // The server doesn't know of a first letter that is being written.
      if (!isAwaited) game.ChatManager.getFriendChatInfo(this.selectedFriendId);
      this.#drawLetters();
      if (!isAwaited || (this.curLevel === 1 && this.hasGoneOn)) return;
      this.enter(2);
      if (!game.TTSManager.isLast(this.getTTS())) this.speakCurTTS();
    },
    S2C_DelPrivateChatMessage: () => {
      if (this.curType === CHANNEL.letters) this.#deleted();
    },
    S2C_Role_SetShieldStat: ({ data: { status } }) => {
      ChatMethod.initShield(this.panel, this.curType);
      game.TipsManager.showTip(text(status ? Show.channelMuted : Show.channelUnmuted));
      game.TTSManager.publicTTS(status ? Say.channelMuted : Say.channelUnmuted);
    },
    S2C_Friend_GetBlackList: () => {
      if (this.curType !== CHANNEL.letters || this.isLate('C2S_Friend_GetBlackList')) return;
      const isEmpty = !game.FriendManager.getBlacklist().length;
      if (isEmpty && game.AccessHandler.isAccessibility) this.refuse('', spoken(Say.nobodyBlocked));
      else this.openOver('Blacklist');
    },
    S2C_Role_Detail: this.showPlayer,
  };

  #add(line: ChatMessage): void {
    this.#lines.add(this.#view, line, this.curType === CHANNEL.town);
    ChatMethod.initQuiet(this.panel, this.curType, this.#lines.count);
    const entry = entries.lineEntry(line);
    if (this.#isAmongLines) this.#hearAlso(entry);
    if (isOwn(line)) this.#writing.taken();
    // An answer to the player's letter is read out at once. Lines of the town are too many for that.
    const isAnswer = !line.type && line.roleId === this.selectedFriendId && this.curType === CHANNEL.letters;
    if (isOwn(line) || (isAnswer && this.curLevel > 2)) this.#tell(entry);
  }

  /** Reads new lines one after the other, as long as the player stays in the conversation. */
  #tell(entry: FocusItem): void {
    const { curType, selectedFriendId } = this;
    game.TTSManager.whenQuiet(entry, () => {
      const isHere = this.isInFront && this.curType === curType && this.curLevel > 1;
      if (isHere && this.selectedFriendId === selectedFriendId) game.TTSManager.TTSSpeak(entry.TTS);
    });
  }

  /** A friendship with the partner may have begun or ended. */
  #learnFriends(): void {
    if (this.curType !== CHANNEL.letters || this.#hasField === this.#canWrite) return;
    this.#hasField = this.#canWrite;
    ChatMethod.showChannel(this.panel, this.curType, this.#hasField);
    if (this.curLevel > 2) this.enter(this.curLevel, this.#isAmongLines ? this.curIndex : 0);
    if (this.#hasField) return;
    // Players who are typing hear the words afterwards.
    this.refuse(errorText(215), '');
    tellFriendship(this, { roleId: this.selectedFriendId });
    this.tellAfterwards();
  }

  // ---- lines that are heard ----

  get #isAmongLines(): boolean {
    return this.curLevel === lineLevels[this.curType];
  }

  get #shownLines(): readonly ChatMessage[] {
    if (this.curType === CHANNEL.town) return game.ChatManager.worldChatList;
    return this.#conversations()[0]?.contentList ?? [];
  }

  #lineEntries(): FocusItem[] {
    return this.#shownLines.map(entries.lineEntry);
  }

  /** Keeps the focus at the end if it was there, or else at its line. New lines count as heard until it moves. */
  #hearAlso(entry: FocusItem): void {
    const { curIndex, curButtonList } = this;
    const list = [...curButtonList, entry];
    const dropped = Math.max(0, list.length - MOST);
    const isAtEnd = curIndex === curButtonList.length - 1;
    this.curButtonList = list.slice(dropped);
    if (dropped) this.curIndex = isAtEnd ? MOST - 1 : Math.max(0, curIndex - dropped);
  }

  /** Further lines may have come while the player was elsewhere. */
  #renewLines(): void {
    if (!this.#isAmongLines) return;
    const line = this.curButtonList[this.curIndex]?.data;
    this.enter(this.curLevel);
    this.selectButton(this.curButtonList.findIndex(({ data }) => data === line));
  }

  #hearLines(nothing: number, ...hints: number[]): void {
    const lines = this.#lineEntries();
    if (!lines.length) return this.refuse('', spoken(nothing));
    this.setButtonList(lines, lines.length - 1);
    this.isLoop = false;
    this.firstTTS(undefined, ...hints);
  }

  /** The first and the last line aren't joined. */
  override enter(level: number, focus?: number): void {
    super.enter(level, focus);
    this.isLoop = !this.#isAmongLines;
  }

  override doubleClickEvent(): void {
    if (this.#isAmongLines) this.returnToTold();
    super.doubleClickEvent();
  }

  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (this.#isAmongLines) this.returnToTold();
    super.oneSwipeEvent(direction, speak);
    const isAtEnd = this.curIndex === this.curButtonList.length - 1;
    if (direction === Direction.Right && isAtEnd && this.curType === CHANNEL.letters && this.#isAmongLines)
      game.ChatManager.clearNewMessage(this.selectedFriendId);
  }

  get field(): TextInput {
    return this.panel.find('Main.InputBox.InputBg.TextInput');
  }

  protected override readonly actions: Actions = {
    Button_List_1: (channel: Tables['Talk']) => this.#choose(channel),
    ShieldBtn: () => {
      if (this.curType === CHANNEL.letters) game.SenderService.C2S_Friend_GetBlackList();
      else game.SenderService.C2S_Role_SetShieldStat({ stype: this.curType });
    },
    SendBtn: () => this.#writing.say(),
    ExpressionBtn: () => this.refuse(text(Show.channelNotOpen), spoken(Say.channelNotOpen)),
    TextInput_SendMessage: () => typeByEar(this, Say.whatToSay),
    IOSButton: () => typeByEar(this, Say.whatToSay),

    // Only players have a card, news don't.
    WorldChatButton: () =>
      this.#hearLines(
        Say.quietHere,
        ...(this.#shownLines.at(-1)?.type ? [] : [Say.tapForPlayerCard]),
        Say.swipeForEarlierLines,
      ),
    SystemChatButton: () => this.refuse('', spoken(Say.noNews)),

    OpenFriendBtn: () => {
      if (game.AccessHandler.isAccessibility) this.selectedFriendId = 0;
      game.PanelManager.openPanel('Friend', [], this, [CHANNEL.letters, this.selectedFriendId]);
    },
    Button_List_2: (letters: FriendChatInfo) => this.#select(letters),
    FriendChatButton: () => {
      game.ChatManager.clearNewMessage(this.selectedFriendId);
      this.#hearLines(Say.noLettersYet, Say.swipeForEarlierLines);
    },
    Button_List_2_Delete: () => this.#askToDelete(),
  };

  /** In the town's channel, heads open the cards of their players. */
  override actionOf(name: string): Actions[string] | undefined {
    const hasCard = this.curType === CHANNEL.town && name.startsWith(HEAD);
    if (!hasCard) return super.actionOf(name);
    return () => game.SenderService.C2S_Role_Detail({ targetId: Number(name.slice(HEAD.length)) });
  }

  protected override entryAt(node: Node): string {
    const line = this.#lines.lineOf(node);
    if (line) return entries.lineEntry(line).gameObj.name;
    const { name } = node;
    return name === 'TextInput' || name === 'IOSButton' ? 'TextInput_SendMessage' : name;
  }

  /** The spoken order differs from the one on the screen, and a player may have several lines. */
  override focusFound(node: Node, name?: string): void {
    const isCell = node.name === 'Button_List_1' || node.name === 'Button_List_2';
    const record = isCell ? recordOf(node) : this.#lines.lineOf(node);
    const found = record ? this.curButtonList.findIndex(({ data }) => data === record) : -1;
    if (found < 0) return super.focusFound(node, name);
    this.selectButton(found);
    this.pointOut(node);
  }
}
