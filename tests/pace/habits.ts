import { AWAKENING_STONE } from '#features/role/items';
import { clearedOf, levelsOf } from '#server/copies';
import { tables } from '#server/tables';
import { tasksOf } from '#server/tasks';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { best, type Habit, repeat, rowsOf } from './habit';
import type { KeenPlayer } from './keen-player';

const { ItemIdCoin, ItemIdEquipLuck, ItemIdEquipProtect, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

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

/** What comes with days and levels. */
const claims: Habit = hero => {
  for (const { id } of tables.LvWelfareAwardRef ?? [])
    hero.ask('connector.playerHandler.lvRewardGet', { id });
  for (const { Id } of tables.systemForecastRef ?? [])
    hero.ask('connector.playerHandler.systemForecastGet', { id: `${Id}` });
  hero.ask('connector.onlineRewardsHandler.requestOnlineReward', {});
  if (hero.visits.claims) return;
  hero.visits.claims = 1;
  for (const { id } of tables.sevenSignAwardRef ?? [])
    hero.ask('connector.sevenSignHandler.onRequestSignReward', { id });
  hero.ask('connector.sevenSignHandler.monthSign', {});
  const { list = [] } = hero.ask('area.mailHandler.getMailList', {}) ?? {};
  hero.ask('area.mailHandler.getMailReward', { idList: JSON.stringify(list.map(({ id }) => id)) });
  for (const { id } of tables.guildActivityRef ?? [])
    hero.ask('connector.guildPlayerHandler.onGetScoreReward', { id });
};

// Goods for anything but money, jade and coins: coins raise what he wears.

const bartered = tables.shopRef.filter(
  ({ canMoney, itemId = 0 }) => canMoney !== 1 && itemId !== ItemIdGold && itemId !== ItemIdCoin,
);

const barters: Habit = hero => {
  for (const { id: shopId, itemId = 0, amount } of bartered)
    if (amount === 0 || hero.held(itemId) >= amount)
      repeat(() => hero.ask('connector.shopHandler.shopBuy', { shopId, times: 1 }));
};

const gifts = rowsOf(ItemType.ItemTypeRandomGift);

const opensGifts: Habit = hero => {
  for (const { id: itemId } of gifts) {
    const amount = hero.held(itemId);
    if (amount > 0) hero.ask('connector.playerHandler.useItem', { itemId, amount });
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
    const aid = { equipType, useLuck: Number(hero.held(ItemIdEquipLuck) > 0) };
    const isSafe =
      hero.held(ItemIdEquipProtect) > 0 &&
      hero.ask('connector.equipHandler.equipUpgrade', { ...aid, useProtect: ItemIdEquipProtect });
    if (!isSafe) hero.ask('connector.equipHandler.equipUpgrade', aid);
    const own = tables.gemlvRef.filter(({ type, refId }) => type === equipType && hero.held(refId) > 0);
    const [gem] = best(own, ({ lv }) => lv);
    for (const pos of tables.equipConfigRef.hole.keys())
      if (gem) hero.ask('connector.equipHandler.gemSlot', { equipType, pos, itemId: gem.refId });
  }
  for (const { refId } of tables.gemlvRef) hero.ask('connector.equipHandler.gemCompose', { idList: [refId] });
};

/** More of them than a stamp takes. */
const KEPT_STONES = 10;

const changesCareer: Habit = hero => {
  for (const { id } of tables.roleRef) hero.ask('connector.roleHandler.onCareerAdvance', { iCareer: id });
  for (const { type: iTalentType, seat: iTalentPos } of tables.roleTalentRef ?? [])
    hero.ask('connector.roleHandler.onTalantAllot', { iTalentType, iTalentPos });
  hero.ask('connector.roleHandler.onUnlockStamp', {});
  // Once all stamps are active, the stones become what raises them.
  const allActive =
    !hero.ask('connector.roleHandler.onUnlockStamp', {}) && hero.held(AWAKENING_STONE) > KEPT_STONES;
  if (allActive)
    hero.ask('connector.playerHandler.tranferItem', {
      itemId: AWAKENING_STONE,
      amount: hero.held(AWAKENING_STONE),
    });
  for (const id of Object.keys(hero.player.career.stamps))
    hero.ask('connector.roleHandler.onAwakenUpgrade', { iStampId: Number(id), iLv: 1 });
};

// Skills and pets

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
  // Pieces of skills that are as good as they get become others.
  for (const id of ids) repeat(() => hero.ask('connector.skillHandler.skillCompose', { idList: `[${id}]` }));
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

// Copies

const solo = [
  CopyType.CopyTypeBox,
  CopyType.CopyTypeDiamond,
  CopyType.CopyTypeZhenfa,
  CopyType.CopyTypeSingle,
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
    for (; hero.visits[copyType]! < VISITS && clears(hero, copyType); hero.visits[copyType]!++) {
      hero.away += VISIT;
      // It passes afterwards, for all copies together.
      hero.player.foughtUntil = 0;
    }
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

/** Each feature has its own in `tests/habits.ts`. */
const ofFeatures = import.meta.glob<Habit[]>('../../src/features/*/tests/habits.ts', {
  eager: true,
  import: 'default',
});

export const habits: readonly Habit[] = [
  ...[collects, claims, barters, opensGifts, rises, strengthens, changesCareer, learns, keepsPets],
  ...Object.values(ofFeatures).flat(),
  fightsInCopies,
];
