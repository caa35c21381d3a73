/*
 * Turns holy equipment into stones in three views: one to choose pieces by hand, one to set which
 * qualities go automatically, and one to report what went that way. In HolyEquipDecompose the
 * filter fields decide through filterBagItems what #show lists, while selected holds the chosen
 * ids across redraws. Bag and lock events, filter changes and onLoad all lead to #show, which
 * drops stale ids before updateInfo sums the yield.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import type { PushOf } from '#messages/pushes';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, decoded } from '#state/utils';
import { CommonListView } from '#ui/common/controls/common-list-view';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { OcclusionView, ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { HolyEquipBagItem, RowOf } from '../cells/holy-equip-bag-item';
import { CellTouch, HolyEquipItem } from '../cells/holy-equip-item';
import { attributeNames, hasAttribute, qualityText } from '../filters';
import { HolyEquipPosName, LOWEST_QUALITY, TOP_QUALITY } from '../sys-holy-equip';
import { AutoRecover, type HolyEquipRecord, LISTED, recordOf } from '../values';

const qualities = Array.from({ length: TOP_QUALITY - LOWEST_QUALITY + 1 }, (_, i) => LOWEST_QUALITY + i);

/**
 * Undefined for an id that has no row, which filterBagItems uses to leave such pieces out.
 */
const rowOf = ({ equip_id }: HolyEquipRecord) => sysData.sysHolyEquip.getHolyEquipCfg(equip_id);

/** Pieces that the player can turn into stones, the least precious first. */
export function filterBagItems(position: number, quality: number, attrId: number): HolyEquipRecord[] {
  const { holyEquipData } = playerData;
  const pieces =
    position === 0
      ? holyEquipData.getAllHolyBagListExceptEquiped()
      : holyEquipData.getHolyBagListExceptEquiped(position);
  // The best pieces show only to those who ask for them.
  const isAsked = (row = 0) => (quality === 0 ? row !== TOP_QUALITY : row === quality);
  // Filtering makes a new array, so sorting leaves the order of the source list alone; it also
  // drops pieces without a row, so the sort can rely on one. Rarity counts before quality: rarity
  // 0 of quality 6 comes before rarity 1 of quality 5.
  return pieces
    .filter(piece => rowOf(piece) && isAsked(rowOf(piece)?.quality) && hasAttribute(attrId)(piece))
    .sort((a, b) => rowOf(a)!.rarity - rowOf(b)!.rarity || rowOf(a)!.quality - rowOf(b)!.quality);
}

/** Turns pieces that nobody needs into stones. */
export class HolyEquipDecompose extends OcclusionView {
  icon = ref(Sprite);
  own = ref(Label);
  /** Position, quality and rare attribute. */
  filters = refs(CommonListView);
  bgScr = ref(ScrollView);
  itemPrefab = ref(Prefab);
  empty = ref(Node);
  /**
   * 0 means no filter, here and in the two fields below; without a quality filter the top quality
   * is still left out.
   */
  curPos = 0;
  curQuality = 0;
  curAttr = 0;
  /**
   * Ids of the chosen pieces, so that the choice outlives a redraw of the rows.
   */
  readonly selected = new Set<number>();
  #list: XScrollView | null = null;

