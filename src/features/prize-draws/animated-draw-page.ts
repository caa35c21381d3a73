import { ref } from '#engine/refs';
import { storage } from '#engine/storage';
import { Toggle } from '#engine/ui/toggle';
import { type Drawn, drawIn } from '#features/activities/draws';
import { audioManage } from '#state/audio-manage';
import { showCommonReward } from '#state/utils';
import { TimedPage } from '#ui/activities/timed-page';

/** A draw whose result comes to light after an animation. It is the player's before: who leaves sees at once what it is. */
export abstract class AnimatedDrawPage extends TimedPage {
  skipToggle = ref(Toggle);
  /** In the device store: "1" for who wants no animation. */
  protected abstract readonly skipKey: string;
  /** From the request until all is shown. The page shall not give away what is still to come. */
  protected isPlaying = false;
  protected drawn: Drawn | null = null;

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    this.skipToggle.checked = Boolean(Number.parseInt(storage.get(this.skipKey) ?? '', 10));
  }

  override onDestroy(): void {
    this.#leave();
  }

  onSkipAniBtnClickCB(): void {
    storage.set(this.skipKey, this.skipToggle.checked ? '1' : '0');
  }

  protected async draw(request: object): Promise<void> {
    this.isPlaying = true;
    this.drawn = (await drawIn(this._actId, request)) ?? null;
    if (!this.valid) this.#leave();
    // The answer may have been lost, and the record be a new one all the same.
    else if (!this.drawn) this.finish();
    else if (this.skipToggle.checked) this.playEnd();
    else this.play();
  }

  /** The animation, with `playEnd` at its end. */
  protected abstract play(): void;

  /** Shows on the page what has come, and then calls `finish`. */
  abstract playEnd(): void;

  protected finish = (): void => {
    this.isPlaying = false;
    const drawn = this.#take();
    if (drawn) this.showWon(drawn);
    this.refresh();
  };

  /** Without the great prizes, which the page itself has presented. */
  protected showWon({ reward }: Drawn): void {
    showCommonReward(reward);
  }

  /** Whoever has left sees the great prizes first. */
  #leave(): void {
    const drawn = this.#take();
    if (!drawn) return;
    showCommonReward(drawn.maxReward);
    showCommonReward(drawn.reward);
  }

  #take(): Drawn | null {
    const { drawn } = this;
    this.drawn = null;
    if (drawn) audioManage.stopLoopAudio();
    return drawn;
  }
}
