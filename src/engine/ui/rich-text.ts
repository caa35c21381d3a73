import type { SpriteFrame } from '../asset';
import type { Reshaped } from '../component';
import { callMethods } from '../named-methods';
import type { TouchEvent } from '../touch';
import type { Rect } from '../vec3';
import type { TextAlign } from './label';
import { parseRichText, type RichSpan } from './rich-text-parse';
import { StyledText } from './styled-text';
import { breakLines, measurePieces, type Piece } from './text-flow';
import { findTextImage } from './text-images';
import { lineHeight, textWidth } from './text-measure';
import type { TextStyle } from './text-style';

/** A piece to draw; x and y are measured from the lower left corner of the node to that of the piece. */
export type RichRun = TextRun | ImageRun;

export interface TextRun extends Rect {
  text: string;
  style: Readonly<TextStyle>;
}

export interface ImageRun extends Rect {
  /** Null while it loads. */
  frame: SpriteFrame | null;
  /** Name of the method that a tap calls; "" for none. */
  click: string;
}

interface RichPiece extends Piece {
  height: number;
  span: RichSpan;
}

/** A text with tags for colours, outlines, bold letters and pictures. The node takes its size. */
export class RichText extends StyledText {
  private source = '';
  private wrapWidth = 0;
  private side: TextAlign = 'left';
  #runs: RichRun[] = [];
  /** By name; undefined while they load, null where there is none. */
  #images = new Map<string, SpriteFrame | null | undefined>();
  #hearsTouches = false;

  get text(): string {
    return this.source;
  }
  /** Nothing is an empty text, as in `Label`. */
  set text(text: string | undefined) {
    if ((text ?? '') === this.source) return;
    this.source = text ?? '';
    this.textDiffers();
  }

  /** Where lines break; 0 for nowhere but at "\n" and `<br/>`. */
  get maxWidth(): number {
    return this.wrapWidth;
  }
  set maxWidth(width: number) {
    if (width === this.wrapWidth) return;
    this.wrapWidth = width;
    if (width > 0) this.node.width = width;
    this.textDiffers();
  }

  get align(): TextAlign {
    return this.side;
  }
  set align(align: TextAlign) {
    if (align === this.side) return;
    this.side = align;
    this.textDiffers();
  }

  get runs(): readonly RichRun[] {
    this.arrange();
    return this.#runs;
  }

  /** What it stands in has given it another width. */
  override reshaped(what: Reshaped): void {
    const { width } = this.node;
    if (what === 'node' && this.wrapWidth > 0 && width > 0) this.maxWidth = width;
  }

  override onEnable(): void {
    super.onEnable();
    this.#hearTouches();
  }

  override onDisable(): void {
    this.#hearTouches();
  }

  override dispose(): void {
    for (const frame of this.#images.values()) frame?.decRef();
    this.#images.clear();
  }

  protected override layOut(): void {
    const room = this.wrapWidth || Number.POSITIVE_INFINITY;
    const pieces = parseRichText(this.source, this.style).flatMap(span => this.#piecesOf(span, room));
    const lines = breakLines(pieces, room).map(line => {
      const height = Math.max(lineHeight(this.style), ...line.map(piece => piece.height));
      return { pieces: line, width: line.reduce((sum, piece) => sum + piece.width, 0), height };
    });
    const width = this.wrapWidth || Math.max(...lines.map(line => line.width));
    const height = lines.reduce((sum, line) => sum + line.height, 0);
    const indent = { left: 0, center: 0.5, right: 1 }[this.side];
    this.#runs = [];
    let y = height;
    for (const line of lines) {
      y -= line.height;
      this.#placeLine(line.pieces, (width - line.width) * indent, y);
    }
    this.node.setSize(width, height);
    this.#hearTouches();
  }

  #piecesOf(span: RichSpan, room: number): RichPiece[] {
    if ('text' in span) {
      const height = lineHeight(span.style);
      const pieces = measurePieces(span.text, room, text => textWidth(text, span.style));
      return pieces.map(piece => ({ ...piece, height, span }));
    }
    // Pictures are no higher than the line. One that is still loading keeps the place of a square.
    const frame = this.#imageOf(span.image);
    if (frame === null) return [];
    const height = Math.min(frame?.height ?? Number.POSITIVE_INFINITY, lineHeight(this.style));
    const width = frame ? (height * frame.width) / frame.height : height;
    return [{ text: '', width, height, span }];
  }

  #placeLine(pieces: readonly RichPiece[], left: number, y: number): void {
    let x = left;
    let lastSpan: RichSpan | null = null;
    for (const { span, text, width, height } of pieces) {
      const last = this.#runs.at(-1);
      if (span === lastSpan && last && 'text' in last) {
        last.text += text;
        last.width += width;
      } else {
        const place = { x, y, width, height };
        if ('text' in span) this.#runs.push({ ...place, text, style: span.style });
        else this.#runs.push({ ...place, frame: this.#imageOf(span.image) ?? null, click: span.click });
      }
      lastSpan = span;
      x += width;
    }
  }

  #imageOf(name: string): SpriteFrame | null | undefined {
    if (this.#images.has(name)) return this.#images.get(name);
    this.#images.set(name, undefined);
    let isLate = false;
    findTextImage(name, frame => {
      if (!this.valid) return;
      frame?.addRef();
      this.#images.set(name, frame);
      if (isLate) this.textDiffers();
    });
    isLate = true;
    return this.#images.get(name);
  }

  /** Only a text with pictures to tap takes touches. */
  #hearTouches(): void {
    const hears = this.life.active && this.#runs.some(run => 'click' in run && run.click !== '');
    if (hears === this.#hearsTouches) return;
    this.#hearsTouches = hears;
    if (hears) this.node.on('touch-end', this.#tapped);
    else this.node.off('touch-end', this.#tapped);
  }

  /** A picture names a method of any component beside the text. */
  #tapped = (event: TouchEvent): void => {
    const { node } = this;
    const point = event.placeIn(node);
    const x = point.x + node.anchorX * node.width;
    const y = point.y + node.anchorY * node.height;
    const run = this.#runs.find(
      ({ x: left, y: bottom, width, height }) =>
        x >= left && x <= left + width && y >= bottom && y <= bottom + height,
    );
    if (!run || !('click' in run) || !run.click) return;
    event.stopBubbling();
    callMethods(node, run.click, event);
  };
}
