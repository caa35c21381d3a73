import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { PlayerShow } from '#messages/records/player-show';
import { sysData } from '#state/sys-data';
import { OccupationPVPPlayer } from './player-cards';

/** One side of the match that is on. */
export interface Fighter {
  id: number;
  info: PlayerShow | undefined;
  /** Who stand behind him. */
  assist: number;
  /** His victories after each session. */
  winCount: readonly number[];
  hasOpponent: boolean;
}

/** Where he stands, with what viewers can do for him. */
export class FighterSeat extends Component {
  player = ref(OccupationPVPPlayer);
  txt_wins = ref(Label);
  txt_support = optional(Label);
  txt_win_reward = ref(Label);
  btn_support = ref(Toggle);
  /** What belongs to supporting. */
  support = ref(Node);

  show(fighter: Fighter | undefined, session: number, isRight: boolean): void {
    this.node.active = !!fighter;
    if (!fighter) return;
    this.player.setData(fighter.info);
    this.player.setDirection(isRight);
    const wins = fighter.winCount[session];
    if (wins !== undefined) this.txt_wins.text = `已胜利：${wins}场`;
    if (this.txt_support) this.txt_support.text = `支持人数：${fighter.assist}`;
  }

  showReward([itemId, amount]: readonly [itemId: number, amount: number]): void {
    this.txt_win_reward.text = `获胜可得${sysData.sysItem.getItemCfg(itemId)?.name ?? ''}${amount}`;
  }
}
