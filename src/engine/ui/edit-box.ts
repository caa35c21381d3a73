import type { ClickBinding } from '../click-binding';
import { Label, type LabelOverflow, type TextAlign } from './label';
import type { TextStyle } from './text-style';

declare module '../node' {
  interface NodeEvents {
    /** The player has typed. */
    'text-changed': [text: string];
    /** The player has ended it with the Enter key. */
    'text-entered': [];
  }
}

/**
 * Lets the player type over the box's node, with whatever keyboard the place offers, and hands each change to `typed`.
 * Afterwards `text` of the box holds: it may be shorter than what was typed, or another one.
 */
export interface EditBoxHost {
  open(box: EditBox): void;
  close(box: EditBox): void;
}

let host: EditBoxHost = { open() {}, close() {} };

export function setEditBoxHost(next: EditBoxHost): void {
  host = next;
}

/** A line of text that the player can change. While `editing`, the host shows it in place of the painter. */
export class EditBox extends Label {
  protected override side: TextAlign = 'left';
  protected override fit: LabelOverflow = 'clip';
  private hint = '';
  private hintColor = '#a0a0a0';
  /** As servers count, by the `length` of the text: 2 for most emoji. 0 for any length. */
  maxLength = 0;
  /** Such as a password: nobody may read it on the screen. */
  isSecret = false;
  /** The keyboard shows digits first. */
  isNumber = false;
  /** Run with the box each time the player changes the text; setting it from code runs nothing. */
  changes: ClickBinding[] = [];
  #editing = false;

  /** Shown while there is no text. */
  get placeholder(): string {
    return this.hint;
  }
  set placeholder(placeholder: string) {
    this.hint = placeholder;
    this.textDiffers();
  }

  get editing(): boolean {
    return this.#editing;
  }

  protected override get drawnText(): string {
    return (this.isSecret ? '•'.repeat(this.text.length) : this.text) || this.hint;
  }

  override get style(): Readonly<TextStyle> {
    return this.text ? super.style : { ...super.style, color: this.hintColor, gradient: null };
  }

  override onEnable(): void {
    super.onEnable();
    this.node.on('touch-end', this.edit, this);
  }

  override onDisable(): void {
    this.node.off('touch-end', this.edit, this);
    this.finish();
  }

  edit(): void {
    if (this.#editing) return;
    this.#editing = true;
    this.looksDifferent();
    host.open(this);
  }

  /** The player is done, or the box goes away. */
  finish(): void {
    if (!this.#editing) return;
    this.#editing = false;
    this.looksDifferent();
    host.close(this);
  }

  enter(): void {
    this.finish();
    this.node.emit('text-entered');
  }

  /** The host has a new text from the player; a handler may set another one in its place. */
  typed(text: string): void {
    const line = text.replace(/[\r\n]+/g, ' ');
    const next = this.maxLength > 0 ? cut(line, this.maxLength) : line;
    if (next === this.text) return;
    this.text = next;
    for (const change of [...this.changes]) change.run(this);
    this.node.emit('text-changed', this.text);
  }
}

/** Never through the middle of a character. */
function cut(text: string, longest: number): string {
  let length = 0;
  for (const character of text) {
    if (length + character.length > longest) break;
    length += character.length;
  }
  return text.slice(0, length);
}
