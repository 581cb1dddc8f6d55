import { game } from '../../core/game.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import type { TextTable } from '../../core/StringUtil.ts';
import type { Label, Node } from '../../engine/index.ts';
import type { ErrorCode } from './ErrorDialogCtrl.ts';

/** The account service refuses clients that are too old. */
const OLD_CLIENT = 16;
/** The player is under age and may not play now. */
const UNDER_AGE = 130;
const BANNED = 3;

/** The box with a short message, and what a longer one adds to its own height. */
const LEAST = 400;
const AROUND = 300;

interface Words {
  readonly title: string;
  readonly message: string;
  /** Said in place of the message. */
  readonly spoken?: string;
}

const text = (table: TextTable, id: number) => game.StringUtil.getString(table, id);

export class ErrorDialogMethod extends PanelMethod {
  /** Draws what went wrong, and answers what is said of it. */
  static initTextUI(root: Node, code: ErrorCode, answer: unknown): string {
    const { title, message, spoken = message } = wordsOf(code, answer);
    const box = root.find('TextBox') as Node;
    (box.find('Title.Label') as Label).text = title;
    const content = box.find('Content_1') as Label;
    content.text = message;
    box.height = Math.max(LEAST, AROUND + content.height);
    (box.find('Bottom_1') as Node).visible = code !== UNDER_AGE;
    (box.find('Bottom_2') as Node).visible = code === UNDER_AGE;
    return spoken;
  }
}

/** Each text is looked up only when it is needed: before the login most tables aren't here. */
function wordsOf(code: ErrorCode, answer: unknown): Words {
  switch (code) {
    case UNDER_AGE: {
      const [title, message] = [text('Text', 10546), text('Text', 30303)];
      return { title, message, spoken: `${title},${message}` };
    }
    case BANNED:
      return { title: text('Text', 10546), message: text('Text', 10877), spoken: text('TextTTS', 11271) };
    case 'EventListener_HttpError':
      return { title: text('TextLoad', 10548), message: text('TextLoad', 10549) };
    case 'EventListener_HttpFailed': {
      const refused = `${text('TextLoad', 10551)} code:${answer}`;
      return { title: text('TextLoad', 10548), message: answer === OLD_CLIENT ? text('TextLoad', 10563) : refused };
    }
    case 'RES_LOAD_FAILED':
      return { title: text('TextLoad', 10548), message: text('TextLoad', 10565) };
    default:
      return { title: text('Text', 10482), message: text('Text', 10484), spoken: text('TextTTS', 11149) };
  }
}
