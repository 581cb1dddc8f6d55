import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { early, earlySpoken, errorText, spoken, text } from '../../core/words.ts';

/** The kind of error: a code of the game server, 0 for a lost connection, or one of these names. */
export type ErrorCode = number | 'EventListener_HttpError' | 'EventListener_HttpFailed' | 'RES_LOAD_FAILED';

/** The account service refuses clients that are too old. */
const OLD_CLIENT = 16;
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
    const { title, message, said = `${message},${earlySpoken(10141)}` } = wordsOf(code, answer);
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
      const [title, message] = [text(10546), text(30303)];
      return { title, message, said: `${title},${message},${earlySpoken(10141)}` };
    }
    case BANNED:
      return { title: text(10546), message: text(10877), said: spoken(11271) };
    case 'EventListener_HttpError':
      return { title: early(10548), message: early(10549) };
    case 'EventListener_HttpFailed': {
      const refused = `${early(10551)} code:${answer}`;
      return { title: early(10548), message: answer === OLD_CLIENT ? early(10563) : refused };
    }
    case 'RES_LOAD_FAILED':
      return { title: early(10548), message: early(10565) };
    default: {
      // No other text gives the reason.
      const why = code ? errorText(code) : '';
      return { title: text(10482), message: `${why}\n${text(10484)}`.trim(), said: `${why} ${spoken(11149)}`.trim() };
    }
  }
}
