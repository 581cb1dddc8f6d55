import { useFont } from '../../src/engine/browser/font.ts';
import { startInBrowser } from '../../src/engine/browser/start.ts';
import { loader } from '../../src/engine/index.ts';

const [canvas, button] = [document.querySelector('canvas'), document.querySelector('button')];
await startInBrowser(canvas as HTMLCanvasElement, button as HTMLButtonElement);
await useFont('game', 'resources/font/SourceHanSansCN-Normal.otf');
await loader.usePictures('resources/image/index.json');
