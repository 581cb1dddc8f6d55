import { stage } from '../stage.ts';

/** A phone on its side. The game is higher than wide, so there everything is small. */
const LYING = '(min-aspect-ratio: 8/5) and (max-height: 30rem) and (pointer: coarse)';

/** Asks players by sight to hold their phone upright. Whoever can't, as on a fixed phone, presses the button and plays on. */
export function askUpright(box: HTMLElement): void {
  const phone = matchMedia(LYING);
  const look = () => {
    box.hidden = stage.isByEar || !phone.matches;
  };
  phone.addEventListener('change', look);
  stage.on('sense', look);
  box.querySelector('button')?.addEventListener('click', () => {
    phone.removeEventListener('change', look);
    stage.off('sense', look);
    box.hidden = true;
  });
}
