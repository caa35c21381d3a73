/*
 * Draws a sign-in activity as one item for each day, with the last day in a place of its own. The
 * page reads the record and the rows of its group and hands each row to an item, which works out
 * for itself whether the reward is taken, open or still ahead. A claim goes from the item's button
 * to takeReward. Items keep just the activity's id and the day, and read the record afresh
 * whenever they need it.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { takeReward } from '#features/activities/records';
import { activityRecord } from '#state/activities';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { scaleOnLeaf } from '#ui/activities/reward-leaf';
import { TimedPage } from '#ui/activities/timed-page';
import { Leaf } from '#ui/kit/leaf';
import { showRows } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import { canTake, type SigninRow } from './days';

const recordOf = (actId: number) => activityRecord(ACTIVITY_MODE_TYPE.DAILY_SIGNIN, actId);

/** Of rewards. */
const SCALE = 0.8;

/** One day and its rewards. */
export class ActivityEveryDaySVItem2 extends Component {
  leaf = ref(Leaf);
  itemParentNode = ref(Node);
  notLock = ref(Node);
  receiveBtn = ref(Node);
  #actId = 0;
  #day = 0;

  init(actId: number, { day, reward1 }: SigninRow, isLast = false): void {
    this.#actId = actId;
    this.#day = day;
    this.leaf.label.text = `登录${day}天`;
    PropItem.showItems(this.itemParentNode, reward1);
    // The last day has a fixed place in the page, so its scale is left alone.
    if (!isLast) this.itemParentNode.setScale(scaleOnLeaf(reward1.length, SCALE));
    // A missing record counts as no days, which leaves every day ahead and nothing to take.
    const { days = 0 } = recordOf(actId) ?? {};
    const isOpen = canTake(recordOf(actId), day);
    this.notLock.active = days < day;
    this.receiveBtn.active = isOpen;
    // Asked first, because an open day also passes the next test. With 3 days and rewards [1, 2],
    // day 3 is 'today', days 1 and 2 are 'done', and day 4 is 'next'.
    if (isOpen) this.leaf.state = 'today';
    else if (days >= day) this.leaf.state = 'done';
    else this.leaf.state = isLast ? 'last' : 'next';
  }

  async onReceiveBtnClickCB(): Promise<void> {
    // Checked again, since the record may have changed after the item was drawn.
    if (canTake(recordOf(this.#actId), this.#day)) await takeReward(this.#actId, this.#day, 1);
  }
}

/** Rewards for each day on which the player has been there. */
export class ActivitySignin extends TimedPage {
  tipsTxt = ref(Label);
  item = ref(Prefab);
  signinSVParent = ref(Node);
  lastDay = ref(ActivityEveryDaySVItem2);

  override refresh(): void {
    const record = recordOf(this._actId);
    // Without a record the page is emptied: no rows, no text, and the last day hidden.
    const rows = record ? sysData.sysActGeneric.getActivityGenericLoginRefByGroup(this.group) : [];
    this.tipsTxt.text = record ? `累计登录${record.days}天` : '';
    // The rows must come in the order of their days, as the last one is cut off here and shown
    // apart. Of seven rows, six go into the list; a single row leaves the list empty.
    showRows(this.signinSVParent, this.item, rows.slice(0, -1), ActivityEveryDaySVItem2, (item, row) =>
      item.init(this._actId, row),
    );
    const last = rows.at(-1);
    this.lastDay.node.active = last !== undefined;
    if (last) this.lastDay.init(this._actId, last, true);
  }
}

/** The same with a button of its own. */
export class ActivitySigninBenefits extends ActivityViewObject {
  page = ref(ActivitySignin);

  override init(actId: number): void {
    super.init(actId);
    // The page needs its activity before refresh, which looks up the record by it.
    this.page.init(0, actId);
    this.page.refresh();
  }
}
