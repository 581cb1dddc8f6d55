import type { Typing, TypingField } from '../device.ts';
import { stage } from '../stage.ts';
import { FONT } from '../typeset.ts';

const middle = () => ({ x: (stage.width - 600) / 2, y: 500, width: 600, height: 90 });

/**
 * The page's own text field, over the place on the stage where the text belongs.
 * Enter and leaving it take the text, Escape gives it up.
 */
export function browserTyping(canvas: HTMLCanvasElement): Typing {
  let close = () => {};
  return {
    open(field) {
      close();
      const input = make(field);
      const lay = () => cover(input, field, canvas);
      lay();
      // Many phones make room for their letters, and the stage becomes smaller.
      stage.on('resize', lay);
      close = () => {
        close = () => {};
        stage.off('resize', lay);
        input.remove();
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
      // Whoever only looks something up in another window comes back to it.
      input.addEventListener('blur', () => document.activeElement !== input && end(input.value));
      canvas.after(input);
      input.focus();
      return own;
    },
  };
}

function make(field: TypingField): HTMLInputElement {
  const input = document.createElement('input');
  input.value = field.text;
  input.placeholder = field.prompt;
  input.ariaLabel = field.prompt;
  if (field.maxChars) input.maxLength = field.maxChars;
  if (field.digits) input.inputMode = 'numeric';
  input.enterKeyHint = 'done';
  return input;
}

/** Puts the field where the text belongs. */
function cover(input: HTMLInputElement, field: TypingField, canvas: HTMLCanvasElement): void {
  const { x, y, width, height } = (field.place ?? middle)();
  const { left, top } = canvas.getBoundingClientRect();
  const scale = canvas.clientWidth / stage.width;
  Object.assign(input.style, {
    position: 'fixed',
    boxSizing: 'border-box',
    left: `${left + x * scale}px`,
    top: `${top + y * scale}px`,
    width: `${width * scale}px`,
    height: `${height * scale}px`,
    // As the stage writes it, so that the words stay where they are.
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
