import { clock, type Stop } from '../clock.ts';
import type { Typing, TypingField } from '../device.ts';
import { stage } from '../stage.ts';
import { FONT } from '../typeset.ts';
import { NOTICE } from './keyboard.ts';

/** The place of a field that has none of its own. */
const MIDDLE = { y: 500, width: 600, height: 90 };

/** Pixels by which the plate is larger than the field on each side. */
const EDGE = 12;

/** The visible part of the page. */
const view = visualViewport as VisualViewport;

/** Its events when the phone's keyboard comes, and when the phone moves the page for it. */
const moves = ['resize', 'scroll'] as const;

/** Milliseconds that the phone's keyboard takes to disappear. */
const LEAVE = 400;

/** The page's own text field, over the text on the stage. Enter or leaving it takes the text, Escape doesn't. */
export function browserTyping(canvas: HTMLCanvasElement): Typing {
  const roomFor = besideLetters(canvas.parentElement as HTMLElement);
  let close = () => {};
  return {
    open(field) {
      close();
      const input = make(field);
      const place = () => {
        cover(input, field, canvas.clientWidth / stage.width);
        roomFor(input);
      };
      close = () => {
        close = () => {};
        stage.off('resize', place);
        for (const event of moves) view.removeEventListener(event, place);
        input.remove();
        roomFor();
        canvas.focus();
      };
      const own = close;
      const end = (text?: string, isEntered = false) => {
        if (close !== own) return;
        close();
        // A phone adds a space after each word that it suggests. In a name it would be refused unseen.
        field.closed(text?.trim(), isEntered);
      };
      input.addEventListener('input', () => {
        if (field.digits) input.value = input.value.replace(/\D/g, '');
        field.changed?.(input.value);
      });
      const opened = performance.now();
      input.addEventListener('keydown', (event) => {
        // While a word is being composed, these keys belong to the system's input method. Safari reports it only by the
        // key code 229.
        if (event.isComposing || event.keyCode === 229) return;
        if (event.key === 'Enter') {
          event.preventDefault();
          // The Enter that has opened the field may still be held down, or be pressed twice as a double tap.
          const isSecond = input.value === field.text && event.timeStamp - opened < NOTICE;
          if (!event.repeat && !isSecond) end(input.value, true);
        }
        if (event.key === 'Escape') end();
        if (event.key !== 'Tab') return;
        // The next place is the game, not what comes after it.
        event.preventDefault();
        end(input.value);
      });
      // Android composes every word, also at its Enter. One that only takes the word breaks no line.
      input.addEventListener(
        'beforeinput',
        ({ inputType }) => inputType === 'insertLineBreak' && end(input.value, true),
      );
      // The field stays open while the player looks something up in another window.
      input.addEventListener('blur', () => document.activeElement !== input && end(input.value));
      canvas.after(input);
      place();
      stage.on('resize', place);
      for (const event of moves) view.addEventListener(event, place);
      input.focus();
      if (field.isProposed) input.select();
      return own;
    },
  };
}

/**
 * Moves the stage up until the field shows beside the phone's keyboard, which may take half the page.
 * The returned function is called with the field whenever something has moved, and without it at the end.
 */
function besideLetters(frame: HTMLElement): (input?: HTMLElement) => void {
  /** The size of the page without the keyboard. */
  let whole: { width: number; height: number } | undefined;
  let stop: Stop = () => {};
  const release = () => {
    whole = undefined;
    Object.assign(frame.style, { height: '', bottom: '', transform: '' });
  };
  return (input) => {
    stop();
    // The finger that leaves the field still has to report its end.
    if (!input) {
      stop = clock.after(LEAVE, release);
      return;
    }
    // Another width: the phone has been turned.
    if (innerWidth !== whole?.width || innerHeight > whole.height) {
      release();
      whole = { width: innerWidth, height: innerHeight };
      Object.assign(frame.style, { height: `${frame.offsetHeight}px`, bottom: 'auto' });
    }
    frame.style.transform = '';
    // Some phones make the page smaller, others only its visible part.
    const hidden = input.getBoundingClientRect().bottom + EDGE - view.height - view.offsetTop;
    frame.style.transform = `translateY(${-Math.max(0, Math.min(whole.height - view.height, hidden))}px)`;
  };
}

function make(field: TypingField): HTMLInputElement {
  const input = document.createElement('input');
  input.value = field.text;
  input.placeholder = field.prompt;
  input.setAttribute('aria-label', field.prompt);
  if (field.maxChars) input.maxLength = field.maxChars;
  if (field.digits) input.inputMode = 'numeric';
  input.enterKeyHint = 'done';
  return input;
}

/** Puts the field over its place. `scale` is the pixels of a unit of the stage. */
function cover(input: HTMLInputElement, field: TypingField, scale: number): void {
  const { x, y, width, height } = field.place?.() ?? { ...MIDDLE, x: (stage.width - MIDDLE.width) / 2 };
  Object.assign(input.style, {
    position: 'absolute',
    boxSizing: 'border-box',
    left: `${x * scale}px`,
    top: `${y * scale}px`,
    width: `${width * scale}px`,
    height: `${height * scale}px`,
    // With the stage's font, the words stay where they are.
    font: `${(field.fontSize ?? 36) * scale}px ${FONT}`,
    color: field.color ?? '#4e3715',
    // Fields of the stage have a plate with edges; one in the middle needs a frame.
    border: `solid ${field.place ? 'transparent' : '#7f5b31'}`,
    borderWidth: field.place ? `${8 * scale}px 0` : `${4 * scale}px`,
    backgroundClip: 'padding-box',
    outline: 'none',
    padding: field.place ? '0' : `0 ${16 * scale}px`,
  });
}
