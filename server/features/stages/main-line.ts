import type { StageRow } from '#features/stages/main-line/rows';
import type { EquipRecord } from '#messages/records/equipment';
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { dropEquip, rollExtras, rollQuality, sell, unwanted } from '#server/features/equipment/index';
import { nextSkill } from '#server/features/skills/index';
import { type Cost, giveAll, held, pay } from '#server/items';
import { boxesAtATime } from '#server/looks';
import { isOpenTo } from '#server/open-functions';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { canBeat, leastTime, spendFight, spendStrike } from '#server/victories';
import { worldLevelOf } from '#server/world-level';
import { dayNumber } from '#startup/game-calendar';
import type { FunctionOpenId } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    mainLine: {
      /** Waves of the stage that are cleared. */
      waves: number;
      /** Boxes that strikes have opened, by quality: what was in them falls when a monster of that kind does. */
      opened: Record<number, number>;
      /** The player wants to see only what his wishes let through. */
      isSorted: boolean;
      /** Boxes opened since the last boss, who guards what else was in them. */
      sealed: number;
      /** The last boss has been beaten; from now on he guards no more than captives. */
      isDone: boolean;
    };
  }
}

const { ItemIdBox, ItemIdCoin, ItemIdExp } = ItemIdStatic;
/** Seconds that a fight against a boss can last. */
const BOSS_TIME = 40;
const BEST_QUALITY = 6;

/** What every monster brings, times the level. */
const KILL = { coins: 2, experience: 1 };

/** How likely another box is where a piece drops, in units of 100,000: nobody runs out, and nobody hoards them. */
const BOX = 120_000;
/** With so many in the bag it is half as likely. */
const PLENTY = 100;

/** The bosses of every so many stages teach a skill. */
const STAGES_A_SKILL = 2;

const pets = new Set(
  tables.itemRef.filter(({ type }) => type === ItemType.ItemTypeCompanion).map(({ id }) => id),
);
/** Pets that the bosses of all stages hold. */
const captives = tables.lordLevelRef.flatMap(({ award }) => award.filter(([id]) => pets.has(id)));

/** What monsters gain for each level that the player is too far ahead of the others, in units of 100,000. */
const LEAD = 250;
/** Levels within which players count as equals. */
const EQUAL = 10;

export const stageOf = ({ info }: Player): StageRow =>
  tables.lordLevelRef.find(({ id }) => id === info.stageId) ?? tables.lordLevelRef.at(-1)!;

/** The level that most players have reached. */
function usualLevel({ serverId }: Player, { areas, now }: Context): number {
  const opened = areas.find(area => area.serverId === serverId)?.openDt ?? 0;
  const day = dayNumber(now) - dayNumber(opened);
  return tables.wordLevelRef[Math.min(Math.max(day, 0), tables.wordLevelRef.length - 1)]!.level;
}

/** A stage is behind the player; he gets what its boss held and stands before the next one. */
export function passStage(
  player: Player,
  { random, reach }: Context,
): { rewards: Cost[]; equips: EquipRecord[] } {
  const { info, mainLine } = player;
  const { id, award, awardOf } = stageOf(player);
  const own = Object.entries(awardOf).flatMap(([functionId, items]) =>
    isOpenTo(player, Number(functionId) as FunctionOpenId) ? items : [],
  );
  const next = tables.lordLevelRef.find(row => row.id === id + 1);
  const skill = id % STAGES_A_SKILL === 0 ? nextSkill(player) : [];
  const held = mainLine.isDone ? [captives[random.below(captives.length)]!] : [...award, ...own, ...skill];
  const rewards = [...held, ...rollExtras(player, mainLine.sealed, random)];
  mainLine.sealed = 0;
  mainLine.isDone ||= !next;
  mainLine.waves = 0;
  Object.assign(info, { stageId: next?.id ?? id, stageBoss: 0 });
  reach(TaskConditionType.value_stagePass, id);
  const quality = Math.min(BEST_QUALITY, rollQuality(player, random) + 1);
  return { rewards, equips: [dropEquip(player, random, quality)] };
}

