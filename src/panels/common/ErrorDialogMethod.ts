import { Say, SayEarly, Show, ShowEarly } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { early, earlySpoken, errorText, spoken, text } from '../../core/words.ts';

/** The kind of error: a code of the game server, 0 for a lost connection, or one of these names. */
export type ErrorCode = number | 'EventListener_HttpError' | 'EventListener_HttpFailed' | 'RES_LOAD_FAILED';

/** Why the account service refuses a player, by the code of its answer. */
const refusals: Readonly<Record<string, ShowEarly>> = {
  16: ShowEarly.versionMismatch,
  207: ShowEarly.nameMissing,
  219: ShowEarly.notSaved,
};
/** The player is under age and may not play now. */
const UNDER_AGE = 130;
const BANNED = 3;

/** The height of the box for a short message, and the height that a longer one adds to its text. */
const LEAST = 400;
const AROUND = 300;

interface Words {
  readonly title: string;
  readonly message: string;
  /** Replaces the spoken message and its advice. */
  readonly said?: string;
}

export class ErrorDialogMethod extends PanelMethod {
  /** Draws an error, and returns its spoken words. */
  static initTextUI(root: RootOf<'ErrorDialog'>, code: ErrorCode, answer: unknown): string {
    const { title, message, said = `${message},${earlySpoken(SayEarly.tapToConfirm)}` } = wordsOf(code, answer);
    const isUnderAge = code === UNDER_AGE;
    const box = root.find('TextBox');
    fill(box, {
      'Title.Label': title,
      Content_1: message,
      Bottom_1: { visible: !isUnderAge },
      Bottom_2: { visible: isUnderAge },
    });
    box.height = Math.max(LEAST, AROUND + box.find('Content_1').height);
    return said;
  }
}

/** Texts are looked up only when they are needed: before the login most tables aren't loaded. */
function wordsOf(code: ErrorCode, answer: unknown): Words {
  switch (code) {
    case UNDER_AGE: {
      const [title, message] = [text(Show.pleaseNote), text(Show.outsidePlayingHours)];
      return { title, message, said: `${title},${message},${earlySpoken(SayEarly.tapToConfirm)}` };
    }
    case BANNED:
      return { title: text(Show.pleaseNote), message: text(Show.accountSuspended), said: spoken(Say.accountSuspended) };
    case 'EventListener_HttpError':
      return { title: early(ShowEarly.notification), message: early(ShowEarly.maintenance) };
    case 'EventListener_HttpFailed': {
      const why = refusals[String(answer)];
      return {
        title: early(ShowEarly.notification),
        message: why ? early(why) : `${early(ShowEarly.loginFailed)} code:${answer}`,
      };
    }
    case 'RES_LOAD_FAILED':
      return { title: early(ShowEarly.notification), message: early(ShowEarly.partsMissing) };
    default: {
      // No other text gives the reason.
      const why = code ? errorText(code) : '';
      return {
        title: text(Show.disconnected),
        message: `${why}\n${text(Show.connectionLost)}`.trim(),
        said: `${why} ${spoken(Say.connectionLost)}`.trim(),
      };
    }
  }
}
