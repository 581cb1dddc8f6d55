import {
  type BoxOptions,
  column,
  inside,
  lamp,
  layers,
  type Part,
  roundButton,
  row,
  screen,
  sheet,
  space,
} from '../../kit/index.ts';

const { width, height } = screen;

export interface PageOptions extends BoxOptions {
  /** The name of the button that leads back. */
  back: string;
  heading: Part;
  help?: boolean;
  /** The town, where there may be little to show. */
  town?: Part;
}

/** One of several pages of a panel: as "panel" makes them, with a back button of its own. */
export const page = ({ back, heading, help, town, ...fields }: PageOptions, parts: readonly Part[]): Part =>
  layers({ x: 0, y: 0, width, height, ...fields }, [
    sheet,
    ...(town ? [town] : []),
    column({ ...inside, gap: space.l }, [
      row({ gap: space.s }, [roundButton(back, 'back'), heading, help ? roundButton('QueryBtn', 'help') : lamp]),
      column({ gap: space.m }, parts),
    ]),
  ]);
