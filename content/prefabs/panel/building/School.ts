import { arrange, dim, layers, roundButton, screen, sheet, space, touch } from '../../kit/index.ts';
import { first } from './schoolFirst.ts';
import { levels } from './schoolLevel.ts';
import { main } from './schoolMain.ts';
import { research } from './schoolResearch.ts';
import { study } from './schoolStudy.ts';

/** The school of a craft: its recipes, and over them whatever else is open. The screen raises the shade below those. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    dim('Bg'),
    sheet,
    main,
    roundButton('BackButton', 'back', { x: space.l, y: screen.top }),
    roundButton('QueryBtn', 'help', { x: screen.width - space.l - touch, y: screen.top }),
    study,
    first,
    ...levels,
    ...research,
  ]),
);
