import { arrange, label, layers, space } from '../../kit/index.ts';

/** The name of a building on a board, readable when the town is small. */
export default arrange(
  layers({ ground: 'board', width: 280, height: 64, pad: [space.m, 0], mouseThrough: true }, [
    label('Label', { look: 'light', fits: ['TextBuilding.Building.nameId'], align: 'center' }),
  ]),
);
