/*
 * Shows the present and the next level of the statue side by side and sends the offerings that
 * raise it. Both buttons feed a number of offerings into `#send`, which cuts it down to what the
 * bag can pay. The reply changes the shared record, and the events that follow bring `refresh` to
 * redraw the page. The absence of a row for the next level is what marks the highest level
 * throughout.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { GodAttrItem, showAttributes } from '#features/equipment/stats/god-attr-item';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { LIBRARIES } from './sys-statue';

/** Raises the statue by offerings. */
export class StatueUpgradeView extends Component {
  item_list = refs(GodAttrItem);
  bar = ref(ProgressBar);
  label_bar = ref(Label);
  label_des = ref(Label);
  label_level_cur = ref(Label);
  label_level_next = ref(Label);
  arrow = ref(Node);
  btn_upgrade = ref(Price);
  btn_upgrade_all = ref(Price);
  buttons = ref(Node);
  maxNode = ref(Node);
  /**
   * Sends as many of the wanted offerings as the bag allows: 25 items at 10 each pay for 2, so a
   * wish for 7 becomes 2. With none affordable it shows where to get the item. A level without a
   * cost has nothing to divide by, so all wanted offerings pass.
   */
  #send = oneAtATime(async (offerings: number) => {
    const row = sysData.sysStatue.getUpgradeConf(playerData.statueData.statueMsg.lv + 1);
    if (!row) return;
    const [itemId, count] = row.consume ?? [0, 0];
    const affordable = count > 0 ? Math.floor(playerData.bag.getAmount(itemId) / count) : offerings;
    if (affordable === 0) showPropSourceView(itemId);
    else await playerData.statueData.requestUpgrade(Math.min(affordable, offerings));
  });

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('statueRedChange', this.refresh);
    on('BagItemChange', () => this.scheduleOnce(this.refresh));
  }

  override onEnable(): void {
    this.refresh();
  }

  /**
   * An arrow property, as it is handed over bare to the event and to `scheduleOnce`.
   */
  refresh = (): void => {
    const { sysStatue } = sysData;
    const { statueData } = playerData;
    const { lv, exp } = statueData.statueMsg;
    const now = sysStatue.getUpgradeConf(lv);
    const next = sysStatue.getUpgradeConf(lv + 1);
    // A level without a row, such as one before the first, shows the attributes of the next level
    // at 0, so that both columns list the same ones.
    const none = (next?.magicList ?? []).map(([id]) => [id, 0] as const);
    showAttributes(this.item_list, now?.magicList ?? none, next?.magicList);
    this.label_level_cur.text = `当前等级 Lv.${lv}`;
    this.label_level_next.text = next ? `下一等级 Lv.${lv + 1}` : '';
    this.arrow.active = next !== undefined;
    // Experience starts again with each level, so 35 of 100 gives 0.35. At the highest level the
    // bar is full.
    this.bar.progress = next ? exp / next.exp : 1;
    this.label_bar.text = next ? `${exp}/${next.exp}` : '已满级';
    this.label_des.text = this.#nextLine(lv);
    this.buttons.active = next !== undefined;
    this.maxNode.active = next === undefined;
    // Prices and the red point need a next level; without one the buttons are hidden already.
    if (!next) return;
    this.btn_upgrade.showKnown(next.consume, sysStatue.upgradeNum);
    this.btn_upgrade_all.showKnown(next.consume, statueData.offeringsToRise());
    showRedPoint(this.btn_upgrade_all.node, statueData.getUpgradeRed());
  };

  #nextLine(level: number): string {
    const { sysStatue } = sysData;
    // Asks each library for the level that grants one line more than it holds now, and takes the
    // lowest. With levels 12 and 8 and a library that is full, the full one drops out through the
    // empty array and 8 is named.
    const [next] = LIBRARIES.flatMap(
      libId => sysStatue.getUpgradeConfByLvId(libId, sysStatue.linesAt(libId, level) + 1) ?? [],
    ).sort((a, b) => a.id - b.id);
    return next ? `升至 Lv.${next.id} 可解锁一条祈愿词条加成` : '祈愿词条已全部解锁';
  }

  onClickUpgrade(): Promise<void> {
    return this.#send(sysData.sysStatue.upgradeNum);
  }

  /**
   * Asks for the whole way to the next level; `#send` lowers the number if the bag can't pay for
   * it.
   */
  onClickOneUpgrade(): Promise<void> {
    return this.#send(playerData.statueData.offeringsToRise());
  }
}
