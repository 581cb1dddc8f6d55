import { game } from '../core/game.ts';
import { device, make, type Node, type NodeSpec, type TextInput } from '../engine/index.ts';
import { ownTaps } from './ownTaps.ts';

const MOST = 9_999_999_999;
const LANGUAGE_KEY = '__qv_pnro_lbko';

const label = (text: string, y: number): NodeSpec => ({
  type: 'Label',
  x: 25,
  y,
  fontSize: 20,
  color: '#ffffff',
  text,
});
const field = (name: string, prompt: string, y: number, digits = false): NodeSpec => ({
  type: 'TextInput',
  name,
  prompt,
  digits,
  x: 25,
  y,
  width: 200,
  height: 30,
  fontSize: 18,
  color: '#222222',
  background: '#ffffff',
});
const button = (name: string, text: string, y: number): NodeSpec => ({
  type: 'Button',
  name,
  x: 75,
  y,
  width: 100,
  height: 35,
  nodes: [
    { type: 'Shape', drawings: [{ rect: [0, 0, 100, 35], radius: 6, fill: '#5ead83' }] },
    { type: 'Label', name: 'Label', layout: { centerX: 0, centerY: 0 }, fontSize: 18, color: '#ffffff', text },
  ],
});

const box: NodeSpec = {
  type: 'Node',
  name: 'GM',
  x: 20,
  y: 100,
  width: 250,
  height: 330,
  visible: false,
  mouseThrough: false,
  nodes: [
    { type: 'Shape', drawings: [{ rect: [0, 0, 250, 330], fill: '#222222e6' }] },
    label('GM工具', 8),
    label('道具管理', 36),
    field('Type', '道具类型', 64),
    field('Id', '道具ID', 100),
    field('Count', '数量', 136, true),
    button('Add', '添加道具', 172),
    label('语言设置', 216),
    field('Language', '语言代码', 246),
    button('Change', '切换', 284),
  ],
};

/** Gives items, by the server's leave, and changes the language. */
export class GmBox {
  readonly node: Node;

  constructor(parent: Node) {
    this.node = parent.add(make(box));
    this.node.zOrder = 1;
    this.#field('Language').text = device.storage.get(LANGUAGE_KEY) ?? '';
    const act = (name: string, run: () => void) => ownTaps(this.node.child(name), run);
    act('Add', () => attempt('操作失败:', () => this.executeItemCommand()));
    act('Change', () => attempt('登录失败:', () => this.executeLoginCommand()));
  }

  executeItemCommand(): void {
    const type = this.#number('Type') || 1;
    const id = this.#number('Id');
    const count = this.#number('Count') || 1;
    if (!id) throw new Error('道具ID不能为空');
    if (count < 1 || count > MOST) throw new Error('数量需1-9999999999');
    const isConnected = game.WebSocketManager.isConnected;
    game.SenderService.C2S_GmCommand({ type, id, count });
    if (isConnected) console.log(`添加成功：ID[${id}] 数量[${count}]`);
    this.#empty('Count', 'Id');
  }

  executeLoginCommand(): void {
    const language = this.#field('Language').text.trim();
    if (!language) throw new Error('用户名不能为空');
    game.LanguageManager.switchLanguage(language);
    void game.JsonTool.loadAllWords();
    this.#empty('Language', 'Id');
  }

  #field(name: string): TextInput {
    return this.node.child(name) as TextInput;
  }

  #number(name: string): number {
    return Number.parseInt(this.#field(name).text.trim(), 10);
  }

  #empty(...names: string[]): void {
    for (const name of names) this.#field(name).text = '';
  }
}

/** Runs a command, and logs its error. */
function attempt(prefix: string, command: () => void): void {
  try {
    command();
  } catch (error) {
    console.error(prefix, (error as Error).message);
  }
}
