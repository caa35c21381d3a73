import { WING_DUST } from '#features/wings/items';
import { WingTables } from '#features/wings/wing-tables';
import { tables } from '#server/tables';
import { ItemType } from '#state/public-def/items';
import { best, type Habit, repeat, rowsOf } from '#tests/pace/habit';

const SLOTS = [1, 2, 3, 4, 5, 6, 7];

const wingChoices = rowsOf(ItemType.ItemTypeWingGift1);

const opensChoices: Habit = hero => {
  const { wings } = hero.player;
  for (const { id: itemId, effect = [] } of wingChoices) {
    repeat(() => {
      const equipId = effect[wings.pieces.length % SLOTS.length];
      return (
        hero.held(itemId) > 0 &&
        hero.ask('connector.wingHandler.onSelectWingEquip', { itemId, num: 1, equipId })
      );
    });
  }
};

const customGifts = rowsOf(ItemType.ItemTypeWingGift2);
const sys = new WingTables(tables);

/** The first four kinds of attributes that are offered. */
const choosesAttributes: Habit = hero => {
  for (const { id: itemId, effect = [] } of customGifts) {
    repeat(() => {
      const equipId = effect[hero.held(itemId) % effect.length]!;
      if (!(hero.held(itemId) > 0)) return false;
      const offered = sys.getRarityMaxAttrList(sys.getWingEquipCfg(equipId)!.subAttri);
      const kinds = new Map(offered.map(([kind, , library]) => [kind, library]));
      const attr = [...kinds.values()].slice(0, 4);
      return hero.ask('connector.wingHandler.onCustomWingEquipType', { itemId, equipId, attr });
    });
  }
};

const wingQuality = new Map((tables.WingSetRef ?? []).map(({ id, quality }) => [id, quality]));

const wearsWings: Habit = hero => {
  const { wings } = hero.player;
  const isWorn = (key: number) =>
    Object.values(wings.worn).some(scheme => Object.values(scheme).includes(key));
  const qualityOf = (equipId: number) => wingQuality.get(equipId) ?? equipId % 100;
  for (const pos of SLOTS) {
    const worn = wings.pieces.find(({ id }) => id === wings.worn[1]?.[pos]);
    const [piece] = best(
      wings.pieces.filter(each => each.pos === pos),
      ({ equip_id }) => qualityOf(equip_id),
    );
    if (piece && qualityOf(piece.equip_id) > qualityOf(worn?.equip_id ?? 0))
      hero.ask('connector.wingHandler.onWingWearAndUpgrade', { primaryKey: piece.id, scheme: 1 });
  }
  const spare = wings.pieces.filter(({ id }) => !isWorn(id)).map(({ id }) => id);
  if (spare.length > 0) hero.ask('connector.wingHandler.onWingRecover', { list: JSON.stringify(spare) });
  for (const primaryKey of Object.values(wings.worn[1] ?? {}))
    hero.ask('connector.wingHandler.onWingUpgrade', {
      primaryKey,
      itemNum: Math.floor(hero.held(WING_DUST) / 2),
    });
};

export default [opensChoices, choosesAttributes, wearsWings];
