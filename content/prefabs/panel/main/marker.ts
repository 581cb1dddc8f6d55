import { type Common, label, layers, list, type Part, pressArea, type TextId, touch, ui } from '../../kit/index.ts';

/** What stands upon the map at the sides: a picture on a disc, and its name below. */
export const marker = { width: 84, height: 122, gap: 14, name: 86 } as const;

const PICTURE = 56;
/** A name may be wider than its cell. */
export const OVER = 22;

export const under = (name: string, fits: readonly TextId[], place: Common): Part =>
  label(name, {
    look: 'place',
    fits,
    align: 'center',
    width: marker.width + 2 * OVER,
    height: 34,
    ...place,
  });

/** Discs one below the other. `behind` is a second label that gets the same name. */
export const markers = (name: string, names: readonly TextId[], place: Common, behind?: string): Part => {
  const words = (label: string) => under(label, names, { x: -OVER, y: marker.name });
  return list(
    name,
    { width: marker.width, gap: marker.gap, fit: true, ...place },
    layers({ width: marker.width, height: marker.height }, [
      { type: 'Image', skin: ui('round_cream'), width: touch, height: touch, x: (marker.width - touch) / 2, y: 0 },
      { type: 'Image', name: 'Image', width: PICTURE, height: PICTURE, x: (marker.width - PICTURE) / 2, y: 12 },
      ...(behind ? [words(behind)] : []),
      words('Name'),
      pressArea(`Button_${name}`),
    ]),
  );
};
