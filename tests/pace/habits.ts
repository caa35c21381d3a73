import { clearedOf, levelsOf } from '#server/copies';
import { tables } from '#server/tables';
import { tasksOf } from '#server/tasks';
import { CopyType } from '#state/public-def/copies';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { best, type Habit, repeat, rowsOf } from './habit';
import type { KeenPlayer } from './keen-player';

const { ItemIdCoin, ItemIdEquipLuck, ItemIdEquipProtect, ItemIdGold } = ItemIdStatic;

// What only has to be taken

const FREE_SPEED_UP = 1;
const ALL_INCOME = 2;

const collects: Habit = hero => {
  hero.ask('connector.stageHandler.getGuajiReward', { iType: ALL_INCOME });
  hero.ask('connector.stageHandler.getTypeReward', { iType: FREE_SPEED_UP });
  hero.ask('connector.playerHandler.dailyItemGet', {});
  // Each may bring the next one, which can be done already.
  repeat(() =>
    tasksOf(hero.player).some(({ taskid: taskId }) =>
      hero.ask('connector.playerHandler.taskFinish', { taskId }),
    ),
  );
};

const readsMails: Habit = hero => {
  if (hero.visits.mails) return;
  hero.visits.mails = 1;
  const { list = [] } = hero.ask('area.mailHandler.getMailList', {}) ?? {};
  hero.ask('area.mailHandler.getMailReward', { idList: JSON.stringify(list.map(({ id }) => id)) });
};

// Goods for anything but money and jade.

const bartered = tables.shopRef.filter(
  ({ canMoney, itemId = 0, quota }) =>
    canMoney !== 1 && itemId !== ItemIdGold && (itemId !== ItemIdCoin || quota > 0),
);
/** Of his coins, which raise his boxes, he gives away no more than this part at a time. */
const SPARE_COINS = 0.1;

const barters: Habit = hero => {
  for (const { id: shopId, itemId = 0, amount } of bartered)
    if (amount <= hero.held(itemId) * (itemId === ItemIdCoin ? SPARE_COINS : 1))
      repeat(() => hero.ask('connector.shopHandler.shopBuy', { shopId, times: 1 }));
};

const gifts = rowsOf(ItemType.ItemTypeRandomGift);

const opensGifts: Habit = hero => {
  for (const { id: itemId } of gifts) {
    const amount = hero.held(itemId);
    if (amount > 0) hero.ask('connector.playerHandler.useItem', { itemId, amount });
  }
};

// The hero

const rises: Habit = hero => {
  repeat(() => hero.ask('connector.playerHandler.onLevelUp', {}));
  repeat(() => hero.ask('connector.playerHandler.titleUpgrade', {}));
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
    hero.ask('connector.copyHandler.copyItemGet', { copyType });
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
  // The time passes afterwards, as that of his other fights.
  hero.player.visit!.since -= VISIT;
  // Of the night the server hears only the end.
  const camps = copyType === CopyType.CopyTypeSingle ? [] : row.baseCamp;
  for (const camp of camps)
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
  ...[collects, readsMails, barters, opensGifts, rises, strengthens],
  ...Object.values(ofFeatures).flat(),
  fightsInCopies,
];
