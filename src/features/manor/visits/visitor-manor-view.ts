/*
 * Shows another player's manor and lets the visitor steal from its plots. `init` sets the id that
 * each load asks for; `flushManorView` then fetches the data, stores it in `s_manorData` and has
 * the field and the theft clock redraw from it. The end of a theft, either way, triggers the same
 * load. The player's own manor view is kept as `#home`: its shop tips are copied here, and it is
 * loaded anew when the visit ends.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ManorInfo } from '#messages/records/manor';
import { gameApi, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { FullScreenView } from '#ui/views/full-screen-view';
import type { GroundItem } from '../field/ground-item';
import { openManorShop } from '../goods/manor-shop-view';
import { GroundState, thiefAt } from '../manor';
import { ManorField, type ManorOwner } from '../screen/manor-field';
import type { ManorView } from '../screen/manor-view';
import { openRepellInfoView } from '../thieves/open-thief';
import { StealTimeUpdateItem } from '../thieves/steal-time-update-item';

/** Somebody else's manor. The player's own lies open beneath it. */
export class VisitorManorView extends FullScreenView implements ManorOwner {
  title = ref(Label);
  field = ref(ManorField);
  stealTimeUpdateItem = ref(StealTimeUpdateItem);
  /** The shop calls out here what it does at home. */
  manorShopTips = refs(Node);
  readonly isVisitor = true;
  s_manorData: ManorInfo | undefined;
  #id = 0;
  #home!: ManorView;

  init(id: number, home: ManorView, name = ''): void {
    this.#id = id;
    this.#home = home;
    this.title.text = `${plainText(name)}的庄园`;
  }

  override onLoad(): void {
    this.field.init(this);
    for (const event of ['ManorPlunderFail', 'ManorPlunderSuccess'] as const)
      overallEventTarget.on(event, this.refresh, this);
  }

  override async start(): Promise<void> {
    await this.flushManorView();
  }

  override update(): void {
    // Copied on each update, so a change at home shows here without an event; a tip that has no
    // counterpart at home stays hidden.
    for (const [i, tips] of this.manorShopTips.entries())
      tips.active = this.#home.manorShopTips[i]?.active ?? false;
  }

  override refresh = (): void => void this.flushManorView();

  async flushManorView(): Promise<boolean> {
    const reply = replyOf(await gameApi.homeManorApi.onOtherManorInfo(this.#id));
    // The view may have been closed during the request, and then nothing may be drawn. `false`
    // tells callers that no new data is in place.
    if (!this.valid) return false;
    if (!reply) {
      this.viewManage.showTips('现在无法拜访');
      this.close();
      return false;
    }
    // Must be set before the field is flushed, as this view is the owner from which the field was
    // set up.
    this.s_manorData = reply;
    this.field.flush();
    this.stealTimeUpdateItem.init();
    return true;
  }

  touched(ground: GroundItem): void {
    const cell = ground.getManorCell();
    const { growing, mature, stealing } = GroundState;
    // A crop with a `stealMax` of 2 can be robbed while `reapcount` is 0 or 1. An empty plot or an
    // unknown crop gives 0 < 0, so nothing can be stolen.
    const canSteal = (cell?.reapcount ?? 0) < (sysData.sysHome.cropOf(cell?.type)?.stealMax ?? 0);
    // A theft under way leads to the thief. Growing crops open the plot's view whatever was taken,
    // ripe ones only while something may still be stolen; other plots ignore the touch.
    if (ground.state === stealing && cell) openRepellInfoView(this, thiefAt(cell));
    else if (ground.state === growing || (ground.state === mature && canSteal))
      this.viewManage.open('view/home/park/manor/ground_info_view', view => view.init(this, ground));
  }

  onclickOpenBuild(): void {}

  onclickShop(): void {
    openManorShop();
  }

  onclickClose(): void {
    this.close();
    void this.#home.flushManorView();
  }

  /** The park doesn't lie beneath for who was called here in the chat. */
  backToPark(): void {
    // The park is brought up first, and both manors close only in the callback of `whenAllSeen`,
    // so that it is there when they go.
    if (!this.viewManage.getViewByName('ParkView')) sysData.sysFuncOpen.goHome(Functions.HOME_PARK);
    this.viewManage.whenAllSeen(() => {
      this.close();
      this.#home.close();
    });
  }
}
