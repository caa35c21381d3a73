/*
 * Shows what the player could put on at one position: chests first, then unworn pieces that pass
 * the attribute filter. The refresh method rebuilds all rows from the player's data. It reads
 * curAttrId and the position, so both must be set before it runs. A tap on a row opens the chest
 * window, the plain tips when the position is bare, or a comparison with what is worn.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { CommonListView } from '#ui/common/controls/common-list-view';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { HolyEquipBagItem } from '../cells/holy-equip-bag-item';
import { kindRecord } from '../cells/holy-equip-item';
import { attributeNames, hasAttribute } from '../filters';
import { byWorth } from '../holy-equip-data';
import { showTips, TipType } from '../tips/open-tips';
import { type HolyEquipRecord, scoreOfPiece } from '../values';
import { HolyPage } from './holy-page';

/** The pieces that fit the position, the best first, after the chests. */
export class HolyWearPage extends HolyPage {
  filter = ref(CommonListView);
  bgScr = ref(ScrollView);
  bagItem = ref(Prefab);
  empty = ref(Node);
  btnRecover = ref(Node);
  /** Rare attribute that the pieces must have; 0 for any. */
  curAttrId = 0;
  #list: XScrollView | null = null;

  override onLoad(): void {
    this.filter.setData(attributeNames());
    this.filter.clickCallback = index => {
      const { holyEquipAttributeType } = sysData.sysHolyEquip.holyParameter;
      // Entry 0 looks up index -1, finds nothing and becomes 0, which lifts the filter; entry 1
      // takes the first attribute type.
      this.curAttrId = holyEquipAttributeType[index - 1] ?? 0;
      this.refresh();
      this.bgScr.scrollToTop();
    };
  }

  protected get list() {
    return this.bgScr;
  }

  refresh(): void {
    const { holyEquipData } = playerData;
    const { sysHolyEquip } = sysData;
    // byWorth compares entries, not records, so each piece is wrapped for the sort and unwrapped
    // after it.
    const pieces = holyEquipData
      .getHolyBagListExceptEquiped(this.position)
      .filter(hasAttribute(this.curAttrId))
      .map(piece => holyEquipData.entryOf(piece))
      .sort(byWorth)
      .map(({ info }) => info);
    // Chests pass by both filters, so they stay listed even when no piece matches, and the empty
    // notice needs both parts to be empty.
    const rows = [...getHolyCustomItems(), ...pieces];
    this.empty.active = rows.length === 0;
    this.btnRecover.active = rows.length > 0;
    const worn = holyEquipData.wornAt(this.position);
    // With nothing worn the mark to beat is 0. The comparison below is strict, so a piece of equal
    // score does not count as better.
    const least = worn ? scoreOfPiece(worn, sysHolyEquip) : 0;
    this.#list ??= new XScrollView(this.bgScr);
    this.#list.showRows(rows, this.bagItem, HolyEquipBagItem, (row, record) => {
      if (sysHolyEquip.isCustomItem(record.equip_id)) row.setItemData(record);
      else row.setData(record, scoreOfPiece(record, sysHolyEquip) > least);
      row.selectCallBack = this.clickSelectBagItem;
    });
  }

  /**
   * An arrow function, because the rows call it on their own and it still needs the page as this.
   */
  clickSelectBagItem = (record: HolyEquipRecord): void => {
    if (sysData.sysHolyEquip.isCustomItem(record.equip_id)) {
      viewManage.shortLoad(DRD.viewObject.holyEquipChoose, view => {
        view.show();
        view.initView(record.equip_id, this.position);
      });
    } else if (!playerData.holyEquipData.isEquiped(this.position)) showTips(record, TipType.wear);
    else
      viewManage.shortLoad(DRD.viewObject.compareHolyEquipTips, view => {
        view.show();
        view.setData(record, TipType.replace);
      });
  };

  onClickDecompose(): void {
    viewManage.open(DRD.viewObject.holyEquipDecompose);
  }
}

/** Those that the player has. */
function getHolyCustomItems(): HolyEquipRecord[] {
  // The filter makes a new array, so sorting it in place leaves the order of the bag alone.
  const items = playerData.bag.getBagItemList().filter(({ id }) => sysData.sysHolyEquip.isCustomItem(id));
  return items.sort((a, b) => b.quality - a.quality).map(({ id }) => kindRecord(id));
}
