/*
 * Keeps each player's progress through chapters of waves and checks the client's reports against
 * the tables and the clock. A run begins when texts are saved while no `Info` is kept. Each
 * accepted wave then moves `last` forward, and `finalResult` ends the run and may open the next
 * chapter. `won` judges waves for both `waveThrough` and `finalResult`, so the time between
 * reports counts the same way in each. Boxes are paid separately, from the progress reached.
 */
import { ALL_KEYS, TFGameCostReason, type TFGameSaveKey } from '#features/fairies/save-keys';
import { BoxState, boxesOf } from '#features/fairies/state/boxes';
import { SysTFGame } from '#features/fairies/sys-tf-game';
import { SysHalo } from '#features/halos/sys-halo';
import { ownsLook } from '#features/halos/values';
import { serverDay } from '#server/areas';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll, pay } from '#server/items';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { dayNumber } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { ToplistType } from '#state/public-def/ranks';

declare module '#server/players' {
  interface Player {
    fairies: Fairies;
  }
}

interface Fairies {
  /**
   * The furthest chapter that is open, from 1. It stays at the last chapter once that is passed.
   */
  copyLevel: number;
  /**
   * The highest wave won in chapter `copyLevel`; 0 again when the next chapter opens.
   */
  copyWave: number;
  /**
   * How many boxes have been paid out; it only grows.
   */
  waveIndex: number;
  /** Chapters won on `day`. */
  dayPass: number;
  /**
   * The day that `dayPass` belongs to, absent until `renew` has run once.
   */
  day?: number;
  /**
   * Places count from 0. No fairy and no place occurs twice.
   */
  lineup: { id: number; pos: number }[];
  /** The run that the client has left here. */
  map: number[];
  /**
   * A text under `Info` is the sign that a run is going on.
   */
  texts: Partial<Record<TFGameSaveKey, string>>;
  isRevived: boolean;
  /** The last wave that was won, and when; 0 when the run began. */
  last: { chapter: number; wave: number; at: number };
}

const rows = new SysTFGame(tables);
const halos = new SysHalo(tables);
const { haloParameter } = halos;

/** A run with everything in it has some 5,000. */
const LONGEST_TEXT = 20_000;
const CELLS = 35;
/** The highest speed of a fight. */
const FASTEST = 3;
/** Levels of a resident for each chapter that he has passed since the first. */
const LEVELS_A_CHAPTER = 4;
const firstLevel = openingLevel(Functions.TACTICAL_FAIRIES);

const prices: Record<number, Cost> = {
  [TFGameCostReason.RefreshSprite]: haloParameter.advancedRefreshCost,
  [TFGameCostReason.RefreshTerm]: haloParameter.refreshEntryCost,
  [TFGameCostReason.GetAllTerm]: haloParameter.getEntryCost,
  [TFGameCostReason.Revive]: haloParameter.reviveCost,
};

/**
 * Comparing with the list, rather than looking the name up in an object, keeps inherited names
 * such as `constructor` out of `texts`.
 */
const keyOf = (text: string): TFGameSaveKey => ALL_KEYS.find(key => key === text) ?? refuse('no such key');

/** Seconds that a wave takes at least: its monsters come one after the other. */
function leastTime(chapter: number, wave: number): number {
  const row = rows.getChapterWaveRef(chapter, wave);
  const camps = [row?.Monstercamp1, row?.Monstercamp2, row?.Monstercamp3];
  const count = camps.reduce((sum, camp) => sum + (camp?.[3] ?? 0), 0);
  // Only the gaps between monsters take time. Ten monsters have nine gaps; with a period of 2
  // seconds that makes 9 * 2 / 3 = 6 seconds.
  return ((count - 1) * haloParameter.period) / FASTEST;
}