function spoilsOf(player: Player, kills: Record<number, number>, { random }: Context) {
  const { opened } = player.mainLine;
  const [monsters, , level] = stageOf(player).baseCamp;
  const told = Object.values(kills).reduce((sum, kills) => sum + kills, 0);
  // There are no more in the whole stage.
  const count = Math.min(told, monsters);
  const equips: EquipRecord[] = [];
  for (const [key, fallen] of Object.entries(kills)) {
    const kind = Number(key);
    if (fallen === 0) continue;
    for (let left = opened[kind] ?? 0; left > 0; left--) equips.push(dropEquip(player, random, kind));
    delete opened[kind];
  }
  const before = held(player, ItemIdBox);
  // Each one makes the next less likely: nobody gets all back who has emptied his bag first.
  const boxes = equips.reduce(won => won + Number(random.hits((BOX * PLENTY) / (PLENTY + before + won))), 0);
  const items: Cost[] = [
    [ItemIdCoin, count * KILL.coins * level],
    [ItemIdExp, Math.floor(count * KILL.experience * level * worldLevelOf(player).experience)],
    [ItemIdBox, boxes],
  ];
  return { equips, items: items.filter(([, amount]) => amount > 0) };
}

/** What the player does not want is sold, and has no id any more. */
function sorted(player: Player, equips: readonly EquipRecord[]) {
  const sold = new Set(player.mainLine.isSorted ? unwanted(player, equips) : []);
  return {
    equips: equips.map(equip => (sold.has(equip) ? { ...equip, id: 0 } : equip)),
    sellRewards: sell(player, sold),
  };
}

/** The way through the stages. The client fights; here is what it meets and what that brings. */
export default {
  begin(player) {
    player.info.stageId ??= tables.lordLevelRef[0]!.id;
    player.info.stageBoss ??= 0;
    player.mainLine ??= { waves: 0, opened: {}, isSorted: false, sealed: 0, isDone: false };
  },
  services: [
    serve('connector.mainlineHandler.getInfo', (player, _, context) => {
      const { id, baseCamp, boss } = stageOf(player);
      const { waves, opened } = player.mainLine;
      const lead = Math.max(0, baseCamp[2] - usualLevel(player, context) - EQUAL);
      return {
        stageId: id,
        stageBoss: player.info.stageBoss,
        passTimes: waves,
        baseCamp,
        boss,
        add: lead * LEAD,
        dropCounts: opened,
      };
    }),
    serve('connector.mainlineHandler.useBox', (player, body, { random, count }) => {
      const amount = Math.min(body.amount, boxesAtATime(player));
      const { opened } = player.mainLine;
      if (amount > 0) {
        spendStrike(player);
        pay(player, [ItemIdBox, amount]);
        count(TaskConditionType.alone_openBox, amount);
        player.mainLine.sealed += amount;
      }
      for (let i = 0; i < amount; i++) {
        const quality = rollQuality(player, random);
        opened[quality] = (opened[quality] ?? 0) + 1;
      }
      return { newAmount: held(player, ItemIdBox), dropCounts: opened };
    }),
    serve('connector.mainlineHandler.killMonster', (player, { qualitys, autoSell }, context) => {
      const kills = Object.values(qualitys).reduce((sum, kills) => sum + kills, 0);
      spendFight(player, leastTime.kill * Math.min(kills, stageOf(player).baseCamp[0]));
      player.mainLine.isSorted = autoSell === 1;
      const { equips, items } = spoilsOf(player, qualitys, context);
      const sale = sorted(player, equips);
      return { ...sale, rewards: [...sale.sellRewards, ...giveAll(player, items)] };
    }),
    serve('connector.mainlineHandler.passStage', player => {
      const { info, mainLine } = player;
      const [, waves] = stageOf(player).baseCamp;
      spendFight(player, leastTime.wave);
      if (!info.stageBoss) mainLine.waves++;
      if (mainLine.waves >= waves) info.stageBoss = 1;
      return { stageId: info.stageId, stageBoss: info.stageBoss, passTimes: mainLine.waves };
    }),
    serve('connector.mainlineHandler.passBoss', (player, _, context) => {
      if (!player.info.stageBoss) refuse('no boss stands before the player');
      const [id, level] = stageOf(player).boss;
      if (!canBeat(player, [id, level, 1], BOSS_TIME)) refuse('the boss is much too strong for him');
      spendFight(player, leastTime.boss);
      const { rewards, equips } = passStage(player, context);
      const sale = sorted(player, equips);
      return { ...sale, rewards: [...sale.sellRewards, ...giveAll(player, rewards)] };
    }),
  ],
} satisfies Feature;
