/*
 * Shows how a duel ended, with a row for either side, and leads on to its replay or its details.
 * initView keeps the record for the details button, while the replay is a callback from the
 * opener, so nothing here needs to know how a fight is played.
 */
import { FighterRow } from '#battle/ui/battle-details-view';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FightRecord } from '#messages/records/fight-record';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';

/** Who has won a duel, which can be seen again. */
export class PlayerDuelResult extends ViewObject {
  title = ref(Label);
  own = ref(FighterRow);
  other = ref(FighterRow);
  ownWon = ref(Node);
  otherWon = ref(Node);
  /** Set by who has kept the fight. */
  replay: (() => unknown) | null = null;
  #record: FightRecord | null = null;

  initView(record: FightRecord): void {
    // A missing winSide counts as 0, a win for the left side, which is taken as the own one. A
    // side without fighters leaves its row unfilled.
    const { leftFights: [own] = [], rightFights: [other] = [], winSide = 0 } = record;
    const hasWon = winSide === 0;
    this.#record = record;
    this.title.text = hasWon ? '切磋胜利' : '切磋失败';
    if (own) this.own.setData(own);
    if (other) this.other.setData(other);
    this.ownWon.active = hasWon;
    this.otherWon.active = !hasWon;
  }

  onClickReplay(): unknown {
    return this.replay?.();
  }

  onClickDetails(): void {
    const record = this.#record;
    if (!record) return;
    viewManage.shortLoad('view/home/battle/battle_details', view => {
      view.show();
      view.setData(record);
    });
  }
}
