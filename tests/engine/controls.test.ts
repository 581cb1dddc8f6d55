import type { Text } from 'pixi.js';
import { beforeEach, expect, test } from 'vitest';
import {
  Button,
  device,
  Image,
  type Label,
  make,
  Node,
  type ProgressBar,
  type Slider,
  stage,
  TextInput,
  type TypingField,
} from '../../src/engine/index.ts';
import { Fingers } from '../harness/fingers.ts';
import { newStage } from '../harness/stage.ts';

let fingers: Fingers;

beforeEach(() => {
  fingers = new Fingers(newStage());
});

const newSlider = () =>
  stage.root.add(
    make<Slider>({
      type: 'Slider',
      width: 200,
      height: 40,
      max: 10,
      nodes: [
        { type: 'Image', name: 'Fill', x: 10 },
        { type: 'Image', name: 'Thumb', width: 20, anchorX: 0.5 },
      ],
    }),
  );

test('a slider follows the finger in steps, and its handler may set it again', async () => {
  const slider = newSlider();
  const told: number[] = [];
  slider.on('change', (value: number) => {
    told.push(value);
    if (value === slider.min) slider.value = 1;
  });
  await fingers.drag({ x: 100, y: 20 }, { x: -50, y: 300 });
  expect(slider.value).toBe(1);
  expect(told.slice(0, 6)).toEqual([5, 4, 3, 1, 0, 1]);
  await fingers.drag({ x: 20, y: 20 }, { x: 500, y: 20 });
  expect(slider.value).toBe(10);
});

test('a slider keeps its value within its bounds and shows it by its parts', () => {
  const slider = newSlider();
  const state = () => [slider.value, slider.child('Fill')?.width, slider.child('Thumb')?.x];
  slider.value = 5;
  expect(state()).toEqual([5, 90, 100]);
  slider.max = 4;
  expect(state()).toEqual([4, 180, 200]);
  slider.min = slider.max = 9;
  expect(state()).toEqual([9, 0, 0]);
});

test('a slider in a prefab can have a value that only its own bounds allow', () => {
  expect(make<Slider>({ type: 'Slider', value: 500, min: 200, max: 900 }).value).toBe(500);
});

test('a button shows its pictures and its label', () => {
  class Shown extends Button {
    get picture(): string {
      return this.shown;
    }
  }
  const button = stage.root.add(new Shown());
  Object.assign(button, {
    width: 100,
    height: 50,
    skin: 'up',
    pressedSkin: 'down',
    selectedSkin: 'open',
    graySkin: 'pale',
    label: 'Buy',
  });
  const pictures = [button.picture];
  stage.touch('down', 1, 10, 10);
  pictures.push(button.picture);
  stage.touch('move', 1, 300, 300);
  pictures.push(button.picture);
  button.selected = true;
  pictures.push(button.picture);
  button.gray = true;
  expect([...pictures, button.picture]).toEqual(['up', 'down', 'up', 'open', 'pale']);
  const label = button.find<Label>('Label');
  expect([label?.text, label?.x]).toEqual(['Buy', 50 - (label?.width ?? 0) / 2]);
});

test('light text on a button turns dark while the button is grey, because its picture is light then', () => {
  const words = ['#fff7e2', '#271607'].map((color) => ({ type: 'Label', text: 'Buy', color }) as const);
  const button = stage.root.add(make<Button>({ type: 'Button', skin: 'green', graySkin: 'pale', nodes: words }));
  const colors = [true, false].map((gray) => {
    button.gray = gray;
    return button.nodes.map(({ children: [letters] }) => (letters as Text).style.fill);
  });
  expect(colors).toEqual([
    ['#271607', '#271607'],
    ['#fff7e2', '#271607'],
  ]);
});

test('what lies under a transparent button is darker while a finger is on it', () => {
  const [icon, button] = [new Image(), new Button()];
  const row = stage.root.add(new Node());
  for (const node of [row, icon, button]) node.resize(100, 50);
  row.add(icon);
  row.add(button);
  const tints = [icon.tint];
  stage.touch('down', 1, 10, 10);
  tints.push(icon.tint);
  // The finger scrolls the list.
  stage.dropTap(1);
  tints.push(icon.tint);
  expect(tints.map((tint) => tint === 0xffffff)).toEqual([true, false, true]);
});

test('the player types into a text field of the system', async () => {
  let field: TypingField | undefined;
  let open = 0;
  const { typing } = device;
  device.typing = {
    open(asked) {
      field = asked;
      open++;
      return () => open--;
    },
  };
  const told: string[] = [];
  const input = stage.root.add(new TextInput());
  Object.assign(input, { x: 10, y: 20, width: 200, height: 50, prompt: 'Name', maxChars: 6 });
  for (const event of ['input', 'enter']) input.on(event, (text: string) => told.push(`${event} ${text}`));
  await fingers.tap(input);
  expect(field).toMatchObject({ text: '', prompt: 'Name', maxChars: 6 });
  expect(field?.place?.()).toEqual({ x: 10, y: 20, width: 200, height: 50 });
  field?.changed?.('<b>');
  field?.closed('<b>', true);
  field?.closed('<b>', false);
  field?.closed(undefined);
  expect([input.text, told]).toEqual(['<b>', ['input <b>', 'enter <b>']]);
  open = 0;
  await fingers.tap(input);
  input.destroy();
  device.typing = typing;
  expect(open).toBe(0);
});

test('a progress bar whose value is not a number is empty', () => {
  const bar = make<ProgressBar>({
    type: 'ProgressBar',
    width: 200,
    value: 0.5,
    nodes: [{ type: 'Image', name: 'Fill' }],
  });
  bar.value = Number.NaN;
  expect(bar.child('Fill')?.width).toBe(0);
});

test('a progress bar with little progress is at least as wide as its round ends', () => {
  const bar = make<ProgressBar>({
    type: 'ProgressBar',
    width: 200,
    nodes: [{ type: 'Image', name: 'Fill', height: 32 }],
  });
  const widthAt = (value: number) => {
    bar.value = value;
    return bar.child('Fill')?.width;
  };
  expect([0, 0.01, 0.5, 1.5].map(widthAt)).toEqual([0, 32, 100, 200]);
});
