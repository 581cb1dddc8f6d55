import { Image } from './image.ts';

/** A picture to be pressed; its label is a child. */
export class Button extends Image {
  override mouseThrough = false;
}
