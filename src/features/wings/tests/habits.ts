/*
 * Gives a simulated player three habits with wings: opening gifts of choice, opening gifts with
 * chosen attributes, and wearing, recycling and raising pieces. Both kinds of gift go through
 * neededOf, which reads the same server-side pieces that the wearing habit later picks from.
 */
import { WING_DUST } from '#features/wings/items';
import { POSITIONS, WingTables } from '#features/wings/wing-lookup';
import { tables } from '#server/tables';
import { ItemType } from '#state/public-def/items';
import { best, type Habit, repeat, rowsOf } from '#tests/pace/habit';
import type { KeenPlayer } from '#tests/pace/keen-player';

const sys = new WingTables(tables);
const qualityOf = (equipId: number) => sys.getWingEquipCfg(equipId)?.quality ?? 0;

/** He chooses a piece for the position where his best one is the poorest. */
function neededOf(hero: KeenPlayer, offered: readonly number[]): number | undefined {
  // A position without pieces counts as 0. With best qualities of 8 at position 1 and 6 at
  // position 2, the scores are -8 and -6, so position 2 is served first.
  const bestAt = (pos: number) =>
    Math.max(0, ...hero.player.wings.pieces.map(each => (each.pos === pos ? qualityOf(each.equip_id) : 0)));
  return best(offered, equipId => -bestAt(sys.getWingEquipCfg(equipId)!.type))[0];
}

const opensChoices: Habit = hero => {
  // The check of what is held comes first, so nothing is asked once the gifts have run out.
  for (const { id: itemId, effect = [] } of rowsOf(ItemType.ItemTypeWingGift1))
    repeat(
      () =>
        hero.held(itemId) > 0 &&
        hero.ask('connector.wingHandler.onSelectWingEquip', {
          itemId,
          num: 1,
          equipId: neededOf(hero, effect),
        }),
    );
};

/** The first four kinds of attributes that are offered. */
const choosesAttributes: Habit = hero => {
  for (const { id: itemId, effect = [] } of rowsOf(ItemType.ItemTypeWingGift2)) {
    repeat(() => {
      const equipId = neededOf(hero, effect);
      if (!equipId || !(hero.held(itemId) > 0)) return false;
      const offered = sys.getRarityMaxAttrList(sys.getWingEquipCfg(equipId)!.subAttri);
      // The map keeps one library for each kind: a kind offered twice stays at its first place but
      // takes the later library. So the four chosen libraries belong to different kinds.
      const kinds = new Map(offered.map(([kind, , library]) => [kind, library]));
      const attr = [...kinds.values()].slice(0, 4);
      return hero.ask('connector.wingHandler.onCustomWingEquipType', { itemId, equipId, attr });
    });
  }
};

const wearsWings: Habit = hero => {
  const { wings } = hero.player;
  // Looks through all schemes, so a piece worn only in scheme 2 is not recycled, though this habit
  // dresses only scheme 1.
  const isWorn = (key: number) =>
    Object.values(wings.worn).some(scheme => Object.values(scheme).includes(key));
  for (const pos of POSITIONS) {
    const worn = wings.pieces.find(({ id }) => id === wings.worn[1]?.[pos]);
    const [piece] = best(
      wings.pieces.filter(each => each.pos === pos),
      ({ equip_id }) => qualityOf(equip_id),
    );
    // An empty position counts as quality 0. An equal quality is not enough, so pieces of the same
    // quality are not swapped back and forth.
    if (piece && qualityOf(piece.equip_id) > qualityOf(worn?.equip_id ?? 0))
      hero.ask('connector.wingHandler.onWingWearAndUpgrade', { primaryKey: piece.id, scheme: 1 });
  }
  // Worked out after the loop above, so that pieces which have just been replaced count as spare,
  // too.
  const spare = wings.pieces.filter(({ id }) => !isWorn(id)).map(({ id }) => id);
  if (spare.length > 0) hero.ask('connector.wingHandler.onWingRecover', { list: JSON.stringify(spare) });
  // The dust is counted anew for each piece. Of 100, the first ask offers 50, and if that is all
  // spent, the next offers 25.
  for (const primaryKey of Object.values(wings.worn[1] ?? {}))
    hero.ask('connector.wingHandler.onWingUpgrade', {
      primaryKey,
      itemNum: Math.floor(hero.held(WING_DUST) / 2),
    });
};

export default [opensChoices, choosesAttributes, wearsWings];
