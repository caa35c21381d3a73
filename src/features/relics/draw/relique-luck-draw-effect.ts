import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { ViewObject } from '#ui/views/view-object';
import { ResultKind, showGainReliqueView } from './draw';

/** Seconds that the runes take to find what was drawn. */
const SEARCH = 1.8;

/** Plays between a draw and its result. */
export class ReliqueLuckDrawEffect extends ViewObject {
  setData(rewards: readonly ItemChange[], kind: ResultKind = ResultKind.draw, gained = 0): void {
    void audioManage.playOneShot('sound/sound_6');
    this.scheduleOnce(() => {
      showGainReliqueView({ rewards, kind, gained });
      this.viewManage.whenAllSeen(() => this.valid && this.close());
    }, SEARCH);
  }
}
