import { stage } from '../stage.ts';
import { madeAt } from './madeAt.ts';

const touches = { pointerdown: 'down', pointermove: 'move', pointerup: 'up', pointercancel: 'cancel' } as const;

/** Lines that a wheel reports, in pixels. */
const LINE = 40;

/** Hands the fingers and the mouse on the canvas to the stage. */
export function hearPointers(canvas: HTMLCanvasElement, pixelsOfUnit: () => number): void {
  let corner = canvas.getBoundingClientRect();
  const place = ({ type, buttons, clientX, clientY }: MouseEvent) => {
    // Asking for the place of the canvas makes the browser lay out the page. While a finger moves, the canvas stays
    // there.
    if (type !== 'pointermove' || !buttons) corner = canvas.getBoundingClientRect();
    const { left, top } = corner;
    return [(clientX - left) / pixelsOfUnit(), (clientY - top) / pixelsOfUnit()] as const;
  };
  for (const [name, type] of Object.entries(touches))
    canvas.addEventListener(name, (event) => {
      const pointer = event as PointerEvent;
      if (type === 'down') {
        if (pointer.button) return;
        // A touch begins with its first finger. Phones may have lost the end of earlier ones.
        if (pointer.isPrimary) stage.lift();
        // A finger that leaves the canvas still reports its end.
        canvas.setPointerCapture(pointer.pointerId);
      }
      stage.touch(type, pointer.pointerId, ...place(pointer), madeAt(pointer));
      // Takes the focus from a text field. What the game says then wasn't there yet when the finger came.
      if (type === 'down') canvas.focus();
    });
  // Browsers also make a mouse click of a touch. It would take the focus from a field that the touch has opened.
  canvas.addEventListener('touchend', (event) => event.cancelable && event.preventDefault());
  canvas.addEventListener(
    'wheel',
    (event) => {
      // Two fingers on a touchpad, which had enlarged the page before the game began, can make it smaller again.
      if (event.ctrlKey && visualViewport && visualViewport.scale > 1) return;
      event.preventDefault();
      stage.wheel(...place(event), (-event.deltaY * (event.deltaMode ? LINE : 1)) / pixelsOfUnit());
    },
    { passive: false },
  );
  // A long press belongs to the game, and so does a mouse that drags while the whole page is selected.
  for (const name of ['contextmenu', 'dragstart']) canvas.addEventListener(name, (event) => event.preventDefault());
}
