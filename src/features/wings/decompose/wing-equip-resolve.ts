/*
 * Shows the pieces that are not worn, lets the player mark some and sends them off to be broken
 * up. The marks live in `selectIdList` by piece id, apart from the cells, so they outlast
 * scrolling and a change of filter. Events about the bag, the worn pieces and the filter all lead
 * to `updateWingBagList`, which first drops marks that no longer hold, then fills the list, then
 * has `updateInfo` count the yield.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { OcclusionView } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { CellPlace, type WingEquipItem } from '../cells/wing-equip-item';
import { WingBagList } from '../screen/wing-bag-list';
import { anyPiece, FilterOf, filterPieces, type WingFilter } from '../screen/wing-filter';
import { type FilterPage, WingFilterView } from '../screen/wing-filter-view';
import { type WingRecord, yieldOf } from '../values';

/** Turns pieces that nobody wears into strengthening material. */
export class WingEquipResolve extends OcclusionView {
  icon = ref(Sprite);
  /** The material that the chosen pieces give. */
  own = ref(Label);
  own_wing = ref(Label);
  bag = ref(WingBagList);
  filterViews = ref(WingFilterView);
  /**
   * Unique ids of pieces, not ids of their kind, so two equal pieces can be marked separately.
   */
  readonly selectIdList = new Set<number>();
  /**
   * A copy, so that the shared `anyPiece` isn't the object held here.
   */
  filter: WingFilter = { ...anyPiece };

  override onLoad(): void {
    overallEventTarget.on('UpdateWingFilter', this.#filterChanged, this);
    overallEventTarget.on('WingEquipBagUpdate', this.#changed, this);
    overallEventTarget.on('WingEquipChange', this.#changed, this);
    setItemIcon(this.icon, sysData.sysWing.wingParameter.wingStrPop);
    this.updateWingBagList();
  }

  /**
   * Rebuilds through `scheduleOnce` instead of inside the event itself.
   */
  #changed = (): void => this.scheduleOnce(this.#refresh);

  #refresh = (): void => this.updateWingBagList();

  /**
   * The same event serves other lists too, so those meant for them are passed over. The list goes
   * back to the top because its old position means nothing under a new filter.
   */
  #filterChanged = (filter: WingFilter, list: FilterOf): void => {
    if (list !== FilterOf.decompose) return;
    this.filter = filter;
    this.bag.bag_scr.scrollToTop();
    this.updateWingBagList();
  };

  /**
   * Position 0 stands for all positions. The rest of the filter is applied later, by
   * `filterPieces`.
   */
  get #pieces(): WingRecord[] {
    const { wingData } = playerData;
    const { curPos } = this.filter;
    return curPos === 0
      ? wingData.getAllWingBagListExceptEquiped()
      : wingData.getWingBagListExceptEquiped(curPos);
  }

  /** The least precious first. */
  updateWingBagList(): void {
    const listed = filterPieces(this.#pieces, this.filter).map(({ info }) => info);
    // Taken from all unworn pieces instead of the listed ones; otherwise a change of filter would
    // wipe the marks on hidden pieces.
    const free = new Set(playerData.wingData.getAllWingBagListExceptEquiped().map(({ id }) => id));
    // What has gone or been put on meanwhile is no longer chosen; what the filter hides is.
    for (const id of this.selectIdList) if (!free.has(id)) this.selectIdList.delete(id);
    // `listed` is a fresh array made by `map`, so reversing it in place leaves the player's data
    // alone.
    this.bag.show(listed.reverse(), this.#fill);
    this.updateInfo();
  }

  #fill = (cell: WingEquipItem, piece: WingRecord): void => {
    cell.setData(piece, CellPlace.list, 1, this.selectIdList.has(piece.id));
    cell.isChoice = true;
    cell.selectCallBack = () => {
      // `delete` answers whether the id was there, so one line toggles: a marked piece loses its
      // mark, another one gains it.
      if (!this.selectIdList.delete(piece.id)) this.selectIdList.add(piece.id);
      cell.setSelect(this.selectIdList.has(piece.id));
      this.updateInfo();
    };
  };

  /**
   * The yield counts marked pieces even when the filter hides them, as they will be sent too. The
   * number below it counts the unworn pieces of the chosen position.
   */
  updateInfo(): void {
    const pieces = playerData.wingData.getAllWingBagListExceptEquiped();
    const chosen = pieces.filter(({ id }) => this.selectIdList.has(id));
    const total = chosen.reduce((sum, piece) => sum + yieldOf(piece, sysData.sysWing), 0);
    this.own.text = changeNumToK(total, 0);
    this.own_wing.text = `数量：${this.#pieces.length}`;
  }

  /** All that are listed, or none if they are chosen already. Precious ones only once there are no others. */
  onClickAll(): void {
    const listed = this.bag.wingBags;
    const precious = new Set(playerData.wingData.getMainWingAllList());
    // Compares records by identity, so both lists have to hold the same objects, not copies.
    const usual = listed.filter(piece => !precious.has(piece));
    const ids = (usual.length > 0 ? usual : listed).map(({ id }) => id);
    const hasAll = ids.every(id => this.selectIdList.has(id));
    // Clears the listed pieces in both cases, so a precious one marked by hand loses its mark when
    // there are usual ones. With three usual and one precious, the first click marks the three and
    // the second leaves none. Marks on hidden pieces stay.
    for (const { id } of listed) this.selectIdList.delete(id);
    if (!hasAll) for (const id of ids) this.selectIdList.add(id);
    this.updateWingBagList();
  }

  onClickFilter(_event: unknown, page: string): void {
    this.filterViews.initView(Number(page) as FilterPage, FilterOf.decompose);
  }

  async onDecompose(): Promise<void> {
    if (this.selectIdList.size === 0) {
      this.viewManage.showTips('请选择要分解的翼魄晶');
      return;
    }
    // A set has to be spread into an array first, since `JSON.stringify` would turn it into an
    // empty object.
    const list = JSON.stringify([...this.selectIdList]);
    // Without a reply the marks stay, so the player can try again. After a success they aren't
    // cleared here either: the next `updateWingBagList` drops the ids that are gone.
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onWingRecover, { list });
    if (!reply) return;
    void audioManage.playOneShot('sound/sound_2');
    void playerData.bag.resultData(reply.costList);
    playerData.bag.showCommonReward(reply.reward);
  }
}
