import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import type { ChatMessage } from '../../managers/social/chatHistory.ts';
import { asLine, CHANNEL, LONGEST_LINE, saysSomething } from '../../rules/chat.ts';
import type { ChatCtrl } from './ChatCtrl.ts';
import { isShielded } from './ChatMethod.ts';

/** The player's text, from the field to the server. A text that the server didn't take returns to the field. */
export class Writing {
  /** The receiver of the text in the field. */
  #addressee = '';
  /** The line that was sent and isn't confirmed yet. */
  #sent = '';

  constructor(private readonly chat: ChatCtrl) {}

  /** A text for one player is never sent to another. */
  address(addressee: string): void {
    if (addressee === this.#addressee) return;
    this.#addressee = addressee;
    this.#sent = this.chat.field.text = '';
  }

  /** Sends the text. After each try, all channels wait a while. */
  say(): void {
    const { chat } = this;
    const { curType, field } = chat;
    if (!curType) return;
    if (isShielded(curType)) {
      chat.refuse(text(Show.unmuteFirst), '');
      return game.TTSManager.lockTTS(Say.unmuteFirst);
    }
    const now = game.ServerTimeManager.serverTime;
    const pause = game.JsonTool.findRow('Talk', curType)?.timeInterval ?? 0;
    if (now - chat.lastSpeakTime < pause * 1000)
      return chat.refuse(text(Show.waitBeforeWriting), spoken(Say.waitBeforeWriting));

    const target_role_id = curType === CHANNEL.letters ? chat.selectedFriendId : 0;
    const blocked = game.FriendManager.getBlacklist().find(({ roleId }) => roleId === target_role_id);
    if (blocked) return chat.refuse(text(Show.youHaveBlocked), spoken(Say.youHaveBlocked, escapeText(blocked.name)));
    const message = field.text;
    if (!saysSomething(message)) return chat.refuse(text(Show.writeSomethingFirst), spoken(Say.writeSomethingFirst));
    if (message.length > LONGEST_LINE) return chat.refuse(text(Show.messageTooLong), spoken(Say.messageTooLong));

    game.SenderService.C2S_Chat({ chat_type: curType, message, target_role_id });
    // Without a connection the player was already told.
    if (!game.WebSocketManager.isConnected) return;
    chat.lastSpeakTime = now;
    field.text = '';
    this.#sent = message;
    chat.clickAudio = Sound.messageSent;
  }

  taken(): void {
    this.#sent = '';
  }

  /** The line was refused or lost. It returns to the field, unless the player is writing something else. */
  giveBack(): void {
    if (!this.#sent) return;
    this.chat.field.text ||= this.#sent;
    this.chat.lastSpeakTime = 0;
    this.#sent = '';
  }

  /** After a loss of the connection, these lines show whether the server has taken the last one. */
  recall(lines: readonly ChatMessage[]): void {
    const own = lines.findLast((line) => !line.type && line.roleId === game.RoleManager.getRoleId());
    // The times of lines are whole seconds.
    const isNew = !!own && own.sendTime > this.chat.lastSpeakTime - 1000;
    if (isNew && own.content === asLine(this.#sent)) this.taken();
    else this.giveBack();
  }
}
