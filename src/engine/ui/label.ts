import type { Reshaped } from '../component';
import { StyledText } from './styled-text';
import { breakLines, measurePieces } from './text-flow';
import { lineHeight, textWidth } from './text-measure';

export type TextAlign = 'left' | 'center' | 'right';
export type TextValign = 'top' | 'middle' | 'bottom';

/**
 * `size`: the node takes the size of the text. `wrap`: the node keeps its width, its height follows the lines.
 * `shrink`: the text becomes smaller until it fits into the node. `clip`: what does not fit ends in "…".
 */
export type LabelOverflow = 'size' | 'wrap' | 'shrink' | 'clip';

/** How the text has been broken and fitted; lengths are those before `scale`. */
export interface FittedText {
  lines: readonly string[];
  width: number;
  height: number;
  scale: number;
}

/** A text in one style. */
export class Label extends StyledText {
  private shownText = '';
  protected side: TextAlign = 'center';
  private level: TextValign = 'middle';
  protected fit: LabelOverflow = 'size';
  #fitted: FittedText = { lines: [], width: 0, height: 0, scale: 1 };
  /** The node's size that the text was fitted to. */
  #room = { width: -1, height: -1 };

  get text(): string {
    return this.shownText;
  }
  /** Tables may lack a text: a throw here would leave all that follows in this frame without a size. */
  set text(text: string | undefined) {
    if ((text ?? '') === this.shownText) return;
    this.shownText = text ?? '';
    this.textDiffers();
  }

  get align(): TextAlign {
    return this.side;
  }
  set align(align: TextAlign) {
    if (align === this.side) return;
    this.side = align;
    this.looksDifferent();
  }

  get valign(): TextValign {
    return this.level;
  }
  set valign(valign: TextValign) {
    if (valign === this.level) return;
    this.level = valign;
    this.looksDifferent();
  }

  get overflow(): LabelOverflow {
    return this.fit;
  }
  set overflow(overflow: LabelOverflow) {
    if (overflow === this.fit) return;
    this.fit = overflow;
    this.textDiffers();
  }

  /** As wide as its text; a longer one breaks into lines of this width. */
  wrapWithin(width: number): void {
    this.overflow = 'size';
    this.layoutNow();
    this.overflow = 'wrap';
    this.node.width = Math.min(this.node.width, width);
  }

  get lines(): readonly string[] {
    return this.fitted.lines;
  }

  get fitted(): Readonly<FittedText> {
    this.arrange();
    return this.#fitted;
  }

  override reshaped(what: Reshaped): void {
    if (what !== 'node' || this.fit === 'size') return;
    const { width, height } = this.#room;
    if (this.node.width === width && (this.fit === 'wrap' || this.node.height === height)) return;
    this.textDiffers();
  }

  /** What is drawn, where that is not the text itself. */
  protected get drawnText(): string {
    return this.shownText;
  }

  protected override layOut(): void {
    const { node } = this;
    this.#room = { width: node.width, height: node.height };
    const lines = this.#breakText();
    const widths = lines.map(line => textWidth(line, this.style));
    const width = Math.max(0, ...widths);
    const height = lines.length * lineHeight(this.style);
    const scale = this.fit === 'shrink' ? Math.min(1, node.width / (width || 1), node.height / height) : 1;
    this.#fitted = { lines, width, height, scale };
    if (this.fit === 'size') node.setSize(width, height);
    if (this.fit === 'wrap') node.height = height;
  }

  #breakText(): string[] {
    const text = this.drawnText;
    if (this.fit === 'size' || this.fit === 'shrink') return text.split('\n');
    const room = this.node.width;
    const widthOf = (piece: string) => textWidth(piece, this.style);
    const lines = text.split('\n').flatMap(line => {
      if (widthOf(line) <= room) return line;
      const broken = breakLines(measurePieces(line, room, widthOf), room);
      return broken.map(pieces => pieces.map(piece => piece.text).join(''));
    });
    return this.fit === 'clip' ? this.#clip(lines) : lines;
  }

  #clip(lines: string[]): string[] {
    const count = Math.max(1, Math.floor(this.node.height / lineHeight(this.style) + 0.01));
    if (lines.length <= count) return lines;
    const last = Array.from(lines[count - 1]!);
    while (last.length > 0 && textWidth(`${last.join('')}…`, this.style) > this.node.width) last.pop();
    return [...lines.slice(0, count - 1), `${last.join('')}…`];
  }
}
