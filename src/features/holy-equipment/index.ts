// A second set of equipment, refined and compared. On the screen: 神装; in messages: holyEquip.

import type { PushOf } from '#messages/pushes';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { getOtherPlayerModel } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import type { PieceInUse } from '#state/slots/in-use';
import type { CellParts } from '#state/slots/item-kinds';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { setSprite, unionSameItem } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { HolyEquipData } from './holy-equip-data';
import { SysHolyEquip } from './sys-holy-equip';
import { Preview, showPreview, showTips, TipType } from './tips/open-tips';
import { type HolyEquipRecord, recordOf, scoreOfPiece } from './values';

/**
 * Undefined without a piece or without its table row. A piece refined 3 times gets the note '+3',
 * an unrefined one an empty note.
 */
function lookOf(piece: HolyEquipRecord | undefined): PieceInUse | undefined {
  const row = piece && sysData.sysHolyEquip.getHolyEquipCfg(piece.equip_id);
  const note = piece?.refine_lv ? `+${piece.refine_lv}` : '';
  return row && { icon: DRD.icon.holyEquipIcon + row.icon, quality: row.quality, note };
}

type Recovered = PushOf<'onHolyEquipAutoRecover'>;

/** What has been decomposed by itself since the player was last told of it. */
let recovered: Recovered[] = [];

/** One window tells of all, when it disturbs nothing. */
function showHolyEquipAutoRecover(notice: Recovered): void {
  // A notice without any reward is not kept, so it adds nothing to the window either.
  if (!notice.reward?.length) return;
  recovered.push(notice);
  greetings.add(Greeting.recovered, () => {
    // The list is taken when the window's turn comes, not when the notice arrived, so it holds all
    // that has gathered. Emptying it before the window loads lets later notices start a new list
    // instead of being shown twice.
    const notices = recovered;
    recovered = [];
    const cost = notices.flatMap(({ cost = [] }) => cost);
    // Costs stay as they came, one after another, while the rewards go through unionSameItem.
    const reward = unionSameItem(notices.flatMap(({ reward = [] }) => reward));
    viewManage.shortLoad('view/holy_equip/auto_decompose', view => {
      view.show();
      // One window has room for one reason, so the latest notice gives it.
      view.initView({ reason: notices.at(-1)?.reason ?? 0, cost, reward });
    });
  });
}

/** Such chests are opened one way, wherever they are tapped. */
function openChest(itemId: number): void {
  // While the function is closed the chest opens no window.
  if (!sysData.sysFuncOpen.IsOpenFunction(Functions.HOLY_EQUIPMENT, true)) return;
  viewManage.shortLoad(DRD.viewObject.holyEquipChoose, view => {
    view.show();
    view.initView(itemId);
  });
}

/** Light of its quality, and what is special about its values. */
function showRarity({ num, szAni, szTab, szTabAni }: CellParts, item: ItemRow): void {
  const { holyEquipData } = playerData;
  szAni.active = true;
  void holyEquipData.loadHolyQualitySpine(szAni, item.quality);
  num.node.active = false;
  // An item without a row counts as rarity 0 and gets neither sign nor second glow.
  const rarity = sysData.sysHolyEquip.getHolyEquipCfg(item.id)?.rarity ?? 0;
  // Set in both cases and not just switched on, so a cell that showed a rare piece before loses
  // its sign for a plain one.
  szTab.node.active = rarity > 0;
  szTabAni.active = rarity > 0;
  if (rarity === 0) return;
  // Rarity 1 is index 0. A rarity beyond the names sets no picture.
  const sign = holyEquipData.holyEquipTypeName[rarity - 1];
  if (sign) void setSprite(szTab, DRD.icon.holyEquipIcon + sign);
  void holyEquipData.loadHolyRaritySpine(szTabAni, rarity);
}

