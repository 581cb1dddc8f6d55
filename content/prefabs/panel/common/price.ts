import { column, type ListOptions, label, layers, list, type Part, samples, size, space } from '../../kit/index.ts';

const HEIGHT = 250;
/** Below the things, for the bar when there are more. */
const BAR = 16;

const names = ['TextItem.ItemCfg.nameId', 'TextItem.CurrencyCfg.nameId'];

/** What something costs, three things at once. The button `press` lies on each picture, and a sign may. */
export const price = (name: string, press: string, fields: ListOptions, ...signs: readonly Part[]): Part =>
  list(
    name,
    { sideways: true, columns: 3, fit: true, gap: space.s, height: HEIGHT + BAR, ...fields },
    column({ width: 168, height: HEIGHT, gap: 4 }, [
      layers({ width: 140, height: 140 }, [
        { type: 'Image', name: 'Bg', width: 140, height: 140 },
        { type: 'Image', name: 'Icon', width: 102, height: 102 },
        ...signs,
        { type: 'Button', name: press, width: 140, height: 140 },
      ]),
      label('Name', { look: 'small', lines: 2, align: 'center', fits: names }),
      label('Number', { fontSize: size.tight, bold: true, align: 'center', fits: samples.share }),
    ]),
  );
