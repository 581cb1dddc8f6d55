import { oneOf, random } from '../../src/engine/random.ts';
import type { chatMessage, friendInfo, privateMessage } from '../../src/net/proto.gen.ts';
import { asLine, CHANNEL, LONGEST_LINE, saysSomething } from '../../src/rules/chat.ts';
import { findPerson, isFriend } from '../rules/people.ts';
import { answerTo } from '../rules/smallTalk.ts';
import { isTownsperson, townspeople } from '../rules/townspeople.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { find } from '../turn/tables.ts';
import type { Turn } from '../turn/turn.ts';

/** A line of the chat with its time, in seconds. */
interface Line {
  /** The number of the player or townsperson. */
  readonly from: number;
  readonly text: string;
  readonly time: number;
}

/** The letters between a player and somebody else. */
interface Letters {
  readonly with: number;
  lines: Line[];
  /** The number of last lines that may not have reached the player. */
  unheard?: number;
  /** The number of these lines that were sent, the last at `sentTime`. A later request shows that they have arrived. */
  sent?: number;
  sentTime?: number;
}

declare module '../turn/role.ts' {
  interface Role {
    chat: {
      /** The time of the player's last line. */
      wrote: number;
      letters: Letters[];
      /** Answers of townspeople that are coming, the next one first. */
      answers: (Line & { readonly channel: number })[];
      /** How often they have answered. */
      count: number;
    };
  }
}

declare module '../turn/town.ts' {
  interface Town {
    /** The lines of the town's channel, the latest last. */
    talk: Line[];
  }
}

/** The lines that are kept of the town, and of each conversation. */
const KEPT = 50;

/** Seconds by which the pause between two messages may be too short, because some take longer than others. */
const GRACE = 1;

/** Seconds in which a request may cross a letter. It doesn't show that the letter has arrived. */
const CROSSING = 10;
/** The part of the lines that get an answer. */
const ANSWERED: Readonly<Record<number, number>> = { [CHANNEL.town]: 0.5, [CHANNEL.letters]: 0.8 };

/** Seconds until townspeople answer: the shortest time, and a random part. */
const THINKING = 15;
const DAWDLING = 45;

/** The fields of "Role" that shield a channel. */
const shields: Readonly<Record<number, 'worldChatStat' | 'systemChatStat'>> = {
  [CHANNEL.town]: 'worldChatStat',
  [CHANNEL.news]: 'systemChatStat',
};

/** Whether a player hears a channel. */
export const listensTo =
  (channel: number) =>
  ({ info }: Role): boolean => {
    const shield = shields[channel];
    return !shield || !info[shield];
  };

const isBlocked = ({ friends }: Role, id: number): boolean => friends.blocked.includes(id);

/** Whether a player hears the lines of somebody in the town's channel. */
const hears =
  (from: number) =>
  (role: Role): boolean =>
    listensTo(CHANNEL.town)(role) && !isBlocked(role, from);

const nobody = whole<friendInfo>('friendInfo');

const personOf = (turn: Turn, id: number): friendInfo => findPerson(turn, id) ?? nobody;

/** The writer of a line in the form of the message. */
const asWriter = ({ roleId, name, imageId, headImageId, headFrameId, chatBubbleId }: friendInfo) => ({
  role_id: roleId,
  role_name: name,
  role_image_id: imageId,
  role_head_image_id: headImageId,
  role_headFrameId: headFrameId,
  role_chatBubbleId: chatBubbleId,
});

const message = ({ role }: Turn, { text, time }: Line, writer: friendInfo, reader = nobody): chatMessage =>
  whole<chatMessage>('chatMessage', {
    ...asWriter(writer),
    serverId: role.info.server_id,
    message: text,
    sendTs: time,
    target_role_id: reader.roleId,
    target_role_name: reader.name,
    target_serverId: role.info.server_id,
    target_role_image_id: reader.imageId,
    target_role_head_image_id: reader.headImageId,
    target_role_headFrameId: reader.headFrameId,
    target_role_chatBubbleId: reader.chatBubbleId,
  });

// ---- the town ----

function sayToTown(turn: Turn, line: Line): void {
  turn.town.talk = [...turn.town.talk, line].slice(-KEPT);
  turn.announce('S2C_WorldChat', { messageInfo: message(turn, line, personOf(turn, line.from)) }, hears(line.from));
}

function tellTalk(turn: Turn): void {
  const lines = turn.town.talk.filter(({ from }) => hears(from)(turn.role));
  const people = new Map(lines.map(({ from }) => [from, nobody]));
  for (const id of people.keys()) people.set(id, personOf(turn, id));
  const message_list = lines.map((line) => message(turn, line, people.get(line.from) ?? nobody));
  turn.send('S2C_GetWorldChatMessage', { message_list });
}

// ---- letters ----

/** Letters of blocked players are hidden, and come back when the player forgives them. */
const seenLetters = (role: Role): Letters[] => role.chat.letters.filter((letters) => !isBlocked(role, letters.with));

const lettersWith = ({ chat }: Role, id: number) => chat.letters.find((letters) => letters.with === id);

/** A conversation in the form of the message. */
function conversation(turn: Turn, other: number, lines: readonly Line[]): privateMessage {
  const [own, them] = [personOf(turn, turn.role.info.role_id), personOf(turn, other)];
  return {
    ...asWriter(them),
    role_serverId: turn.role.info.server_id,
    guildId: 0,
    messagelist: lines.map((line) =>
      line.from === other ? message(turn, line, them, own) : message(turn, line, own, them),
    ),
  };
}

