/*
 * Types out the dialogue character by character and goes from line to line until one has no
 * successor, then fades out and calls finishCallBack. start begins with the line of curId;
 * showNext resets the state and schedules updateShowChar, which looks its text up through curId on
 * every call. Both the last character and a touch end in #complete, which turns on btnNext and
 * canNext together.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { cvSdk } from '#startup/platform/cv-sdk';
import { sysData } from '#state/sys-data';
import { debounce } from '#state/utils';

/** Seconds for a character. */
const PACE = 0.03;

/** Tells a new player what the game is about, line by line. */
export class NewPlayerDialog extends Component {
  txtDesc = ref(Label);
  btnNext = ref(Node);
  touchNode = ref(Node);
  /** What fades away at the end. */
  uiOpacity = ref(Node);
  curId = 1;
  charIdx = 0;
  /** The line stands there whole. */
  canNext = false;
  finishCallBack: (() => void) | null = null;
  debouncedHandler = debounce(() => this.onClickNext());
  #isLeaving = false;

  get #line() {
    return sysData.sysGuide.getGuideChatCfg(this.curId);
  }

  override start(): void {
    if (this.#line) this.showNext(this.curId);
    else this.exitView();
  }

  showNext(id: number): void {
    const line = sysData.sysGuide.getGuideChatCfg(id);
    if (!line) return;
    this.curId = id;
    this.charIdx = 0;
    this.canNext = false;
    this.txtDesc.text = '';
    this.btnNext.active = false;
    this.touchNode.active = true;
    this.schedule(this.updateShowChar, PACE, line.text.length - 1);
  }

  updateShowChar = (): void => {
    const text = this.#line?.text ?? '';
    // The cap keeps a surplus call from running past the end of the text.
    this.charIdx = Math.min(this.charIdx + 1, text.length);
    this.txtDesc.text = text.slice(0, this.charIdx);
    if (this.charIdx === text.length) this.#complete();
  };

  #complete(): void {
    this.btnNext.active = true;
    this.canNext = true;
  }

  /** A touch anywhere: completes the line and, on the last one, ends the dialogue. */
  onClickJump(): void {
    const line = this.#line;
    // A touch leaves charIdx alone, so a further tick would cut the whole text back to charIdx + 1
    // characters.
    this.unschedule(this.updateShowChar);
    this.txtDesc.text = line?.text ?? '';
    // Has to come before #complete sets canNext: the first touch on a last line still being typed
    // just fills it in, and the second one leaves.
    if (!line?.nextId && this.canNext) this.exitView();
    this.#complete();
  }

  onClickBtn(): void {
    this.debouncedHandler();
  }

  onClickNext(): void {
    // A missing row, a missing nextId and a nextId of 0 all end the dialogue.
    const { nextId = 0 } = this.#line ?? {};
    if (nextId) this.showNext(nextId);
    else this.exitView();
  }

  exitView(): void {
    // The flag is not reset, so a second call during the fade neither reports again nor starts
    // another tween.
    if (this.#isLeaving) return;
    this.#isLeaving = true;
    cvSdk.reportEvent('new_player_dialog', { status: 0 });
    tween(this.uiOpacity)
      .to(1, { opacity: 0 })
      .call(() => {
        this.node.active = false;
        this.backHomeview();
      })
      .start();
  }

  backHomeview(): void {
    this.scheduleOnce(() => this.finishCallBack?.(), 0.3);
  }
}
