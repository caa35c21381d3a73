import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { PlayerShow } from '#messages/records/player-show';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { OccupationPVPPlayer } from './player-cards';

/** One side of the match that is on. */
export interface Fighter {
  info: PlayerShow;
  /** How many stand behind him, where that is told. */
  assist?: number;
  /** His victories after each session. */
  winCount: readonly number[];
}

/** Where he stands, with what viewers can do for him. */
export class FighterSeat extends Component {
  player = ref(OccupationPVPPlayer);
  txt_wins = ref(Label);
  txt_support = ref(Label);
  txt_win_reward = ref(Label);
  btn_support = ref(Toggle);
  /** What belongs to supporting. */
  support = ref(Node);
  /** What the panel calls this side. */
  side = '';
  supported: (side: string) => Promise<void> | undefined = () => undefined;

  onclickSupport(): Promise<void> | undefined {
    return this.supported(this.side);
  }

  /** Sessions count from 0; with -1 all of them have been. */
  show(fighter: Fighter | undefined, session: number): void {
    this.node.active = !!fighter;
    if (!fighter) return;
    const { info, assist, winCount } = fighter;
    this.player.setData(info);
    this.txt_wins.text = `已胜利：${winCount.at(session)}场`;
    this.txt_support.node.active = assist !== undefined;
    this.txt_support.text = `支持人数：${assist}`;
  }

  showReward([itemId, amount]: ItemPair): void {
    this.txt_win_reward.text = `获胜可得${sysData.sysItem.getItemCfg(itemId)?.name ?? ''}${amount}`;
  }
}
