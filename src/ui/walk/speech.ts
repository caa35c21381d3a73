import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { below, setSprite } from '#state/utils';

/** Seconds that a line stays. */
const USUAL = 4;
/** Longer texts have several lines. */
const BREADTH = 180;
/** Between a bubble and the edge of the screen, at whose top stands what the player has. */
const GAP = 12;
const GAP_ABOVE = 150;

interface Talk {
  nextLine: () => string;
  pause: readonly [least: number, most: number];
  /** That each line stays. */
  seconds: number;
}

/** What somebody says, over his head. A new line takes the place of the last one, and stays its whole time. */
export class Speech extends Component {
  bubble = ref(Node);
  text = ref(Label);
  face = ref(Sprite);
  #talk: Talk | null = null;
  /** Over his head. */
  #foot = 0;

  override onLoad(): void {
    this.#foot = this.bubble.y;
  }

  get isOpen(): boolean {
    return this.bubble.active;
  }

  say(text: string, seconds = USUAL): void {
    this.text.text = text;
    this.text.wrapWithin(BREADTH);
    this.#open(this.text.node, seconds);
  }

  /** In place of words. */
  showFace(picture: string, seconds = USUAL): void {
    void setSprite(this.face, picture);
    this.#open(this.face.node, seconds);
  }

  hush = (): void => {
    this.bubble.active = false;
  };

  /**
   * Says something now and then, with a pause of `least` to below `most` seconds in between. Asked again, it goes on with
   * the new lines alone.
   */
  talk(nextLine: () => string, pause: readonly [least: number, most: number], seconds = USUAL): void {
    this.#talk = { nextLine, pause, seconds };
    this.#wait();
  }

  /** Who stands at the edge of the screen can still be read; the words of who is out of sight stay with him. */
  override lateUpdate(): void {
    const { bubble, node, isOpen } = this;
    if (!isOpen) return;
    const { width, height } = bubble.worldBox;
    const scale = width / bubble.width || 1;
    const { x, y } = node.worldPosition;
    const half = width / 2;
    const within = Math.max(half + GAP, Math.min(screen.visibleWidth - half - GAP, x));
    bubble.x = Math.max(-half, Math.min(half, within - x)) / scale;
    const above = y + this.#foot * scale + height - (screen.visibleHeight - GAP_ABOVE);
    bubble.y = this.#foot - Math.max(0, Math.min(height, above)) / scale;
  }

  #open(shown: Node, seconds: number): void {
    for (const { node } of [this.text, this.face]) node.active = node === shown;
    this.bubble.active = true;
    // The same callback has one timer.
    this.scheduleOnce(this.hush, seconds);
  }

  #wait(after = 0): void {
    const [least, most] = this.#talk?.pause ?? [0, 0];
    this.scheduleOnce(this.#speakUp, after + least + below(most - least));
  }

  #speakUp = (): void => {
    const { nextLine = () => '', seconds = 0 } = this.#talk ?? {};
    const line = nextLine();
    // Nobody is interrupted by what he says by the way.
    if (line && !this.isOpen) this.say(line, seconds);
    this.#wait(seconds);
  };
}
