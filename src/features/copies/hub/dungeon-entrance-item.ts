/*
 * Draws one card from a copy's row, with `setData` as the single way in: the view calls it with a
 * row, and events call it again with the row last given. The lock is worked out first, because it
 * decides whether tickets, progress or neither is shown and whether the clock runs. A row with an
 * item shows tickets, and a row without one shows progress.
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
import { FbId } from '#state/public-def/copies';
import { hubMode } from '#state/slots/hub-modes';
import { sysData } from '#state/sys-data';
import { getTimeDayString, setSprite, showRedPoint } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';
import { clearedLevel, ticketLimit } from '../copy-data';
import type { CopyRow } from '../rows';
import { TicketClock } from './tickets';

const HELD = '#3f8f2f';
const NONE = '#d0482f';

/**
 * The mode's own `progress` goes first, then its `reached`, then the cleared level; an empty text
 * from the mode counts as an answer and stays. With level 12 cleared the fallback is `第12层`, and a
 * copy without levels gets an empty text.
 */
function progressOf({ copyLevelRefs, id }: CopyRow): string {
  const { progress, reached } = hubMode(id);
  return (progress ?? reached)?.() ?? (copyLevelRefs.length > 0 ? `第${clearedLevel(id)}层` : '');
}

/** A copy or another mode as a small card: its name, and how much of it is left for today. */
export class DungeonEntranceItem extends Component {
  bg = ref(Sprite);
  picture = ref(Sprite);
  txtName = ref(Label);
  /** How far the player has come, for modes without tickets. */
  txtNum = ref(RichText);
  ticketNode = ref(Node);
  ticketIcon = ref(Sprite);
  txtCount = ref(RichText);
  lock = ref(Node);
  openTips = ref(Label);
  clock = ref(TicketClock);
  data!: CopyRow;
  fid = 0;
  fbNum = 0;

  override onLoad(): void {
    // Reads `data` when it runs, so a card that has since been given another row refreshes that
    // one.
    const refresh = () => this.setData(this.data);
    for (const event of news) overallEventTarget.on(event, () => this.scheduleOnce(refresh), this);
  }

  setData(row: CopyRow): void {
    this.data = row;
    this.fid = row.id;
    this.txtName.text = row.name;
    // Rather none than that of another, until its own has come.
    for (const sprite of [this.bg, this.picture]) sprite.frame = null;
    void setSprite(this.bg, row.underlay ? DRD.icon.arenabg + row.underlay : '');
    void setSprite(this.picture, row.pic ? `sprite/copyIcon/${row.pic}` : '');
    const { sysFuncOpen } = sysData;
    const functionId = row.unlockingConditions ?? 0;
    // A row without a condition asks about function 0.
    this.lock.active = !sysFuncOpen.IsOpenFunction(functionId);
    // `||` rather than `??`, so that an empty hint is replaced as well.
    this.openTips.text = sysFuncOpen.getFuncOpenCfg(functionId)?.openTips || '未开启';
    const { item = 0 } = row;
    this.ticketNode.active = item > 0 && !this.lock.active;
    this.txtNum.node.active = item === 0 && !this.lock.active;
    if (item > 0) {
      setItemIcon(this.ticketIcon, item);
      // Has to be set before `initFbItemNum`, which falls back on it when the mode has no count of
      // its own.
      this.fbNum = playerData.bag.getAmount(item);
      this.initFbItemNum();
    } else this.txtNum.text = progressOf(row);
    this.updateRedPoint();
    if (this.lock.active) this.clock.stop();
    else this.clock.init(this.fid, getTimeDayString);
  }

  initFbItemNum(): void {
    const { fid } = this;
    // A mode may answer with a text, shown as it is without the icon, or with numbers. Holding 2
    // tickets with a limit of 5 gives a green 2 followed by `/5`; at 0 the number is red.
    const tries = hubMode(fid).tries?.() ?? { left: this.fbNum, of: ticketLimit(fid) };
    const isText = typeof tries === 'string';
    this.ticketIcon.node.active = !isText;
    if (isText) {
      this.txtCount.text = tries;
      return;
    }
    const held = `<color=${tries.left > 0 ? HELD : NONE}>${tries.left}</color>`;
    // These two show only what is held, without a limit behind it.
    const hasLimit = fid !== FbId.team && fid !== FbId.yyfx;
    this.txtCount.text = hasLimit ? `${held}/${tries.of}` : held;
  }

  updateRedPoint(): void {
    showRedPoint(this.node, sysData.sysCopy.getCopyRedPoint(this.fid));
  }

  onClickBtn(): void {
    sysData.sysFuncOpen.goHome(this.data.unlockingConditions ?? 0);
  }
}

const news = [
  'BagItemChange',
  'CopyEndEvent',
  'CopyTicketsRefresh',
  'UpdateActivityRecharge',
  'updateDayAlarmClock',
] as const;
