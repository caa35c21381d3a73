/*
 * Lets the player browse the relics of one slot on two pages that share a single selection.
 * `updateInfo` opens it: `initView` fills the list, then `showPage` picks the page and draws the
 * chosen relic through `updateRelique`. The selection is kept as an index into the slot's rows,
 * and the page components get the row and plan from here. Events for changed relics or bag items
 * lead back through `initView`, which leaves the player's selection alone after the first time.
 */
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ReliqueQualityName } from '../quality-names';
import type { RelicRow } from '../rows';
import { Page, ReliqueChoiceItem } from './relique-choice-item';
import { StarPage } from './star-page';
import { StrengthenPage } from './strengthen-page';

/** The relics that fit into a slot: one of them is put on, its slot strengthened, its stars raised. */
export class ReliqueUpgradeView extends HalfFullScreenView {
  title = ref(Label);
  btn1 = ref(Toggle);
  btn2 = ref(Toggle);
  scr_view = ref(ScrollView);
  item_prefab = ref(Prefab);
  txt_quality = ref(Label);
  strengthen = ref(StrengthenPage);
  stars = ref(StarPage);

  type = 1;
  /** In this slot of the plan. */
  relique_id = 0;
  groupId = 0;
  select_idx = 0;
  select_relique = 0;
  /** The player, or the first opening, has made a choice. */
  has_get = false;
  cur_page = 0;

  override onLoad(): void {
    this.strengthen.left = () => this.close();
    const on = overallEventTarget.onFor(this);
    // The drawing is scheduled and not done inside the event, so the code that emits it can finish
    // its own steps first.
    on('ReliqueAllGroupInfo', () => this.scheduleOnce(this.#raised));
    // Material can also come while the view is open.
    on('BagItemChange', () => this.scheduleOnce(this.#redraw));
  }

  #redraw = (): void => {
    // Page 0 means that `showPage` has not run yet, so there is no content to refresh.
    if (this.cur_page === 0) return;
    // The worn relic is read anew, because putting one on may be the very change that caused the
    // redraw.
    this.initView(this.type, this.#wornId(), this.groupId);
    this.#showRelique();
  };

  #raised = (): void => {
    this.#redraw();
    this.#scrollToChosen();
  };

  #wornId(): number {
    // A plan is a list with one place per slot, so slot 4 is at index 3; 0 stands for an empty
    // slot.
    return playerData.reliqueData.getReliqueGroup(this.groupId)[this.type - 1] ?? 0;
  }

  updateInfo(type: number, relicId: number, planId: number): void {
    const { reliqueData } = playerData;
    this.initView(type, relicId, planId);
    const canStrengthen = reliqueData.getAllRedByType(type);
    const canWear = reliqueData.getEquipFuwenRedByGroup(reliqueData.reliqueData.setGroupId, type);
    // The page of stars opens first only when there is nothing to strengthen or wear and some
    // relic of the slot can rise.
    const toStars = !canStrengthen && !canWear && reliqueData.getCanUpStarReliqueId(type) > 0;
    this.showPage(toStars ? Page.stars : Page.strengthen);
    // Comes last, so the page choice and the red points drawn above still reflect what the player
    // had not seen.
    reliqueData.markSeen(type);
  }

  // The list

  get #rows(): RelicRow[] {
    return sysData.sysRelique.getReliqueListByType(this.type);
  }

  get item_list(): ReliqueChoiceItem[] {
    return this.scr_view.content.getComponentsInChildren(ReliqueChoiceItem);
  }

  initView(type: number, relicId: number, planId: number): void {
    this.type = type;
    this.relique_id = relicId;
    this.groupId = planId;
    const rows = this.#rows;
    if (!this.has_get) {
      const worn = rows.findIndex(({ id }) => id === relicId);
      const owned = rows.findIndex(({ id }) => playerData.reliqueData.isReliqueActive(id));
      // `findIndex` gives -1 for no match. With nothing worn and the second relic owned this is 1;
      // with nothing owned either, `Math.max` turns -1 into 0, the first row.
      this.select_idx = Math.max(0, worn >= 0 ? worn : owned);
      this.has_get = true;
    }
    showRows(this.scr_view.content, this.item_prefab, rows, ReliqueChoiceItem, (item, row, i) => {
      item.setData(i, row, relicId);
      item.selectCallback = index => this.updateRelique(index);
    });
  }

  updateRelique(index: number): void {
    this.select_idx = index;
    this.#showRelique();
    this.#scrollToChosen();
  }

  #showRelique(): void {
    const index = this.select_idx;
    const row = this.#rows[index];
    for (const item of this.item_list) item.setSelect(item.index === index);
    if (!row) return;
    this.select_relique = row.id;
    // Qualities count from 1 and the lists of names and colours from 0.
    this.txt_quality.text = `【${ReliqueQualityName[row.quality - 1]}】`;
    this.txt_quality.color = sysData.sysEquip.color_list[row.quality - 1] ?? '#ffffff';
    if (this.cur_page === Page.strengthen) this.strengthen.show(row, this.groupId);
    else this.stars.updateStarView(row, this.groupId);
    this.updateUpgradeRed();
  }

  #scrollToChosen(): void {
    const last = this.#rows.length - 1;
    if (last < 0) return;
    // Turns the index into a fraction of the way: the second of five relics gives 1 / 4 = 0.25.
    // With a single relic the divisor is 1, which avoids 0 / 0.
    this.scr_view.scrollToPercentHorizontal(this.select_idx / Math.max(1, last), 0.1);
    // Relies on the star page already holding the chosen relic, so `#showRelique` has to run
    // first.
    if (this.cur_page === Page.stars) this.stars.scrollToReached();
  }

  /** `data` "1" for the one before. */
  onclickChange(_event: unknown, data: string): void {
    const count = this.#rows.length;
    // Adding `count - 1` steps back without going below zero: from 0 of 5 it gives 4 % 5 = 4, and
    // forward from 4 it gives 5 % 5 = 0.
    this.updateRelique((this.select_idx + (data === '1' ? count - 1 : 1)) % count);
  }

  // Pages

  onClickBtn(_event: unknown, page: string): void {
    this.showPage(Number(page));
  }

  showPage(page: number): void {
    if (page === this.cur_page) return;
    // Set before the toggle is checked, so a call that comes back for the same page ends at the
    // test above.
    this.cur_page = page;
    const isStars = page === Page.stars;
    (isStars ? this.btn2 : this.btn1).checked = true;
    this.title.text = isStars ? '符文升星' : '符文强化';
    if (isStars) {
      const { reliqueData } = playerData;
      const canRise = reliqueData.getCanUpStarFuwenRed(this.relique_id);
      // The relic from the slot comes first if it can rise, otherwise one of the same type that
      // can. If there is none, the index is -1 and the selection stays.
      const wanted = canRise ? this.relique_id : reliqueData.getCanUpStarReliqueId(this.type);
      const index = this.#rows.findIndex(({ id }) => id === wanted);
      if (index >= 0) this.select_idx = index;
    }
    this.updateRelique(this.select_idx);
  }

  updateUpgradeRed(): void {
    const { reliqueData } = playerData;
    const { type, groupId } = this;
    // The cells' red points mean something else on the other page, so they are redone along with
    // those of the two page buttons.
    for (const item of this.item_list) item.updateRedPoint(this.cur_page, groupId);
    showRedPoint(this.btn1.node, reliqueData.getAllRedByType(type));
    showRedPoint(this.btn2.node, reliqueData.getAllStarRedByType(type));
  }
}
