import { UpgradeKind } from '#features/artifacts/rows';
import { SOUL_TYPES } from '#features/artifacts/soul-stones';
import { HOLY_STONE } from '#features/holy-equipment/items';
import { DrawKind } from '#features/relics/rows';
import { SLOTS } from '#features/relics/values';
import { canMerge } from '#features/soul-sprites/seats';
import { PrayerKind, Settling } from '#features/statue/rows';
import { LIBRARIES } from '#features/statue/sys-statue';
import { WING_DUST } from '#features/wings/items';
import { clearedOf, levelsOf } from '#server/copies';
import { sprites } from '#server/features/soul-sprites/sprites';
import { tables } from '#server/tables';
import { tasksOf } from '#server/tasks';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import type { KeenPlayer } from './keen-player';

type Habit = (hero: KeenPlayer) => void;

const { ItemIdGongpin, ItemIdSpeedUp } = ItemIdStatic;

const rowsOf = (type: ItemType) => tables.itemRef.filter(each => each.type === type);

const best = <T>(list: readonly T[], worth: (entry: T) => number): T[] =>
  [...list].sort((a, b) => worth(b) - worth(a));

/** Until it is refused, but never for ever. */
const MOST = 300;
function repeat(act: () => unknown): void {
  for (let i = 0; i < MOST && act(); i++);
}

// What only has to be taken

const titleTasks = new Set(tables.titleRef.flatMap(({ task }) => task));
const FREE_SPEED_UP = 1;
const ALL_INCOME = 2;

const collects: Habit = hero => {
  hero.ask('connector.stageHandler.getGuajiReward', { iType: ALL_INCOME });
  hero.ask('connector.stageHandler.getTypeReward', { iType: FREE_SPEED_UP });
  hero.ask('connector.playerHandler.dailyItemGet', {});
  // Each may bring the next one, which can be done already.
  repeat(() =>
    tasksOf(hero.player).some(
      ({ taskid: taskId }) =>
        !titleTasks.has(taskId) && hero.ask('connector.playerHandler.taskFinish', { taskId }),
    ),
  );
};

const gifts = rowsOf(ItemType.ItemTypeRandomGift);
const holyChoices = rowsOf(ItemType.ItemTypeHolyEquipGift1);
const wingChoices = rowsOf(ItemType.ItemTypeWingGift1);

