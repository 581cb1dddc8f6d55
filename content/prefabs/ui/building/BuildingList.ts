import { arrange, label, layers, list, roundButton } from '../../kit/index.ts';

/** What can be done with the building that is being placed. */
const tool = layers({ width: 96, height: 96 }, [
  roundButton('Button_BuildingList', 'round_cream', { width: 96, height: 96 }),
  { type: 'Image', name: 'Icon', width: 56, height: 56 },
  label('Index', { fits: ['2'], visible: false }),
]);

export default arrange(layers('', [list('List', { columns: 3, fit: true, width: 320, height: 96 }, tool)]));
