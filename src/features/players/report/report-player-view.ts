/*
 * Takes one reason for reporting a player and sends it as an event through cvSdk. initView ties
 * the taps of the items to setSelect, which keeps the choice in type, and onClickOk checks that
 * choice and the time of the last report before it sends.
 */
import { ref, refs } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { DAY } from '#startup/game-calendar';
import { cvSdk } from '#startup/platform/cv-sdk';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { getLocalStorage, getSecond, setLocalStorage } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { ReportItem } from './report-item';

/** Reports a player to those who run the game, each at most once a day. */
export class ReportPlayerView extends ViewObject {
  txt_name = ref(Label);
  edit_box = ref(EditBox);
  item_nodes = refs(ReportItem);
  player_id = 0;
  /** The chosen reason; -1 for none. */
  type = -1;
  /**
   * The position is what gets sent as the reason, 4 for 辱骂, so a change of order changes what the
   * numbers mean.
   */
  readonly conf = [
    '骚扰/刷屏/垃圾信息',
    '外挂',
    '不良发言(黄/赌/毒或反动言论)',
    '侵权',
    '辱骂',
    '违规头像/侮辱性昵称/家族名称等',
    '其他',
  ] as const;

  override getViewName(): string {
    return 'ReportPlayerView';
  }

  initView(playerId: number, name: string): void {
    this.player_id = playerId;
    this.txt_name.text = plainText(name);
    for (const [i, item] of this.item_nodes.entries()) {
      item.initData(i, this.conf[i] ?? '');
      item.selectCallback = (index, isSelected) => this.setSelect(index, isSelected);
    }
  }

  /** A reason stays chosen when its own tick is taken away. */
  setSelect(index: number, isSelected: boolean): void {
    if (index === this.type) {
      this.item_nodes[index]?.setSelect(isSelected);
      return;
    }
    this.type = index;
    // Going over the whole list also takes the tick from the former choice.
    for (const [i, item] of this.item_nodes.entries()) item.setSelect(i === index);
  }

  onClickOk(): void {
    if (this.player_id === 0) return;
    if (this.type < 0) {
      this.viewManage.showTips('请选择举报类型');
      return;
    }
    const key = String(this.player_id);
    // The player's id is the key and the time in seconds the value. With no usable number there,
    // he counts as not yet reported; otherwise a report at second 1000 bars the next until 1000 +
    // DAY.
    const reportedAt = Number(getLocalStorage(key));
    if (reportedAt > 0 && reportedAt + DAY > getSecond()) this.viewManage.showTips('已举报过此玩家');
    else {
      this.#send();
      setLocalStorage(key, String(getSecond()));
      this.viewManage.showTips('举报成功');
    }
    // Closes after a refusal for the day too; only a missing reason keeps the view open.
    this.close();
  }

  #send(): void {
    cvSdk.reportEvent('report_player', {
      server_id: playerData.currentArea?.serverId,
      pid: playerData.getPlayerId(),
      target_id: this.player_id,
      reason: this.type,
      desc: this.edit_box.text,
    });
  }
}
