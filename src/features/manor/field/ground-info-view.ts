/*
 * Shows one plot's crop, the time until it is ripe, what it yields and the one action open to the
 * viewer: manuring for the owner, stealing for a guest. The plot is kept as a GroundItem and its
 * cell is read anew at each refresh, so the view closes itself once nothing grows or stands there.
 * Both actions go through `playerData.manorData`, which sends the result back as a promise.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ManorCell } from '#messages/records/manor';
import { formatMinute } from '#startup/c-util';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { durationText, getSecond, setSprite } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { ItemCell } from '#ui/kit/item-cell';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { openManureView } from '../goods/open-choice';
import { GroundState, getState, growthTimeIn } from '../manor';
import type { CropRow } from '../rows';
import type { ManorOwner } from '../screen/manor-field';
import type { GroundItem } from './ground-item';

/** What grows on a plot, and what can be done about it. */
export class GroundInfoView extends ViewObject {
  picture = ref(Sprite);
  itemName = ref(Label);
  itemDesc = ref(Label);
  time = ref(Label);
  produce = ref(ItemCell);
  other = ref(ItemCell);
  groundInfoTips = ref(Label);
  manureBtn = ref(Node);
  stealBtn = ref(Node);
  #owner!: ManorOwner;
  #ground!: GroundItem;

  init(owner: ManorOwner, ground: GroundItem): void {
    this.#owner = owner;
    this.#ground = ground;
    this.refresh();
  }

  override refresh(): void {
    const cell = this.#ground.getManorCell();
    const row = sysData.sysHome.cropOf(cell?.type);
    const state = getState(cell);
    const { growing, mature } = GroundState;
    const { isVisitor, s_manorData } = this.#owner;
    // Reaped or stolen from meanwhile.
    if (!cell || !row || (state !== growing && state !== mature)) {
      this.close();
      return;
    }
    void setSprite(this.picture, row.picture);
    this.itemName.text = row.name;
    this.itemDesc.text = `生长需要${durationText(growthTimeIn(s_manorData, row.id, isVisitor))}`;
    // The time left is handed over as a function, so it follows the cell's end time and the server
    // clock. At the end the actions are drawn again, because ripeness swaps which button may show.
    countDown(
      this.time,
      () => (cell.time ?? 0) - getSecond(),
      left => `${formatMinute(left)}后成熟`,
      () => {
        this.time.text = '已成熟';
        this.#showActions(cell, row);
      },
    );
    // A crop without a second output gives item 0 and amount 0, and #show() then hides that cell.
    const [other = 0] = row.output2[0] ?? [];
    this.#show(this.produce, row.output[0], cell.num ?? 0);
    this.#show(this.other, other, cell.newOut?.[other] ?? 0);
    this.#showActions(cell, row);
  }

  #showActions(cell: ManorCell, { stealMax, stealTime }: CropRow): void {
    const { isVisitor } = this.#owner;
    const isRipe = getState(cell) === GroundState.mature;
    this.manureBtn.active = !isVisitor && !isRipe;
    this.stealBtn.active = isVisitor && isRipe;
    this.groundInfoTips.node.active = isVisitor;
    // With a stealMax of 3 and a reapcount of 1, two thefts are left.
    const left = stealMax - (cell.reapcount ?? 0);
    this.groundInfoTips.text = isRipe ? `需要${durationText(stealTime)}，还能偷${left}次` : '成熟后才能偷';
  }

  #show(cell: ItemCell, itemId: number, amount: number): void {
    cell.node.active = amount > 0;
    // Leaves before any item lookup, since the id may be 0 here.
    if (amount === 0) return;
    setItemIcon(cell.icon, itemId);
    cell.quality = sysData.sysItem.qualityOf(itemId);
    cell.count.text = String(amount);
  }

  onclickManure(): void {
    const ground = this.#ground;
    this.close();
    // The plot is held in a local because this view is closed by the time the choice is made. It
    // may itself be gone when the reply arrives, hence the check of `valid` before the animation.
    openManureView(ground, async (item, amount) => {
      if ((await playerData.manorData.manure(ground.cellId, item, amount)) && ground.valid)
        ground.playManureAnimation();
    });
  }

  async onclickSteal(): Promise<void> {
    const { s_manorData } = this.#owner;
    // One theft at a time: a second one ends here with a tip and the view stays open.
    if (playerData.manorData.isStealing) {
      this.viewManage.showTips('你正在偷别的菜地');
      return;
    }
    const isDone = await playerData.manorData.steal(s_manorData?.uid ?? 0, this.#ground.cellId);
    if (!isDone) this.viewManage.showTips('有人抢先了一步');
    // The manor is fetched again whether the theft succeeded or not, as a failure means that the
    // cell shown here is out of date.
    await this.#owner.flushManorView();
    this.close();
  }
}
