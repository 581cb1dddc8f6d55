import { stage } from '../stage.ts';

/** What keeps the player from the game: another page or app, or a notice over the game. */
const elsewhere = new Set<string>();

/** Raises `blur` when the player leaves the game, and `focus` when nothing keeps them from it any more. */
export function keepAway(reason: string, isAway: boolean): void {
  const wasAway = elsewhere.size > 0;
  if (isAway) elsewhere.add(reason);
  else elsewhere.delete(reason);
  if (wasAway === elsewhere.size > 0) return;
  // A phone call may take over the finger on the screen.
  if (!wasAway) stage.lift();
  stage.raise(wasAway ? 'focus' : 'blur');
}

/** The stage also gets `online` when the device is back in a network. */
export function hearAttention(canvas: HTMLCanvasElement): void {
  const look = (isAway: boolean) => keepAway('page', isAway);
  window.addEventListener('blur', () => look(true));
  window.addEventListener('focus', () => {
    look(false);
    // After a click on the browser's own toolbar the page has the focus, but nothing on it that receives keys.
    if (!document.activeElement?.matches('input')) canvas.focus();
  });
  // Not every browser reports that its window has the focus again, but a touch or a key shows it.
  for (const name of ['pointerdown', 'keydown']) window.addEventListener(name, () => look(false), true);
  document.addEventListener('visibilitychange', () => look(document.hidden));
  window.addEventListener('online', () => stage.raise('online'));
}
