import { Container, type Text } from 'pixi.js';
import { expect, test } from 'vitest';
import { escapeText, Label, TextInput } from '../../src/engine/index.ts';
import { parse } from '../../src/engine/markup.ts';
import { type Line, typeset } from '../../src/engine/typeset.ts';

const face = { size: 20, bold: false, scale: 1 };
const words = (lines: readonly Line[]) =>
  lines.map(({ pieces }) => pieces.map((piece) => ('text' in piece ? piece.text : '□')).join(''));

function labelOf(fields: Partial<Label>): Label {
  return Object.assign(new Label(), fields);
}

test('coloured text and a picture share a line, which is as high as the picture', () => {
  const text = "<font color='#f31041'>3</font>/5 <img src='a.png' width='30' height='40'/>";
  const [line, ...more] = typeset(parse(text), face);
  const three = labelOf({ fontSize: 20, text: '3' });
  expect(more).toEqual([]);
  expect(line?.pieces).toMatchObject([
    { text: '3', color: '#f31041', x: 0 },
    { text: '/5 ', color: undefined, x: three.width },
    { src: 'a.png', width: 30, height: 40 },
  ]);
  const label = labelOf({ fontSize: 20, text });
  expect([label.width, label.height]).toEqual([line?.width, 40]);
  expect(label.width).toBeCloseTo(labelOf({ fontSize: 20, text: '3/5 ' }).width + 30, 0);
});

test.each([
  ['I have <font color=#f31041>5</font> eggs', ['I have ', '5', ' eggs']],
  ['لدي <font color=#f31041>5</font> بيضات', [' بيضات', '5', 'لدي ']],
])('the parts of "%s" are placed in reading order', (text, order) => {
  const parts = [...(labelOf({ text }).children[0]?.children ?? [])].sort((one, other) => one.x - other.x);
  expect(parts.map((part) => (part as Text).text)).toEqual(order);
});

test('a low picture is centred in its line', () => {
  const label = labelOf({ fontSize: 20, text: "5 <img src='a.png' width='15' height='15'/>" });
  expect(label.children[0]?.children.map(({ y }) => y)).toEqual([expect.any(Number), (label.height - 15) / 2]);
});

test.each([
  ['a<br/>b\nc<BR>d', ['a', 'b', 'c', 'd']],
  ["<font size='40'>a</font>b", ['ab']],
  ['1 < 2 & 3 > 2 <b>', ['1 < 2 & 3 > 2 <b>']],
  ['&lt;br/&gt; &amp;lt; &what;', ['<br/> &lt; &what;']],
  ['', []],
  ['a\n\nb', ['a', '', 'b']],
  ['l’eau “vive”', ['l\'eau "vive"']],
  ['“Ann”来了', ['“Ann”来了']],
])('%j becomes the lines %j', (text, lines) => {
  expect(words(typeset(parse(text), face))).toEqual(lines);
});

test('a text field draws a curly apostrophe as narrow as a label does', () => {
  const { lineWidth } = labelOf({ text: "l'eau" });
  for (const part of ['prompt', 'text'])
    expect(Object.assign(new TextInput(), { [part]: 'l’eau' }).lineWidth).toBe(lineWidth);
});

test.each(["<font color='#f31041'>3</font>", 'Tom & Jerry <br/> &lt;', '&amp;amp;'])(
  '%s is drawn as typed',
  (typed) => {
    expect(words(typeset(parse(escapeText(typed)), face))).toEqual([typed]);
  },
);

test.each([
  ['Latin breaks between words', 100, ['Latin', 'breaks', 'between', 'words']],
  ['中文在字间换行', 60, ['中文在', '字间换', '行']],
  ['行首没有标点，是吗？', 120, ['行首没有', '标点，是吗？']],
  ['请在这里等30分钟', 140, ['请在这里', '等30分钟']],
  ['书名《高山》', 60, ['书名', '《高', '山》']],
  ['没有一个字落单', 120, ['没有一个', '字落单']],
  ['坐吧，锅热了，快来吃。', 140, ['坐吧，锅热了，', '快来吃。']],
  ['坐吧！锅热了，快来吃。', 160, ['坐吧！', '锅热了，快来吃。']],
  ['捏小鸟、小兔子和小猫', 140, ['捏小鸟、', '小兔子和小猫']],
  ['自己断开的行<br/>不动', 100, ['自己断开的', '行', '不动']],
  ['No 123456789012', 60, ['No 12', '34567', '89012']],
  ['买 10 coins 吧', 60, ['买 10', 'coins', '吧']],
  ['👨‍👩‍👧👍🏽🇹🇼e\u0301', 1, ['👨‍👩‍👧', '👍🏽', '🇹🇼', 'e\u0301']],
])('%j wraps in %i units', (text, room, lines) => {
  expect(words(typeset(parse(text), { ...face, room }))).toEqual(lines);
});

test('a label takes the size of its text at once, but keeps a side that was set', () => {
  const label = labelOf({ text: 'one' });
  const { width, height } = label;
  label.text = 'one two';
  expect(label.width).toBeGreaterThan(width);
  expect(label.height).toBe(height);
  label.fontSize *= 2;
  expect(label.height).toBe(height * 2);
  label.width = 50;
  label.wrap = true;
  expect([label.width, label.height]).toEqual([50, expect.toSatisfy((now) => now > height * 2)]);
});

test('when a font has come, only texts with one of its characters are drawn anew', () => {
  const [egg, pancake, typed] = [new Label(), new Label(), new TextInput()];
  Object.assign(egg, { text: 'Egg − 5' });
  Object.assign(pancake, { text: 'Pancake 煎饼' });
  Object.assign(typed, { prompt: '名字' });
  const labels = [egg, pancake, typed];
  const before = labels.map((label) => label.children[0]);
  Label.useFont(new Container({ children: labels }), /[\u4e00-\u9fff]/);
  expect(labels.map((label, i) => label.children[0] === before[i])).toEqual([true, false, false]);
});

test('text shrinks a little before a word is broken', () => {
  const fitted = (width: number) => labelOf({ text: 'Experience', width, height: 90, wrap: true, overflow: 'shrink' });
  const whole = fitted(1000).getLocalBounds().width;
  const [near, far] = [0.85, 0.5].map((share) => fitted(share * whole).getLocalBounds().height);
  expect([near, far]).toEqual([expect.toSatisfy((now) => now < 45), expect.toSatisfy((now) => now > 45)]);
});

test('a text that is too large shrinks, is cut or overflows, as the label says', () => {
  const long = { text: 'much too long a text for this box', width: 200, height: 40, wrap: true };
  const drawn = (label: Label) => label.getLocalBounds();
  expect(drawn(labelOf({ ...long })).height).toBeGreaterThan(60);
  const small = drawn(labelOf({ ...long, overflow: 'shrink' }));
  expect(small.height).toBeLessThan(45);
  expect(small.width).toBeGreaterThan(100);
  const cut = drawn(labelOf({ ...long, overflow: 'ellipsis' }));
  expect([cut.width < 205, cut.height < 45]).toEqual([true, true]);
  expect(labelOf({ ...long, overflow: 'hidden' }).clip).toBe(true);
  expect(labelOf({ ...long, text: 'short', overflow: 'hidden' }).clip).toBe(false);
});

test('a very long text is cut to one line within a second', () => {
  const start = performance.now();
  const cut = labelOf({ width: 200, height: 40, overflow: 'ellipsis', text: 'once upon a time '.repeat(1000) });
  const { width } = cut.getLocalBounds();
  expect([width < 205, width > 150, performance.now() - start < 1000]).toEqual([true, true, true]);
});
