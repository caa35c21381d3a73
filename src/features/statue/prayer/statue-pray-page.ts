/*
 * Shows the lines of one chosen library and starts prayers for new ones. `refresh` redraws
 * everything from the shared statue record, and it runs on enabling, on statue and bag events,
 * after a change in a row and when the result view calls back. A prayer passes the local checks in
 * `#ask`, goes to the server, and then opens the result view, where the new lines are settled.
 * Libraries count from 1, while the toggles and rows are arrays from 0.
 */
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { viewManage } from '#ui/views/view-manage';
import { linesOf } from '../lines';
import { PrayerKind } from '../rows';
import { StatuePrayAttr } from './statue-pray-attr';

/** What a prayer of a library costs now: more for each locked line. */
export function priceOf(libId: number, kind: PrayerKind): ItemPair | undefined {
  // The row must match the number of locked lines exactly: two locked lines look for
  // `lockedNumber` 2. Without such a row the price is undefined, and callers then skip the bag
  // check.
  const lines = linesOf(playerData.statueData.statueMsg.schemeInfo, libId);
  const row = sysData.sysStatue.getPrayConf(libId, lines.filter(({ lock }) => lock > 0).length);
  return kind === PrayerKind.superior ? row?.superior : row?.consume;
}

/** The lines of the three libraries, and the prayers for new ones. */
export class StatuePrayPage extends Component {
  toggles = refs(Toggle);
  items = refs(StatuePrayAttr);
  /** What strengthening a line takes. */
  label_refine = ref(Label);
  btnPray = ref(Price);
  btnPrayest = ref(Price);
  libId = 1;
  /**
   * Both prayer buttons go through this one wrapper, so ordinary and superior prayers share a
   * single guard instead of having one each.
   */
  #pray = oneAtATime((kind: PrayerKind) => this.#ask(kind));

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('statueRedChange', this.refresh);
    on('BagItemChange', () => this.scheduleOnce(this.refresh));
    for (const item of this.items) item.changed = this.refresh;
    const [itemId = 0, count] = sysData.sysStatue.constConf.refineCost ?? [];
    const item = sysData.sysItem.getItemCfg(itemId);
    this.label_refine.text = item && `强化词条每次消耗${item.name}×${count}`;
  }

  override onEnable(): void {
    this.refresh();
  }

  /**
   * An arrow property, because it is handed over bare to events, to `scheduleOnce` and to the
   * rows, and has to keep its `this`.
   */
  refresh = (): void => {
    const { statueData } = playerData;
    const { statueMsg } = statueData;
    const { sysStatue } = sysData;
    const lines = linesOf(statueMsg.schemeInfo, this.libId);
    for (const [i, item] of this.items.entries()) {
      const index = i + 1;
      item.init(
        this.libId,
        index,
        lines.find(line => line.index === index),
      );
    }
    // Waiting lines mark a library whether or not it is open. Free room marks it only when open:
    // with 2 lines held and 3 allowed the dot shows, with 3 of 3 it doesn't.
    for (const [i, { node }] of this.toggles.entries()) {
      const isWaiting = linesOf(statueMsg.newSchemeInfo, i + 1).length > 0;
      const hasRoom = linesOf(statueMsg.schemeInfo, i + 1).length < sysStatue.linesAt(i + 1, statueMsg.lv);
      showRedPoint(node, isWaiting || (hasRoom && statueData.isLibraryOpen(i + 1)));
    }
    this.btnPray.showKnown(priceOf(this.libId, PrayerKind.ordinary));
    this.btnPrayest.showKnown(priceOf(this.libId, PrayerKind.superior));
  };

  onClickTog(_event: unknown, libId: string): void {
    const id = Number(libId);
    // The level that grants the first line of this library; below it the library has nothing to
    // show.
    const first = sysData.sysStatue.getUpgradeConfByLvId(id, 1)?.id ?? 0;
    if (!playerData.statueData.isLibraryOpen(id))
      viewManage.showTips(`开服第${sysData.sysStatue.openDayOf(id)}天开启`);
    else if (playerData.statueData.statueMsg.lv < first) viewManage.showTips(`圣像 Lv.${first} 解锁`);
    else this.libId = id;
    // Runs after a refusal too. `libId` is then unchanged, so if library 1 is shown and a closed
    // library 2 is tapped, the first toggle is checked again.
    this.toggles[this.libId - 1]!.checked = true;
    this.refresh();
  }

  onClickPray(): Promise<void> {
    return this.#pray(PrayerKind.ordinary);
  }

  onClickPrayest(): Promise<void> {
    return this.#pray(PrayerKind.superior);
  }

  /** New lines that wait are settled first. */
  async #ask(kind: PrayerKind): Promise<void> {
    // Taken before the request, so that the result opens for the library that was asked for even
    // if another one is chosen meanwhile.
    const { libId } = this;
    const { statueData, bag } = playerData;
    const { lv, newSchemeInfo, schemeInfo } = statueData.statueMsg;
    const price = priceOf(libId, kind);
    const room = sysData.sysStatue.linesAt(libId, lv);
    const locked = linesOf(schemeInfo, libId).filter(({ lock }) => lock > 0);
    if (linesOf(newSchemeInfo, libId).length > 0) this.#showResult(libId);
    else if (room === 0) viewManage.showTips('请先提升圣像等级');
    else if (locked.length >= room) viewManage.showTips('词条已全部锁定，请先解锁一条');
    else if (price && bag.getAmount(price[0]) < price[1]) showPropSourceView(price[0]);
    else if (await statueData.requestToPray(libId, kind)) this.#showResult(libId);
  }

  #showResult(libId: number): void {
    viewManage.open('view/statue/pray_result', view => {
      view.init(libId);
      // The page may be gone by the time the result view calls back, hence the check of `valid`.
      view.setEventCallback(() => this.valid && this.refresh());
    });
  }
}