/** Reports are not awaited, and some get lost: a later one counts if there was time for all waves up to it. */
function won(player: Player, chapter: number, wave: number, now: number): void {
  const { fairies } = player;
  const { last } = fairies;
  if (chapter > fairies.copyLevel || !rows.getChapterWaveRef(chapter, wave)) refuse('no such wave yet');
  // After wave 3, a report of wave 5 needs time for waves 4 and 5 only. A repeated wave, an
  // earlier one or another chapter is counted from wave 1, though the clock still runs from the
  // last accepted report.
  const goesOn = last.chapter === chapter && last.wave < wave;
  let needed = 0;
  for (let each = goesOn ? last.wave + 1 : 1; each <= wave; each++) needed += leastTime(chapter, each);
  // Rounding down forgives the fraction: if 7.9 seconds are needed, 7 are enough.
  if (now - last.at < Math.floor(needed)) refuse('no wave is as short');
  fairies.last = { chapter, wave, at: now };
  // Replaying an older chapter leaves this alone, and winning an early wave again does not lower
  // it.
  if (chapter === fairies.copyLevel) fairies.copyWave = Math.max(fairies.copyWave, wave);
}

const canFight = ({ halo }: Player, id: number): boolean =>
  rows.haloElfRef.has(id) &&
  (haloParameter.initialElf.includes(id) || (!!halos.getHaloAppearanceById(id) && ownsLook(halo, id, halos)));

/** Days also begin while he is away. */
function renew({ fairies }: Player, now: number): void {
  // Called both at `begin` and on a new day; a second call on the same day changes nothing.
  const day = dayNumber(now);
  if (fairies.day !== day) Object.assign(fairies, { day, dayPass: 0 });
}

