import { game } from '../../core/game.ts';
import { spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import { CHANNEL, LONGEST_LINE, saysSomething } from '../../rules/chat.ts';
import type { ChatCtrl } from './ChatCtrl.ts';
import { isShielded } from './ChatMethod.ts';

/** Says in the channel that shows what the player has typed. Who has tried waits a while, in all channels. */
export function say(chat: ChatCtrl): void {
  const { curType, field } = chat;
  if (!curType) return;
  if (isShielded(curType)) {
    chat.refuse(text(10800), '');
    return game.TTSManager.lockTTS(11174);
  }
  const now = game.ServerTimeManager.serverTime;
  const pause = game.JsonTool.findRow('Talk', curType)?.timeInterval ?? 0;
  if (now - chat.lastSpeakTime < pause * 1000) return chat.refuse(text(10446), spoken(10494));

  const target_role_id = curType === CHANNEL.letters ? chat.selectedFriendId : 0;
  const blocked = game.FriendManager.getBlacklist().find(({ roleId }) => roleId === target_role_id);
  if (blocked) return chat.refuse(text(10334), spoken(10499, escapeText(blocked.name)));
  const message = field.text;
  if (!saysSomething(message)) return chat.refuse(text(10332), spoken(10452));

  chat.lastSpeakTime = now;
  field.text = '';
  if (message.length > LONGEST_LINE) return chat.refuse(text(10824), spoken(11199));
  game.SenderService.C2S_Chat({ chat_type: curType, message, target_role_id });
  chat.clickAudio = 10059;
}
