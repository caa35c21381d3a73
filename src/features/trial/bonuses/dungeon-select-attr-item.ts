/*
 * Shows which bonus of a kind is chosen and whether it is in force at the moment. setData draws
 * what a choice changes, and #showState what time changes; the latter also runs once a second. A
 * watched video and a confirmed choice both end in #refresh, which redraws the item and then tells
 * its owner.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getShortTimeTxt, setSprite, showRedPoint, timeConvert } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { watchVideo } from '#ui/widgets/video';
import type { BonusGroupRow } from '../rows';
import { DungeonAttrType } from './dungeon-attr-type';

/** Where the videos are shown. */
const VIDEO = 0;

/** One kind of bonuses: what is chosen, and how long it lasts. */
export class DungeonSelectAttrItem extends Component {
  title = ref(Label);
  icon = ref(Sprite);
  desc = ref(RichText);
  state = ref(Label);
  adBtn = ref(Node);
  adCount = ref(Label);
  row: BonusGroupRow | null = null;
  /**
   * Does nothing until setData replaces it, so #refresh can call it without a check.
   */
  changed: () => void = () => {};

  override start(): void {
    this.schedule(this.#showState, 1);
  }

  setData(row: BonusGroupRow, changed: () => void): void {
    this.row = row;
    this.changed = changed;
    this.title.text = row.name;
    // addAttr is keyed by kind, and row.id serves as that key here and when the choice is opened.
    // Without a choice 0 is looked up; an id that has no bonus shows 未选择.
    const bonus = sysData.sysDungeonAttr.getAttrConf(playerData.dungenAttrData.addAttr?.[row.id] ?? 0);
    this.desc.text = bonus?.desc ?? '未选择';
    void setSprite(this.icon, bonus ? DRD.icon.qilingicon + bonus.icon : '');
    this.#showState();
  }

  #showState = (): void => {
    const { row } = this;
    if (!row) return;
    const { dungenAttrData } = playerData;
    const { adCount, hasMonthCard } = dungenAttrData;
    const isBasic = row.active === DungeonAttrType.Basic;
    const isForGood = isBasic && dungenAttrData.isForGood(row);
    const left = isBasic ? dungenAttrData.timeLeft(row) : 0;
    // The order decides which text wins: for good comes before the month card, and the card before
    // the seconds left. A row that is not Basic can only show the card or 未生效.
    if (isForGood) this.state.text = '永久生效';
    else if (hasMonthCard) this.state.text = `月卡生效，剩余${getShortTimeTxt(dungenAttrData.monthCardLeft)}`;
    else if (left > 0) this.state.text = `剩余${timeConvert(left)}`;
    else this.state.text = '未生效';
    // A video is offered only when it would change something. With effectTime 1000 and time 600,
    // 100 seconds are left at 1500 and the button is hidden; from 1600 on it shows.
    this.adBtn.active = isBasic && !isForGood && !hasMonthCard && left === 0;
    this.adCount.text = `${adCount}/${row.activeMax}`;
    showRedPoint(this.adBtn, this.adBtn.active);
  };

  onclickAd(): void {
    watchVideo(VIDEO, async () => {
      if (!(await playerData.dungenAttrData.requestLookAd())) return;
      // Told even if this item is gone, since the count has changed in the player's data; only the
      // redraw needs the item.
      overallEventTarget.emit('DungeonAttrRedChange');
      if (this.valid) this.#refresh();
    });
  }

  onclickSelect(): void {
    const { row } = this;
    if (!row) return;
    viewManage.open('view/trial/bonus_choice', view =>
      view.setData(row.id, row.group, () => void (this.valid && this.#refresh())),
    );
  }

  #refresh(): void {
    // The old callback is passed on, as setData would otherwise replace it.
    if (this.row) this.setData(this.row, this.changed);
    this.changed();
  }
}
