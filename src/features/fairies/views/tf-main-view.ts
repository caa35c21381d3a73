/*
 * Frames a run with its own music and a guarded way out. Both exits of onclickExit emit
 * TFExitFight, and the listener set in onLoad then closes the view.
 */
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { musicBefore, playAgain } from '#ui/home/town/music';
import { FullScreenView } from '#ui/views/full-screen-view';
import { TFFightMgr } from '../fight/tf-fight-mgr';
import { ask } from './ask';

const MUSIC = 'sound/music_5';

/** The screen of a run. */
export class TFMainView extends FullScreenView {
  #music = '';

  override onLoad(): void {
    overallEventTarget.on('TFExitFight', this.close, this);
    // Noted before the fight music starts, so that close can hand it back.
    this.#music = musicBefore();
    void audioManage.play(MUSIC);
  }

  override close(): void {
    // A second call while the view is ending does nothing, so the earlier music is restarted once.
    if (this.node.ending) return;
    super.close();
    playAgain(this.#music);
  }

  /** The run waits for the player at the server. */
  onclickExit(): void {
    const fight = this.getComponent(TFFightMgr)!;
    if (!fight.getIsFight()) {
      overallEventTarget.emit('TFExitFight');
      return;
    }
    // The fight is held while the question is open; a refusal releases the hold under the same
    // key.
    fight.holds.hold('leaving');
    ask('现在退出，下次要从这一波重新开始。确定退出吗？', {
      yes: () => overallEventTarget.emit('TFExitFight'),
      no: () => fight.holds.release('leaving'),
    });
  }

  override getViewName(): string {
    return 'TFMainView';
  }
}