const opensGifts: Habit = hero => {
  for (const { id: itemId } of gifts) {
    const amount = hero.held(itemId);
    if (amount > 0) hero.ask('connector.playerHandler.useItem', { itemId, amount });
  }
  const { holy, wings } = hero.player;
  for (const { id: itemId, effect = [] } of holyChoices) {
    repeat(() => {
      const equipId = effect[holy.pieces.length % effect.length];
      return (
        hero.held(itemId) > 0 &&
        hero.ask('connector.holyEquipHandler.onSelectHolyEquip', { itemId, num: 1, equipId })
      );
    });
  }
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

// The hero and his boxes

const { BoxUpgradeEnd } = CycleOperType;

const rises: Habit = hero => {
  repeat(() => hero.ask('connector.playerHandler.onLevelUp', {}));
  repeat(() => hero.ask('connector.playerHandler.titleUpgrade', {}));
  repeat(() => hero.ask('connector.equipHandler.boxUpgrade', {}));
  const amount = hero.held(ItemIdSpeedUp);
  if (amount > 0)
    hero.ask('connector.playerHandler.useSpeedUpItem', { cycleTimeType: BoxUpgradeEnd, amount });
  hero.ask('connector.equipHandler.getBoxInfo', {});
};

const strengthens: Habit = hero => {
  for (const { refId: equipType } of tables.equipPartRef) {
    hero.ask('connector.equipHandler.equipUpgrade', { equipType });
    const own = tables.gemlvRef.filter(({ type, refId }) => type === equipType && hero.held(refId) > 0);
    const [gem] = best(own, ({ lv }) => lv);
    for (const pos of tables.equipConfigRef.hole.keys())
      if (gem) hero.ask('connector.equipHandler.gemSlot', { equipType, pos, itemId: gem.refId });
  }
  for (const { refId } of tables.gemlvRef) hero.ask('connector.equipHandler.gemCompose', { idList: [refId] });
};

const changesCareer: Habit = hero => {
  for (const { id } of tables.roleRef) hero.ask('connector.roleHandler.onCareerAdvance', { iCareer: id });
  for (const { type: iTalentType, seat: iTalentPos } of tables.roleTalentRef ?? [])
    hero.ask('connector.roleHandler.onTalantAllot', { iTalentType, iTalentPos });
  hero.ask('connector.roleHandler.onUnlockStamp', {});
  for (const id of Object.keys(hero.player.career.stamps))
    hero.ask('connector.roleHandler.onAwakenUpgrade', { iStampId: Number(id), iLv: 1 });
};

// Skills and pets

const Paid = { ticket: 1, gold: 2, free: 3 } as const;

const draws: Habit = hero => {
  const { summons } = hero.player;
  for (const { type, wishArea = [] } of tables.callpropType) {
    const draw = (times: number, code: number) =>
      hero.ask('connector.summonHandler.onChouka', { type, times, code });
    if (wishArea.length > 0 && summons.pools[type]?.wish.length === 0)
      wishArea.some(id => hero.ask('connector.summonHandler.onSetWish', { type, idList: [id] }));
    draw(1, Paid.free);
    repeat(() => draw(10, Paid.gold));
    repeat(() => draw(1, Paid.ticket));
  }
};

const SKILLS = 6;

const learns: Habit = hero => {
  const { skills } = hero.player;
  hero.ask('connector.skillNewHandler.active', {});
  const ids = Object.keys(skills.levels).map(Number);
  const star = (id: number) => skills.stars[id] ?? 1;
  const chosen = best(ids, id => skills.levels[id]! + 10 * star(id)).slice(0, SKILLS);
  for (const id of [...chosen, ...ids]) {
    const { cost2 = [] } = tables.skillStarRef?.find(row => row.Id === id && row.star === star(id)) ?? {};
    hero.ask('connector.skillNewHandler.starUp', { id, extendItems: sparePieces(hero, cost2) });
  }
  const use = (idList: number[]) =>
    hero.ask('connector.skillNewHandler.setSkillGroup', {
      groupId: skills.group,
      idList: JSON.stringify(idList),
    });
  // As many as there are open slots.
  for (let count = chosen.length; count > 0 && !use(chosen.slice(0, count)); ) count--;
  for (const id of chosen) repeat(() => hero.ask('connector.skillNewHandler.levelUp', { id }));
};

const pieces = rowsOf(ItemType.ItemTypeSkillPiece);

/** Pieces of any skill that pay for a star. */
function sparePieces(hero: KeenPlayer, costs: readonly (readonly [quality: number, count: number])[]) {
  const given: Record<number, number> = {};
  for (const [quality, count] of costs) {
    let left = count;
    for (const { id } of pieces.filter(each => each.quality === quality)) {
      const amount = Math.min(left, hero.held(id) - (given[id] ?? 0));
      if (amount > 0) given[id] = (given[id] ?? 0) + amount;
      left -= Math.max(0, amount);
    }
  }
  return given;
}

const pets = tables.companionStarRef;
const PETS = 5;

const keepsPets: Habit = hero => {
  hero.ask('connector.companionNewHandler.onCompanionCompoundAll', {});
  const { scheme: iScheme } = hero.player.pets;
  const held = pets.filter(({ id }) => hero.held(id) > 0);
  const infos = best(held, ({ quality, id }) => quality * 100 + (id % 100))
    .slice(0, PETS)
    .map(({ id }) => ({ id }));
  hero.ask('connector.companionNewHandler.onCompanionRulerShangZhen', { iScheme, infos });
  for (const { id } of infos) {
    const next = tables.companionStarLvRef.find(({ companion }) => companion === id)?.upId;
    if (next) hero.ask('connector.companionNewHandler.onCompanionUpgradeOne', { id: next });
  }
};

// What the hero wears besides his equipment

const wearsHalo: Habit = hero => {
  repeat(() => hero.ask('connector.mountHandler.onUpgradeAll', {}));
  hero.ask('connector.mountHandler.onMountRefineAll', {});
  for (const { id } of tables.haloAppearanceRef ?? []) {
    hero.ask('connector.mountHandler.onMountUnlock', { id });
    hero.ask('connector.mountHandler.onUpgradeAdvMount', { id });
  }
  hero.ask('connector.mountHandler.onSkillLevelUp', {});
};

const serves: Habit = hero => {
  repeat(() => hero.ask('connector.homePrayNewHandler.onPrayLevelUp', { num: hero.held(ItemIdGongpin) }));
  for (const id of LIBRARIES) {
    if (hero.player.statue.schemeInfo?.some(each => each.id === id)) continue;
    hero.ask('connector.homePrayNewHandler.onPray', { id, type: PrayerKind.ordinary, code: 1 });
    hero.ask('connector.homePrayNewHandler.onPrayConfirm', { id, code: Settling.replace });
  }
};

const forges: Habit = hero => {
  repeat(() => hero.ask('connector.godEquipHandler.onGodEquipUpgrade', { iType: UpgradeKind.most }));
  for (const { refId: id } of tables.deityEquipRef) {
    hero.ask('connector.godEquipHandler.onGodEquipUnlock', { id });
    hero.ask('connector.godEquipHandler.onGodEquipUpStar', { id });
  }
  for (const type of SOUL_TYPES) {
    hero.ask('connector.godEquipHandler.mergeSoulRef', { type });
    const own = hero.player.artifacts.refs_list.filter(each => each.refId === type && each.refNum);
    const [stone] = best(own, ({ refLv = 0 }) => refLv);
    if (stone) hero.ask('connector.godEquipHandler.replaceSoulRef', { type, lv: stone.refLv });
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
  const spare = holy.pieces.filter(({ id, pos }) => holy.worn[pos] !== id).map(({ id }) => id);
  if (spare.length > 0)
    hero.ask('connector.holyEquipHandler.onHolyEquipRecover', { list: JSON.stringify(spare) });
  const share = Math.floor(hero.held(HOLY_STONE) / SLOTS.length);
  for (const pos of SLOTS)
    if (share > 0)
      hero.ask('connector.holyEquipHandler.onNewHolyEquipUpgrade', {
        pos,
        costList: { [HOLY_STONE]: share },
      });
};

const wearsRelics: Habit = hero => {
  const { relics } = hero.player;
  repeat(() => hero.ask('connector.reliqueHandler.reliqueGet', { type: DrawKind.one }));
  for (const { id, type } of tables.reliqueRef) {
    hero.ask('connector.reliqueHandler.reliqueUnlock', { idList: JSON.stringify([id]) });
    hero.ask('connector.reliqueHandler.reliqueStarUp', { id });
    if (relics.levels[type]) hero.ask('connector.reliqueHandler.reliquePosLvUp', { pos: type, upLv: 1 });
  }
  const worn = SLOTS.map(slot => {
    const own = tables.reliqueRef.filter(({ id, type }) => type === slot && relics.stars[id]);
    return best(own, ({ id, quality }) => 10 * quality + relics.stars[id]!)[0]?.id ?? 0;
  });
  hero.ask('connector.reliqueHandler.reliqueGroupSet', {
    groupId: relics.plan,
    idList: JSON.stringify(worn),
  });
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

const callsSprites: Habit = hero => {
  const own = hero.player.sprites;
  for (const { type } of sprites.soulSpriteSummonRef)
    repeat(() => hero.ask('connector.soulSpiritHandler.callNewOne', { type }));
  const rowOf = (soulId: number) => sprites.getSoulSpriteCfg(soulId)!;
  const mergeTwo = () => {
    const seated = own.bag.filter(({ soulId }) => soulId > 0);
    for (const [i, one] of seated.entries()) {
      const other = seated
        .slice(i + 1)
        .find(each => canMerge(rowOf(one.soulId), rowOf(each.soulId), sprites));
      if (other)
        return hero.ask('connector.soulSpiritHandler.mergeNewOne', { slot1: one.slot, slot2: other.slot });
    }
    return undefined;
  };
  repeat(mergeTwo);
  const worth = ({ soulId }: { soulId: number }) => (soulId ? rowOf(soulId).quality : 0);
  for (const { slot } of own.fight) {
    const [better] = best(own.bag, worth);
    const seat = own.fight.find(each => each.slot === slot)!;
    if (better && worth(better) > worth(seat))
      hero.ask('connector.soulSpiritHandler.swapSeat', { slot1: slot, slot2: better.slot });
    repeat(() => hero.ask('connector.soulSpiritHandler.levelUp', { slot }));
  }
};

// Copies

const solo = [
  CopyType.CopyTypeBox,
  CopyType.CopyTypeDiamond,
  CopyType.CopyTypeZhenfa,
  CopyType.CopyTypeTower,
  CopyType.CopyTypeTrial,
];
/** Seconds. */
const VISIT = 40;
/** Fights in a copy on a day: the main line is what he likes best. */
const VISITS = 3;

/** Clears new levels as far as he dares, and spends the rest of his tickets on what he has cleared. */
const fightsInCopies: Habit = hero => {
  hero.ask('connector.playerHandler.copyItemRefresh', {});
  for (const copyType of solo) {
    hero.visits[copyType] ??= 0;
    const copy = tables.copyRef.find(({ id }) => id === copyType);
    if (!copy || !hero.isOpen(copy.unlockingConditions ?? 0)) continue;
    for (; hero.visits[copyType]! < VISITS && clears(hero, copyType); hero.visits[copyType]!++)
      hero.away += VISIT;
    const copyLevel = clearedOf(hero.player, copyType);
    if (copyLevel > 0)
      repeat(() => hero.ask('connector.copyHandler.copyEnd', { copyType, copyLevel, isSweep: 1 }));
    hero.ask('connector.copyHandler.copyChapterReward', { copyType });
  }
};

function clears(hero: KeenPlayer, copyType: CopyType): boolean {
  const copyLevel = clearedOf(hero.player, copyType) + 1;
  const row = levelsOf(copyType)[copyLevel - 1];
  if (!row || row.level > hero.courage) return false;
  if (!hero.ask('connector.copyHandler.enterCopy', { copyType, copyLevel })) return false;
  for (const camp of row.baseCamp)
    for (const [monsterId, , count] of tables.monsterCampRef![camp]?.Monstercamp ?? [])
      for (let i = 0; i < count; i++) hero.ask('connector.copyHandler.copyFight', { monsterId });
  return hero.ask('connector.copyHandler.copyEnd', { copyType, copyLevel }) !== undefined;
}

export const habits: readonly Habit[] = [
  ...[collects, opensGifts, rises, strengthens, changesCareer, draws, learns, keepsPets],
  ...[wearsHalo, serves, forges, wearsHolyEquipment, wearsRelics, wearsWings, callsSprites, fightsInCopies],
];
