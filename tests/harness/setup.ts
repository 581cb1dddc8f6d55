import '../../tools/headless.ts';
import { watchConsole } from './console.ts';

watchConsole();
