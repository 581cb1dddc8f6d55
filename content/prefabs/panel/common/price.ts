import { type ListOptions, label, layers, list, type Part, samples, size, space } from '../../kit/index.ts';

/** Below the things, for the bar when there are more. */
const BAR = 16;

const names = ['TextItem.ItemCfg.nameId', 'TextItem.CurrencyCfg.nameId'];

/** What something costs, three things at once. The button `press` lies on each picture, and a sign may. */
export const price = (
  name: string,
  press: string,
  { side = 172, ...fields }: ListOptions & { side?: number },
  ...signs: readonly Part[]
): Part => {
  const width = side + space.s;
  const square = { width: side, height: side } as const;
  const icon = Math.round(side * 0.74);
  const height = side + 100;
  return list(
    name,
    { sideways: true, columns: 3, fit: true, gap: space.s, height: height + BAR, anchorX: 0.5, ...fields },
    layers({ width, height }, [
      layers({ x: space.s / 2, y: 0, ...square }, [
        { type: 'Image', name: 'Bg', ...square },
        { type: 'Image', name: 'Icon', width: icon, height: icon },
        ...signs,
        { type: 'Button', name: press, ...square },
      ]),
      label('Name', { lines: 2, valign: 'top', align: 'center', fits: names, y: side + 24, width }),
      // Half of it hangs over the lower edge of the picture.
      label('Number', {
        look: 'count',
        fontSize: size.small,
        align: 'center',
        fits: samples.share,
        y: side - 22,
        width,
      }),
    ]),
  );
};
