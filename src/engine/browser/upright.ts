import { clock } from '../clock.ts';
import { stage } from '../stage.ts';
import { keepAway } from './attention.ts';

/** A phone on its side, or an enlarged page. The game is higher than wide, so there everything is small. */
const LYING = '(min-aspect-ratio: 8/5) and (max-height: 30rem)';

/** Milliseconds after which the on-screen keyboard has surely gone, once a text field has closed. */
const LEAVE = 1000;

/** Asks players by sight to hold their phone upright. Those who can't, as on a fixed phone, press the button and play on, with a page to scroll. */
export function askUpright(box: HTMLElement): void {
  const phone = matchMedia(LYING);
  const show = (isShown: boolean) => {
    box.hidden = !isShown;
    // No needle swings behind it.
    keepAway('upright', isShown);
  };
  // With a mouse, a page is hardly ever so low unless it was enlarged. The game then grows with it.
  let playsOn = !matchMedia('(pointer: coarse)').matches;
  // On some tablets the on-screen keyboard leaves as little height.
  const look = () => show(!playsOn && !stage.isByEar && phone.matches && !document.querySelector('input'));
  // By ear nothing is too small, and the fingers need the whole screen.
  const scroll = () => document.documentElement.classList.toggle('lying', playsOn && !stage.isByEar);
  phone.addEventListener('change', look);
  stage.on('sense', look);
  stage.on('sense', scroll);
  // Players who have turned the phone while typing are asked afterwards.
  document.addEventListener('focusin', () => clock.after(LEAVE, look));
  box.querySelector('button')?.addEventListener('click', () => {
    playsOn = true;
    look();
    scroll();
  });
}