/** Runs are played by the client alone; the server keeps them, and judges what they bring. */
export default {
  needs: Functions.TACTICAL_FAIRIES,
  begin(player, { now }) {
    // Progress that exists is kept. `last.at` has to start at the present time: counted from 0,
    // there would have been time enough for any wave.
    player.fairies ??= {
      copyLevel: 1,
      copyWave: 0,
      waveIndex: 0,
      dayPass: 0,
      lineup: [],
      map: [],
      texts: {},
      isRevived: false,
      last: { chapter: 0, wave: 0, at: now },
    };
    renew(player, now);
  },
  newDay: (player, { now }) => renew(player, now),
  ranks: {
    [ToplistType.copyMount]: {
      // Chapter 1 is open from the start, so it counts only after a first wave is won; until then
      // the value is 0.
      ofPlayer: ({ fairies }) => (fairies.copyLevel > 1 || fairies.copyWave > 0 ? fairies.copyLevel : 0),
      // If the function opens at level 20, a resident of level 27 stands in chapter 1 + floor(7 /
      // 4) = 2. The number of chapters is the limit.
      ofResident: ({ level }) =>
        level < firstLevel
          ? 0
          : Math.min(rows.haloElfChapterRef.length, 1 + Math.floor((level - firstLevel) / LEVELS_A_CHAPTER)),
    },
  },
  services: [
    serve('connector.tacticalHandler.saveMapper', ({ fairies }, { mapper = [] }) => {
      if (mapper.length > CELLS) refuse('more cells than the board has');
      fairies.map = [...mapper];
      return {};
    }),
    serve('connector.tacticalHandler.loadMapper', ({ fairies }) => ({ mapper: fairies.map })),
    serve('connector.tacticalHandler.saveKeyValue', ({ fairies }, { key = [], value = [] }, { now }) => {
      if (key.length !== value.length) refuse('each key needs its text');
      if (value.some(text => text.length > LONGEST_TEXT)) refuse('a text is too long');
      // Its first wave cannot be won before.
      if (!fairies.texts.Info) fairies.last = { chapter: 0, wave: 0, at: now };
      // This has to follow the check for `Info`. Stored first, the new text would look like a run
      // already under way, and its clock would not be set.
      for (const [i, name] of key.entries()) fairies.texts[keyOf(name)] = value[i]!;
      return {};
    }),
    serve('connector.tacticalHandler.loadKeyValue', ({ fairies }, { key = [] }) => ({
      value: key.map(name => fairies.texts[keyOf(name)] ?? ''),
    })),
    serve('connector.tacticalHandler.clearKeyValue', ({ fairies }, { key = [] }) => {
      for (const name of key) delete fairies.texts[keyOf(name)];
      // Clearing other keys leaves the run, and its used revival, as they are.
      if (!fairies.texts.Info) fairies.isRevived = false;
      return {};
    }),
    serve('connector.tacticalHandler.basicCopyInfo', ({ fairies }) => {
      const { copyLevel, copyWave, waveIndex, dayPass } = fairies;
      return { copyLevel, copyWave, waveIndex, dayPass };
    }),
    serve('connector.tacticalHandler.fightList', ({ fairies }) => ({ fightList: fairies.lineup })),
    serve('connector.tacticalHandler.fightListChanged', (player, { changePositions = [] }) => {
      const { fairies } = player;
      const lineup = changePositions.map(({ id = 0, pos = 0 }) => ({ id, pos }));
      // With places that open at chapters 1, 1 and 3, a player in chapter 2 has two: 0 and 1. This
      // needs the table to list places in the order in which they open.
      const open = haloParameter.positionUnlock.filter(([, chapter]) => fairies.copyLevel >= chapter).length;
      const isSingle = (of: (entry: (typeof lineup)[number]) => number) =>
        new Set(lineup.map(of)).size === lineup.length;
      if (!isSingle(({ id }) => id) || !isSingle(({ pos }) => pos)) refuse('somebody stands there twice');
      if (lineup.some(({ pos }) => pos >= open)) refuse('the place is still locked');
      if (lineup.length === 0 || !lineup.every(({ id }) => canFight(player, id))) refuse('no such fairy');
      // Replaced only after all checks, so a refused line-up leaves the old one in place.
      fairies.lineup = lineup;
      return {};
    }),
    serve('connector.tacticalHandler.costItems', (player, { forWhat, costItemList = [] }) => {
      const { fairies } = player;
      const price = prices[forWhat] ?? refuse('nothing to be paid for');
      // The default lets an empty list through to the next line, which refuses it. What the client
      // sends is only compared; the price that is paid is the server's own.
      const [{ id, num } = {}] = costItemList;
      if (costItemList.length !== 1 || id !== price[0] || num !== price[1]) refuse('not the price');
      const isRevival = forWhat === TFGameCostReason.Revive;
      if (isRevival && fairies.isRevived) refuse('once in a run');
      pay(player, price);
      // Set after `pay`, so that a payment that throws does not use up the revival.
      if (isRevival) fairies.isRevived = true;
      return {};
    }),
    serve('connector.tacticalHandler.waveThrough', (player, { copyLevel, wave }, { now }) => {
      won(player, copyLevel, wave, now);
      return {};
    }),
    serve('connector.tacticalHandler.finalResult', (player, { copyLevel }, context) => {
      const { fairies } = player;
      const row = rows.getChapterRef(copyLevel) ?? refuse('no such chapter');
      if (fairies.dayPass >= haloParameter.Maxpass) refuse('no passes are left today');
      if (serverDay(player, context) < row.day) refuse('the chapter opens on a later day');
      const waves = rows.haloWaveRef.get(copyLevel)!.length;
      const { last } = fairies;
      // If the last wave was already accepted, its time has been judged. Otherwise its report was
      // lost, and the remaining waves are judged now, before anything is counted.
      if (last.chapter !== copyLevel || last.wave < waves) won(player, copyLevel, waves, context.now);
      fairies.dayPass++;
      // The run is over, even if the client leaves before it hears of it.
      Object.assign(fairies, { map: [], texts: {}, isRevived: false });
      // Without this the same victory could be reported again at once. Now the next one needs time
      // for the whole chapter, counted from here.
      fairies.last = { chapter: 0, wave: 0, at: context.now };
      // Only the furthest chapter opens another, and the last one has none after it.
      if (copyLevel === fairies.copyLevel && rows.getChapterRef(copyLevel + 1))
        Object.assign(fairies, { copyLevel: copyLevel + 1, copyWave: 0 });
      return { copyLevel: fairies.copyLevel, dayPass: fairies.dayPass };
    }),
    serve('connector.tacticalHandler.waveReward', player => {
      const { fairies } = player;
      const due = boxesOf(rows.haloElfChapterRef, fairies).filter(
        ({ state }) => state === BoxState.claimable,
      );
      if (due.length === 0) refuse('no box to be opened');
      // Moved on by all boxes that are paid now, so the next request does not find them claimable:
      // 3 with two due becomes 5.
      fairies.waveIndex += due.length;
      return {
        waveIndex: fairies.waveIndex,
        rewards: giveAll(
          player,
          due.flatMap(({ rewards }) => [...rewards]),
        ),
      };
    }),
  ],
} satisfies Feature;