  override onLoad(): void {
    overallEventTarget.on('HolyEquipLock', this.#changed, this);
    overallEventTarget.on('HolyEquipBagUpdate', this.#changed, this);
    const { holyEquipStrPop1, holyEquipAttributeType } = sysData.sysHolyEquip.holyParameter;
    setItemIcon(this.icon, holyEquipStrPop1);
    // Entry 0 of each list is its heading and means no filter. For quality and attribute the rest
    // is shifted by one: index 2 reads qualities[1], while index 0 reads qualities[-1], which is
    // undefined and becomes 0.
    const choices: [texts: string[], choose: (index: number) => void][] = [
      [['部位', ...HolyEquipPosName], index => (this.curPos = index)],
      [['品质', ...qualities.map(qualityText)], index => (this.curQuality = qualities[index - 1] ?? 0)],
      [attributeNames('属性'), index => (this.curAttr = holyEquipAttributeType[index - 1] ?? 0)],
    ];
    for (const [i, [texts, choose]] of choices.entries()) {
      const list = this.filters[i]!;
      list.setData(texts);
      list.clickCallback = index => {
        choose(index);
        // Choices made under the old filter are dropped, so that nothing out of sight gets
        // decomposed. choose has to run before #show, which reads the filter fields.
        this.selected.clear();
        this.#show();
        this.bgScr.scrollToTop();
      };
      list.clickBtnCallback = () => {
        for (const other of this.filters) if (other !== list) other.closeView();
      };
    }
    this.#show();
  }

  /**
   * Leaves the drawing to scheduleOnce instead of doing it in the middle of the event.
   */
  #changed = (): void => this.scheduleOnce(this.#show);

  /**
   * An arrow function, since it is handed to scheduleOnce without its object.
   */
  #show = (): void => {
    const pieces = filterBagItems(this.curPos, this.curQuality, this.curAttr);
    // Only unlocked pieces that pass the current filter count as free.
    const free = new Set(pieces.filter(({ lock_status }) => lock_status === 0).map(({ id }) => id));
    // What has gone or been locked meanwhile is no longer chosen.
    for (const id of this.selected) if (!free.has(id)) this.selected.delete(id);
    this.empty.active = pieces.length === 0;
    this.#list ??= new XScrollView(this.bgScr);
    this.#list.showRows(pieces, this.itemPrefab, HolyEquipBagItem, (row, piece) => {
      row.setData(piece, false, RowOf.decompose, this.selected.has(piece.id));
      row.selectCallBack = () => this.#choose(piece, row);
    });
    // Comes after the stale ids are dropped, so that the sum leaves them out.
    this.updateInfo();
  };

  #choose({ id, lock_status }: HolyEquipRecord, row: HolyEquipBagItem): void {
    if (lock_status === 1) {
      this.viewManage.showTips('神装处于锁定状态，请先解锁！');
      return;
    }
    // delete returns false for an id that was not chosen, so this line switches the choice both
    // ways.
    if (!this.selected.delete(id)) this.selected.add(id);
    row.setSelect(this.selected.has(id));
    this.updateInfo();
  }

  updateInfo(): void {
    const { holyEquipData } = playerData;
    // Takes the amount of the first recover entry; a piece that is gone counts 0. Two pieces worth
    // 2 and 8 stones show 10.
    const yields = [...this.selected].map(id => {
      const piece = holyEquipData.getHolyEquipByUniqueId(id);
      return (piece && rowOf(piece)?.recover[0]?.[1]) ?? 0;
    });
    this.own.text = String(yields.reduce((sum, each) => sum + each, 0));
  }

  async onDecompose(): Promise<void> {
    if (this.selected.size === 0) {
      this.viewManage.showTips('请选择要分解的神装');
      return;
    }
    // The ids travel as JSON text, such as [12,15].
    const list = JSON.stringify([...this.selected]);
    const reply = await gameApi.askOnce(GameRoute.connector_holyEquipHandler_onHolyEquipRecover, { list });
    // Without a reply the choice stays as it was. After one, ids leave selected when #show next
    // finds their pieces gone.
    if (!reply) return;
    void audioManage.playOneShot('sound/sound_2');
    void playerData.bag.resultData(reply.costList);
    playerData.bag.showCommonReward(reply.reward);
  }

  onClickSettings(): void {
    this.viewManage.open('view/holy_equip/decompose_set');
  }
}

/** Of which qualities pieces shall be decomposed as they come; the highest one is always kept. */
export class HolyEquipDecomposeSet extends ViewObject {
  /** The lowest quality first. */
  toggleList = refs(Toggle);

  override start(): void {
    const { recoverSet } = playerData.holyEquipData;
    // Toggle 0 stands for the lowest quality and toggle 1 for the next; a quality without a
    // setting shows as off.
    for (const [i, toggle] of this.toggleList.entries())
      toggle.checked = recoverSet[LOWEST_QUALITY + i] === AutoRecover.on;
  }

  async onClose(): Promise<void> {
    // The toggles are read before the view closes, because the request goes out only after that.
    const settings = this.toggleList.map(({ checked }, i) => [
      LOWEST_QUALITY + i,
      checked ? AutoRecover.on : AutoRecover.off,
    ]);
    this.close();
    const list = Object.fromEntries(settings);
    const reply = await gameApi.ask(GameRoute.connector_holyEquipHandler_onHolyEquipRecoverSet, { list });
    // Local settings change only with a reply, so a request that fails leaves the old ones in
    // place.
    if (reply) playerData.holyEquipData.updateHolyEquipRecoverSet(reply.list ?? {});
  }
}

/** What was decomposed as it came, and what it gave. All of it is stored by then. */
export class HolyEquipAutoDecompose extends ViewObject {
  icon = ref(Sprite);
  num = ref(Label);
  scrView = ref(ScrollView);
  itemPrefab = ref(Prefab);

  initView({ reason, cost = [], reward = [] }: PushOf<'onHolyEquipAutoRecover'>): void {
    // Only the first reward is shown; without an item id the view is left unfilled.
    const { itemId, amount = 0 } = reward[0] ?? {};
    if (!itemId) return;
    setItemIcon(this.icon, itemId);
    this.num.text = changeNumToK(amount, 0);
    // The list shows for this one reason only, though its cells are filled either way.
    this.scrView.node.active = reason === LISTED;
    // Costs are narrowed to items of the holy equipment type. The piece itself comes out of
    // context, with an empty object as the fallback for decoding.
    const pieces = cost
      .filter(({ itemId = 0 }) => sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeHolyEquip)
      .map(({ context }) => recordOf(decoded(context, {})));
    new XScrollView(this.scrView).showRows(pieces, this.itemPrefab, HolyEquipItem, (cell, piece) =>
      cell.setSData(piece, CellTouch.none),
    );
  }
}
