import { type Arranged, arrangement } from './arrange';
import type { TextStyle } from './text-style';
import { Visual } from './visual';

/** What labels and rich texts share: a style, and a layout that is made anew once a frame at most. */
export abstract class StyledText extends Visual implements TextStyle, Arranged {
  private look: TextStyle = {
    font: '',
    size: 24,
    color: '#ffffff',
    bold: false,
    outlineColor: '#000000',
    outlineWidth: 0,
    shadowColor: '',
    gradient: null,
    lineHeight: 0,
  };
  #stale = true;

  /** Breaks and places the text and sizes the node. */
  protected abstract layOut(): void;

  get followsParent(): boolean {
    return false;
  }

  get style(): Readonly<TextStyle> {
    return this.look;
  }

  get font(): string {
    return this.look.font;
  }
  set font(font: string) {
    this.#restyle('font', font);
  }
  get size(): number {
    return this.look.size;
  }
  set size(size: number) {
    this.#restyle('size', size);
  }
  get color(): string {
    return this.look.color;
  }
  set color(color: string) {
    this.#restyle('color', color);
  }
  get bold(): boolean {
    return this.look.bold;
  }
  set bold(bold: boolean) {
    this.#restyle('bold', bold);
  }
  get outlineColor(): string {
    return this.look.outlineColor;
  }
  set outlineColor(color: string) {
    this.#restyle('outlineColor', color);
  }
  get outlineWidth(): number {
    return this.look.outlineWidth;
  }
  set outlineWidth(width: number) {
    this.#restyle('outlineWidth', width);
  }
  get shadowColor(): string {
    return this.look.shadowColor;
  }
  set shadowColor(color: string) {
    this.#restyle('shadowColor', color);
  }
  get gradient(): [string, string, string] | null {
    return this.look.gradient;
  }
  set gradient(gradient: [string, string, string] | null) {
    this.#restyle('gradient', gradient);
  }
  get lineHeight(): number {
    return this.look.lineHeight;
  }
  set lineHeight(height: number) {
    this.#restyle('lineHeight', height);
  }

  /** Sizes the node at once; otherwise that happens at the end of the frame. */
  layoutNow(): void {
    this.arrange();
  }

  arrange(): void {
    if (!this.#stale) return;
    this.#stale = false;
    this.layOut();
  }

  override onEnable(): void {
    arrangement.add(this);
  }

  /** To be called by every setter that changes the text or its shape. */
  protected textDiffers(): void {
    this.#stale = true;
    this.looksDifferent();
    arrangement.add(this);
  }

  #restyle<K extends keyof TextStyle>(name: K, value: TextStyle[K]): void {
    if (value === this.look[name]) return;
    this.look[name] = value;
    this.textDiffers();
  }
}
