import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { Button, escapeText, type Label, type Node, pool, type ScrollPanel } from '../../engine/index.ts';
import { type ChatMessage, holds, MOST, type PlayerLine } from '../../managers/social/chatHistory.ts';
import { headCell } from './players.ts';

/** The name of a head's button, without the player's id. */
export const HEAD = 'Button_List_Head_';

const WIDTH = 522;

/** The heights that the plate and the whole line add to a player's words. */
const PLATE = 28;
const LINE = 100;

/** The same for a line of news. */
const NEWS_PLATE = 25;
const NEWS_LINE = 35;

const PLAIN_BUBBLE = 'resources/image/kit/chat.png';
const NEWS_COLOR = '#8c693d';

/** The places of a line's parts, from the edge at which it stands. The plate turns around its middle. */
const parts = { HeadBg: 17, Head: 17, HeadFrame: 10, Name: 135, Content: 146 } as const;
const BUBBLE = 322;

type Kind = 'ChatContent_Head' | 'ChatContent_Text';

/** The visible lines. Lines that leave the view are used again. */
export class ChatLines {
  #drawn: { readonly kind: Kind; readonly node: Node; readonly line: ChatMessage }[] = [];

  get count(): number {
    return this.#drawn.length;
  }

  lineOf(button: Node): ChatMessage | undefined {
    return this.#drawn.find(({ node }) => node === button.parentNode)?.line;
  }

  has(line: ChatMessage): boolean {
    return holds(
      this.#drawn.map((one) => one.line),
      line,
    );
  }

  /** Shows lines in an empty view, scrolled to the last one. `hasCards`: heads open the cards of their players. */
  draw(view: Node, lines: readonly ChatMessage[], hasCards: boolean): void {
    this.clear();
    for (const line of lines) this.#append(view, line, hasCards);
    scrollToEnd(view);
  }

  /** Adds a line at the end. A player who reads earlier lines stays there, unless the line is their own. */
  add(view: Node, line: ChatMessage, hasCards: boolean): void {
    const follows = isAtEnd(view) || isOwn(line);
    this.#append(view, line, hasCards);
    if (follows) scrollToEnd(view);
  }

  #append(view: Node, line: ChatMessage, hasCards: boolean): void {
    if (this.#drawn.length >= MOST) this.#dropOldest();
    const kind = line.type ? 'ChatContent_Text' : 'ChatContent_Head';
    const node = pool.take(kind, () => game.ResourceManager.make(PrefabsConfig[kind]) as Node);
    if (line.type) writeNews(node, line.content);
    else write(node, line, hasCards);
    view.find('ContentPanel.ContentBox')?.add(node);
    this.#drawn.push({ kind, node, line });
  }

  clear(): void {
    while (this.#drawn.length) this.#dropOldest();
  }

  #dropOldest(): void {
    const oldest = this.#drawn.shift();
    if (!oldest) return;
    oldest.node.remove();
    pool.give(oldest.kind, oldest.node);
  }
}

const windowOf = (view: Node) => view.find('ContentPanel') as ScrollPanel;

export function isAtEnd(view: Node): boolean {
  const { scrollY, endY } = windowOf(view);
  return endY - scrollY < LINE / 2;
}

function scrollToEnd(view: Node): void {
  const panel = windowOf(view);
  panel.scrollTo(0, panel.endY);
}

export const isOwn = (line: ChatMessage): boolean => !line.type && line.roleId === game.RoleManager.getRoleId();

function writeNews(node: Node, news: string): void {
  const words = node.find('Content') as Label;
  words.text = game.StringUtil.getColorText(escapeText(news), NEWS_COLOR);
  fill(node, { Bg: { height: words.height + NEWS_PLATE } });
  node.height = words.height + NEWS_LINE;
}

function write(node: Node, line: PlayerLine, hasCards: boolean): void {
  const isMine = isOwn(line);
  const bubble = game.JsonTool.findRow('RoleChatBubble', line.chatBubbleId)?.imageId;
  fill(node, {
    ...headCell(line),
    Name: { text: escapeText(line.name), align: isMine ? 'right' : 'left' },
    Content: escapeText(line.content),
  });
  for (const [name, from] of Object.entries(parts)) {
    const part = node.find(name) as Node;
    part.x = isMine ? WIDTH - from - part.width : from;
  }
  const { height } = node.find('Content') as Node;
  fill(node, {
    Bubble: {
      skin: (bubble && uiPicture(bubble)) || PLAIN_BUBBLE,
      x: isMine ? WIDTH - BUBBLE : BUBBLE,
      scale: { x: isMine ? -1 : 1, y: 1 },
      height: height + PLATE,
    },
  });
  node.height = height + LINE;
  const button = node.nodes.find((part) => part instanceof Button) as Button;
  button.name = `${HEAD}${line.roleId}`;
  button.visible = hasCards && !isMine;
}