export default feature({
  restart() {
    // Notices that have not been shown yet are dropped on a restart.
    recovered = [];
  },
  player: { holyEquipData: HolyEquipData },
  tables: { sysHolyEquip: SysHolyEquip },
  pushes: {
    onHolyEquipAutoRecover: showHolyEquipAutoRecover,
    // A push without a list becomes an empty one, which updateHolyBag ignores.
    onHolyEquipBag: ({ list = [] }) => playerData.holyEquipData.updateHolyBag(list),
  },
  atHome: { [Functions.HOLY_EQUIPMENT]: () => playerData.holyEquipData.fetchBag() },
  dots: {
    // A better piece to wear gives true and is asked first; 'up' comes only when there is none but
    // a position can be strengthened. Otherwise the result is false.
    [Functions.HOLY_EQUIPMENT]: () =>
      playerData.holyEquipData.getAllHolyEquipRedPoint() ||
      (playerData.holyEquipData.getAllHolyStrengthRedPoint() && 'up'),
  },
  inUse: { [Functions.HOLY_EQUIPMENT]: () => lookOf(playerData.holyEquipData.getHolyEquipMaxScore()) },
  items: {
    [ItemType.ItemTypeHolyEquip]: {
      // One change takes the same path as a pushed list, so filing and events are alike.
      keep: change => playerData.holyEquipData.updateHolyBag([change]),
      // Best pieces first, without the worn ones. Each is an entry of its own with amount 1, as
      // pieces of one kind differ in their values; holyData carries the record along.
      kept: () =>
        playerData.holyEquipData
          .getAllSortHolyBagsExceptEquiped()
          .map(({ info }) => ({ itemId: info.equip_id, amount: 1, holyData: info })),
      picture: ({ icon }) => DRD.icon.holyEquipIcon + icon,
      adorn: showRarity,
    },
    [ItemType.ItemTypeHolyEquipGift1]: { use: openChest },
    [ItemType.ItemTypeHolyEquipGift2]: { use: openChest },
  },
  explains: {
    // With holyData the tips are about that very piece; without it only the kind is known, and the
    // preview is shown.
    [ItemType.ItemTypeHolyEquip]: ({ itemId, holyData }) =>
      holyData ? showTips(recordOf(holyData), TipType.use) : showPreview(itemId),
    [ItemType.ItemTypeHolyEquipGift1]: ({ itemId }) => showPreview(itemId, Preview.randomChest),
    [ItemType.ItemTypeHolyEquipGift2]: ({ itemId }) => showPreview(itemId, Preview.chosenChest),
  },
  ofOthers: [
    {
      functionId: Functions.HOLY_EQUIPMENT,
      place: 2,
      name: '神装',
      piece({ holyEquip }) {
        const scoreOf = (piece: HolyEquipRecord) => scoreOfPiece(piece, sysData.sysHolyEquip);
        // The map makes a new array, so the sort on the next line leaves the message's own list in
        // its order.
        const worn = (holyEquip?.equipDetail ?? []).map(recordOf);
        return lookOf(worn.sort((a, b) => scoreOf(b) - scoreOf(a))[0]);
      },
      // The defaults let the view open with empty seats for a player whose message has no holy
      // equipment.
      open({ holyEquip: { equipDetail = [], lvDetail = {}, lvEffect = {} } = {}, showInfo }) {
        const hero = getOtherPlayerModel(showInfo?.role_type ?? 0, showInfo?.skins);
        viewManage.shortLoad(DRD.viewObject.holyEquipPreview, view => {
          view.show();
          view.initView(equipDetail, lvDetail, lvEffect, hero);
        });
      },
    },
  ],
  async returned({ holyEquip }) {
    // The new object starts with no position told, so the fetch below asks for all of them while
    // the old pieces go on showing. It has to be in playerData before that fetch, so that changes
    // pushed meanwhile reach it. What was chosen for spending stays behind with the old object.
    playerData.holyEquipData = new HolyEquipData(holyEquip, playerData.holyEquipData.holyBag);
    await playerData.holyEquipData.fetchBag();
    // After the wait, so that listeners read the lists as answered anew.
    overallEventTarget.emit('HolyEquipBagUpdate', EquipButton.HolyEquip);
    overallEventTarget.emit('ChangeFuncIcon');
  },
});