/** Adds a letter to a conversation of the player. */
function keep(turn: Turn, other: number, line: Line): void {
  const { chat } = turn.role;
  const letters = lettersWith(turn.role, other) ?? { with: other, lines: [] };
  if (!letters.lines.length) chat.letters.push(letters);
  letters.lines = [...letters.lines, line].slice(-KEPT);
  letters.unheard = (letters.unheard ?? 0) + 1;
  if (turn.isHere) bringLetters(turn);
}

/** Sends the new letters one by one, because the client treats only single letters as new. */
function bringLetters(turn: Turn): void {
  for (const letters of seenLetters(turn.role)) {
    const { unheard = 0, sent = 0 } = letters;
    if (unheard === sent) continue;
    const { messagelist } = conversation(turn, letters.with, letters.lines.slice(sent - unheard));
    for (const messageInfo of messagelist) turn.send('S2C_PrivateChat', { messageInfo });
    Object.assign(letters, { sent: unheard, sentTime: turn.now });
  }
}

/** Lines that were sent before the connection broke may be lost, so they are sent again. */
function forgetSent({ role }: Turn): void {
  for (const letters of role.chat.letters) letters.sent = 0;
}

/** Sends a letter to a friend. Blocked players aren't told that they are blocked. */
function write(turn: Turn, to: number, line: Line): void {
  const { role, other } = turn;
  if (!findPerson(turn, to) || to === role.info.role_id) refuse('not there', `nobody has the number ${to}`);
  if (isBlocked(role, to)) refuse('not now', `${to} is blocked`);
  if (!isFriend(role, to)) refuse('no friends', `no friend ${to}`);
  keep(turn, to, line);
  if (isTownsperson(to)) return awaitAnswer(turn, CHANNEL.letters, to, line.text);
  const them = other(to);
  if (!isBlocked(them.role, role.info.role_id)) keep(them, role.info.role_id, line);
}

// ---- townspeople ----

/** Lets somebody answer from time to time, but never the same person twice at once. */
function awaitAnswer({ role, now }: Turn, channel: number, from: number, said: string): void {
  const { answers } = role.chat;
  const isAwaited = answers.some((answer) => answer.channel === channel && answer.from === from);
  if (isAwaited || random() >= (ANSWERED[channel] ?? 0)) return;
  const time = now + THINKING + Math.floor(random() * DAWDLING);
  answers.push({ channel, from, text: answerTo(said, role.chat.count++, role.language), time });
  answers.sort((a, b) => a.time - b.time);
}

function answer(turn: Turn): void {
  const { role } = turn;
  const next = role.chat.answers.shift();
  if (!next) return;
  const { channel, ...line } = next;
  if (channel === CHANNEL.town) sayToTown(turn, line);
  else if (!isBlocked(role, line.from)) keep(turn, line.from, line);
}

/** Letters and lines of players and townspeople. Players who hide a channel get nothing from it. */
export const chat: Feature = {
  role: () => ({ chat: { wrote: 0, letters: [], answers: [], count: 0 } }),
  town: () => ({ talk: [] }),

  due: [{ when: ({ chat }) => chat.answers[0]?.time, happen: answer }],

  hears: {
    ask({ role, now }) {
      for (const letters of role.chat.letters) {
        const { unheard = 0, sent = 0, sentTime = 0 } = letters;
        if (now - sentTime >= CROSSING) Object.assign(letters, { unheard: unheard - sent, sent: 0 });
      }
    },
    come: forgetSent,
    back(turn) {
      forgetSent(turn);
      tellTalk(turn);
      bringLetters(turn);
    },
  },

  /** Former friends send no more answers. */
  settles({ role }) {
    const { chat } = role;
    chat.answers = chat.answers.filter(({ channel, from }) => channel !== CHANNEL.letters || isFriend(role, from));
  },

  answers: {
    C2S_Chat(turn, { chat_type, message: typed, target_role_id }) {
      const { role, now, need, send } = turn;
      const text = asLine(typed);
      const channel = find('Talk', chat_type);
      if (!channel || chat_type === CHANNEL.news) return refuse('not there', `nobody writes in channel ${chat_type}`);
      need(channel);
      if (!saysSomething(text)) refuse('too short');
      if (text.length > LONGEST_LINE) refuse('too long');
      if (now - role.chat.wrote < channel.timeInterval - GRACE) refuse('busy');
      if (!listensTo(chat_type)(role)) refuse('not now', 'the channel is shielded');
      role.chat.wrote = now;
      const line = { from: role.info.role_id, text, time: now };
      if (chat_type === CHANNEL.letters) write(turn, target_role_id, line);
      else {
        sayToTown(turn, line);
        awaitAnswer(turn, chat_type, oneOf(townspeople(turn))?.roleId ?? 0, text);
      }
      send('S2C_Chat');
    },

    C2S_GetWorldChatMessage: tellTalk,

    C2S_GetPrivateChatMessage(turn) {
      const message_list = seenLetters(turn.role).map(({ with: other, lines, unheard = 0, sent = 0 }) =>
        conversation(turn, other, lines.slice(0, Math.max(lines.length + sent - unheard, 0))),
      );
      turn.send('S2C_GetPrivateChatMessage', { message_list });
      bringLetters(turn);
    },

    /** The other player's copy stays. */
    C2S_DelPrivateChatMessage({ role, send }, { targetId }) {
      role.chat.letters = role.chat.letters.filter((letters) => letters.with !== targetId);
      send('S2C_DelPrivateChatMessage', { targetId });
    },

    C2S_Role_SetShieldStat({ role, send }, { stype }) {
      const shield = shields[stype] ?? refuse('not there', `channel ${stype} can't be shielded`);
      const status = role.info[shield] ? 0 : 1;
      role.info[shield] = status;
      send('S2C_Role_SetShieldStat', { stype, status });
    },
  },
};
