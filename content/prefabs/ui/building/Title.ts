import { arrange, color, layers, type Part, ribbonTitle } from '../../kit/index.ts';

const width = 450;
const height = 200;

const pole = (x: number): Part => ({
  type: 'Shape',
  x,
  drawings: [
    { rect: [-8, 0, 16, height], radius: 8, fill: color.brownDark },
    { rect: [-4, 4, 8, height - 8], radius: 4, fill: color.brownLight },
  ],
});

/** The town's title between two poles, over the street. */
export default arrange(
  layers({ width, height, mouseThrough: true }, [
    pole(20),
    pole(width - 20),
    ribbonTitle('Cloth', ['Text.CityValueTitle.titleTextId'], { x: 0, y: 12, width }),
  ]),
);
