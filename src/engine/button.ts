import { Image } from './image.ts';
import { Label } from './label.ts';
import { kind } from './prefab.ts';
import { redraws } from './redraw.ts';

// PixiJS calls the name of a display object `label`. Here that is `name`, and a button's label is its text.
interface Labelled {
  label: string;
}
const Base = Image as Pick<typeof Image, 'fields'> & (new () => Image & Labelled);

/** A picture to be pressed. Without a picture it is a transparent area. */
export class Button extends Base {
  static override readonly fields = {
    ...Image.fields,
    pressedSkin: 'string',
    selectedSkin: 'string',
    selected: 'boolean',
    label: 'string',
  } as const;

  override mouseThrough = false;
  /** The picture while a finger is on the button; without one it stays as it is. */
  declare pressedSkin: string;
  /** The picture while the button is selected, as the open tab is; without one it stays as it is. */
  declare selectedSkin: string;
  declare selected: boolean;
  #pressed = false;

  constructor() {
    super();
    this.on('press', () => this.#press(true));
    this.on('release', () => this.#press(false));
    this.on('leave', () => this.#press(false));
  }

  /** The text of the child `Label`, which is made when there is none. */
  override get label(): string {
    return this.#label?.text ?? '';
  }
  override set label(text: string) {
    (this.#label ?? this.#newLabel()).text = text;
  }

  get #label(): Label | undefined {
    return this.child('Label') as Label | undefined;
  }

  #newLabel(): Label {
    const label = new Label();
    label.name = 'Label';
    label.layout = { centerX: 0, centerY: 0 };
    return this.add(label);
  }

  protected override get shown(): string {
    return (this.#pressed && this.pressedSkin) || (this.selected && this.selectedSkin) || this.skin;
  }

  #press(pressed: boolean): void {
    this.#pressed = pressed;
    if (this.pressedSkin) this.redraw();
  }
}

redraws(Button, { pressedSkin: '', selectedSkin: '', selected: false });

declare module './prefab.ts' {
  interface Kinds {
    Button: typeof Button;
  }
}
kind('Button', Button);
