import { type Common, layers } from './boxes.ts';
import { label } from './label.ts';
import type { Part } from './layout.ts';
import { samples } from './samples.ts';
import { ground, ui } from './theme.ts';

/** A player's head in its frame, which covers its edges. */
export function framedHead(x: number, y: number, side: number): Part[] {
  const edge = Math.round(side * 0.07);
  const inner = { x: x + edge, y: y + edge, width: side - 2 * edge, height: side - 2 * edge } as const;
  return [
    { type: 'Image', name: 'HeadBg', ...inner },
    { type: 'Image', name: 'Head', ...inner },
    { type: 'Image', name: 'HeadFrame', x, y, width: side, height: side },
  ];
}

/**
 * The same on a plate, with the level on a badge at the lower left, where no frame has its ornament.
 * Without a name its parts belong to the box around it.
 */
export function playerHead(side: number, fields: Common = {}): Part {
  const whole = { width: side, height: side } as const;
  const badge = 44;
  return layers({ ...whole, ...fields }, [
    { type: 'Image', skin: ground.inset.skin, slice: ground.inset.slice, ...whole },
    ...framedHead(0, 0, side),
    { type: 'Image', skin: ui('round_cream'), x: -8, y: side - badge + 8, width: badge, height: badge },
    label('HeadLevel', {
      fontSize: 27,
      align: 'center',
      fits: samples.level,
      x: -4,
      y: side - badge + 8,
      width: badge - 8,
      height: badge - 4,
    }),
  ]);
}
