/*
 * Shows one slot of a prayer library and handles its lock and strengthen buttons. The page hands
 * in a line, or undefined for an empty slot, through `init`, and sets `changed` to its own redraw.
 * Clicks check local rules first, then ask the server through `statueData`, which updates the
 * shared record. The lock and strengthen requests emit no `statueRedChange`, so `changed` is what
 * brings the new state to the screen.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { audioManage } from '#state/audio-manage';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { type Line, linesOf } from '../lines';
import { textsOf } from './line-texts';

/** A line of a library, which can be locked and strengthened. */
export class StatuePrayAttr extends Component {
  label_quality = ref(Label);
  label_attr = ref(Label);
  label_Percent = ref(Label);
  /** What is missing for a line that is not there yet. */
  label_lock = ref(Label);
  content = ref(Node);
  lock_close = ref(Node);
  lock_open = ref(Node);
  btn_add = ref(Node);
  libId = 1;
  line: Line | undefined;
  changed: () => void = () => {};

  /**
   * `index` counts from 1 and doubles as the number of lines a library needs for this slot to
   * exist. An empty slot looks up the level that grants that many lines: if slot 3 needs level 12
   * and the statue is at 10, the text names level 12. A missing row gives level 0, which counts as
   * open.
   */
  init(libId: number, index: number, line: Line | undefined): void {
    this.libId = libId;
    this.line = line;
    this.content.active = line !== undefined;
    this.label_lock.node.active = line === undefined;
    if (!line) {
      const level = sysData.sysStatue.getUpgradeConfByLvId(libId, index)?.id ?? 0;
      const isOpen = level <= playerData.statueData.statueMsg.lv;
      this.label_lock.text = isOpen ? '祈愿后获得词条' : `圣像 Lv.${level} 解锁`;
      return;
    }
    const { attribute, share, rarity, color } = textsOf(line, libId);
    this.label_quality.text = rarity;
    this.label_attr.text = attribute;
    this.label_Percent.text = `(${share})`;
    for (const label of [this.label_quality, this.label_attr]) label.color = color;
    this.lock_close.active = line.lock > 0;
    this.lock_open.active = line.lock === 0;
    // Hidden only at the full highest value. The lower cap of the present statue level is checked
    // on the click, where a tip can explain it.
    this.btn_add.active = sysData.sysStatue.getHightQualityPerNum(libId, line.attrId, line.attrVal) < 100;
  }

  async onclickLock(): Promise<void> {
    const { line, libId } = this;
    const { statueData } = playerData;
    if (!line) return;
    const { schemeInfo, newSchemeInfo } = statueData.statueMsg;
    const locked = linesOf(schemeInfo, libId).filter(({ lock }) => lock > 0);
    const most = sysData.sysStatue.canLockMaxNum;
    // New lines that wait come first, since settling them may replace the lines shown here. The
    // limit applies only to locking, so a locked line can still be unlocked when the maximum is
    // reached.
    if (linesOf(newSchemeInfo, libId).length > 0) viewManage.showTips('请先保留或替换新词条');
    else if (line.lock === 0 && locked.length >= most) viewManage.showTips(`最多锁定${most}条词条`);
    else if (await statueData.requestChangeItemState(libId, line.index, line.lock > 0 ? 0 : 1))
      this.changed();
  }

  async onClickAdd(): Promise<void> {
    const { line, libId } = this;
    const { sysStatue } = sysData;
    const { statueData, bag } = playerData;
    if (!line) return;
    // Without a configured cost the count is 0, so the bag check lets the request through for any
    // amount from 0 up.
    const [itemId, count] = sysStatue.constConf.refineCost ?? [0, 0];
    if (line.attrVal >= sysStatue.limitOf(libId, line.attrId, statueData.statueMsg.lv))
      viewManage.showTips('词条已达当前上限，请先提升圣像等级');
    else if (bag.getAmount(itemId) < count) showPropSourceView(itemId);
    else if (await statueData.requestStreng(libId, line.index)) {
      void audioManage.playOneShot('sound/sound_2');
      this.changed();
    }
  }
}
