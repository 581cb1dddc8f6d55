import '../../tools/headless.ts';
import './console.ts';
