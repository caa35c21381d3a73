import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClashHurt } from '#messages/records/guild-boss';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';

/** What can be won. */
export class GuildPtyRewardTips extends ViewObject {}

/** How the fight goes, for who has signed up for his second one. */
export class GuildPtyExplainView extends ViewObject {
  clickCallback: (() => void) | null = null;

  onClickBtn(): void {
    this.clickCallback?.();
    this.close();
  }
}

/** What each member has dealt, when the fight is over. */
export class GuildPtyRankView extends ViewObject {
  rows = ref(RowList);
  level = ref(Label);

  initView(list: readonly ClashHurt[], bossLv: number): void {
    this.level.text = `公会打到了第${bossLv}层`;
    this.rows.showRows(list, GuildPtyRankItem, (row, entry, i) => row.init(entry, i + 1));
  }
}

export class GuildPtyRankItem extends Component {
  place = ref(Label);
  nameTxt = ref(Label);
  hurt = ref(Label);

  init({ uid, name = '', hurt = 0 }: ClashHurt, place: number): void {
    this.place.text = String(place);
    this.nameTxt.text = uid === playerData.getPlayerId() ? `${name}（我）` : name;
    this.hurt.text = changeNumToK(hurt, 1);
  }
}
