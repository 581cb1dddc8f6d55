import { clock, type Stop } from '../clock.ts';
import type { Typing, TypingField } from '../device.ts';
import { stage } from '../stage.ts';
import { FONT } from '../typeset.ts';

/** Where a field stands that has no place of its own. */
const MIDDLE = { y: 500, width: 600, height: 90 };

/** The plate is so much larger than the field on each side, in pixels. */
const EDGE = 12;

/** The part of the page that shows. */
const view = visualViewport as VisualViewport;

/** What it tells when the phone's own letters come, and when the phone moves the page because of them. */
const moves = ['resize', 'scroll'] as const;

/** How long the letters take to leave, in milliseconds. */
const LEAVE = 400;

/**
 * The page's own text field, over the place on the stage where the text belongs.
 * Enter and leaving it take the text, Escape gives it up.
 */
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
      const end = (text?: string) => {
        if (close !== own) return;
        close();
        field.closed(text);
      };
      input.addEventListener('input', () => {
        if (field.digits) input.value = input.value.replace(/\D/g, '');
        field.changed?.(input.value);
      });
      input.addEventListener('keydown', (event) => {
        // While a word is still being composed, these keys belong to the keyboard of that language.
        if (event.isComposing) return;
        if (event.key === 'Enter') end(input.value);
        if (event.key === 'Escape') end();
      });
      // The field stays open while the player looks something up in another window.
      input.addEventListener('blur', () => document.activeElement !== input && end(input.value));
      canvas.after(input);
      place();
      stage.on('resize', place);
      for (const event of moves) view.addEventListener(event, place);
      input.focus();
      return own;
    },
  };
}

/**
 * On many phones the letters take half the page. The stage keeps its size meanwhile, and moves up until the field
 * shows. Answers what is to be called with the field whenever something has moved, and without it when it has closed.
 */
function besideLetters(frame: HTMLElement): (input?: HTMLElement) => void {
  /** The page without the letters. */
  let whole: { width: number; height: number } | undefined;
  let stop: Stop = () => {};
  const release = () => {
    whole = undefined;
    Object.assign(frame.style, { height: '', bottom: '', transform: '' });
  };
  return (input) => {
    stop();
    // A finger that leaves the field still lifts from what it has pressed.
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
    // Some phones make the page smaller, others only the part of it that shows.
    const shown = view.height * view.scale;
    const hidden = frame.offsetTop + input.offsetTop + input.offsetHeight + EDGE - shown - view.offsetTop;
    frame.style.transform = `translateY(${-Math.max(0, Math.min(whole.height - shown, hidden))}px)`;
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

/** Lays the field over its place; a unit of the stage is so many pixels long. */
function cover(input: HTMLInputElement, field: TypingField, scale: number): void {
  const { x, y, width, height } = field.place?.() ?? { ...MIDDLE, x: (stage.width - MIDDLE.width) / 2 };
  Object.assign(input.style, {
    position: 'absolute',
    boxSizing: 'border-box',
    left: `${x * scale}px`,
    top: `${y * scale}px`,
    width: `${width * scale}px`,
    height: `${height * scale}px`,
    // The font is that of the stage, so that the words stay where they are.
    font: `${(field.fontSize ?? 36) * scale}px ${FONT}`,
    color: field.color ?? '#4e3715',
    // The stage draws a plate around its own fields, which keeps its edges; one in the middle needs a frame.
    border: `solid ${field.place ? 'transparent' : '#7f5b31'}`,
    borderWidth: field.place ? `${8 * scale}px 0` : `${4 * scale}px`,
    backgroundClip: 'padding-box',
    outline: 'none',
    padding: field.place ? '0' : `0 ${16 * scale}px`,
  });
}
