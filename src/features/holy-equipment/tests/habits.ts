/*
 * Plays holy equipment for a simulated hero by sending requests straight to the server, without
 * screens. Chests become pieces, the best piece of a position is worn, the others are given up,
 * and the stones are spent on strengthening. The chests come first in the exported list, as
 * wearing works on the pieces they bring.
 */
import { SysHolyEquip } from '#features/holy-equipment/sys-holy-equip';
import { tables } from '#server/tables';
import { ItemType } from '#state/public-def/items';
import { HOLY_STONE } from '#state/public-def/materials';
import { best, type Habit, repeat, rowsOf } from '#tests/pace/habit';

const SLOTS = [1, 2, 3, 4, 5, 6, 7];

const holyChoices = rowsOf(ItemType.ItemTypeHolyEquipGift1);

const opensChoices: Habit = hero => {
  const { holy } = hero.player;
  for (const { id: itemId, effect = [] } of holyChoices) {
    repeat(() => {
      // The index moves on as pieces are gained: with 4 pieces and 3 choices it is 1, after the
      // next piece 2.
      const equipId = effect[holy.pieces.length % effect.length];
      return (
        hero.held(itemId) > 0 &&
        hero.ask('connector.holyEquipHandler.onSelectHolyEquip', { itemId, num: 1, equipId })
      );
    });
  }
};

const customChests = rowsOf(ItemType.ItemTypeHolyEquipGift2);
const sys = new SysHolyEquip(tables);

/** The first two attributes that are offered. */
const choosesAttributes: Habit = hero => {
  for (const { id: itemId, effect = [] } of customChests) {
    // Number-like keys of an object come in ascending order, so these are the two lowest ids. A
    // missing one becomes 0.
    const [attrId1 = 0, attrId2 = 0] = Object.keys(sys.getAllCustomHolyRareAttrList(itemId)).map(Number);
    repeat(() => {
      // The stock runs down as chests are opened, and the choice with it: of 6 pieces, 8 chests
      // take index 2, then 1, then 0.
      const equipId = effect[hero.held(itemId) % effect.length]!;
      return (
        hero.held(itemId) > 0 &&
        hero.ask('connector.holyEquipHandler.onCustomHolyEquip', { itemId, equipId, attrId1, attrId2 })
      );
    });
  }
};

const holyQuality = new Map(tables.holyEquipRef.map(({ id, quality }) => [id, quality]));

const wearsHolyEquipment: Habit = hero => {
  const { holy } = hero.player;
  for (const pos of SLOTS) {
    const [piece] = best(
      holy.pieces.filter(each => each.pos === pos),
      ({ equip_id }) => holyQuality.get(equip_id) ?? 0,
    );
    if (piece) hero.ask('connector.holyEquipHandler.onHolyEquipWear', { primaryKey: piece.id, pos });
  }
  // Read after the wear requests, so a piece just put on is kept and the one it replaced is spare.
  const spare = holy.pieces.filter(({ id, pos }) => holy.worn[pos] !== id).map(({ id }) => id);
  if (spare.length > 0)
    hero.ask('connector.holyEquipHandler.onHolyEquipRecover', { list: JSON.stringify(spare) });
  // Counted after the recovery, so that stones from the spare pieces are shared out, too.
  const share = Math.floor(hero.held(HOLY_STONE) / SLOTS.length);
  for (const pos of SLOTS)
    if (share > 0)
      hero.ask('connector.holyEquipHandler.onNewHolyEquipUpgrade', {
        pos,
        costList: { [HOLY_STONE]: share },
      });
};

export default [opensChoices, choosesAttributes, wearsHolyEquipment];
