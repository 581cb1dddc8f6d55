import { arrange, button, column, label, progress, samples, space } from '../../kit/index.ts';

/**
 * How far a building is; a tap on the building opens the box below, which offers to speed it up. Above the bar it
 * would leave the map at houses on its upper edge.
 */
export default arrange(
  column({ width: 240 }, [
    progress('ProgressBar'),
    column({ name: 'SpeedUp', ground: 'panel', visible: false, x: 0, y: 44, width: 240, pad: space.m, gap: space.s }, [
      label('Title', { look: 'small', fits: ['加速', 'Speed Up'], align: 'center' }),
      label('Time', { fits: samples.time, align: 'center', bold: true }),
      button('BuildingSpeedUpBtn', { color: 'jade', wide: true, fits: ['加速', 'Speed Up'] }),
    ]),
  ]),
);
