/*
 * Keeps a player's artifact record and answers the requests that change it. Handlers first check
 * the request, then pay, and write to the record last, so a refusal on the way leaves it as it
 * was. Requests about soul stones go through changeStones, which turns the two stored lists into a
 * SoulStones, lets the handler work on that and stores the lists again. The looks, attributes and
 * buffs of the player are derived from the same record, and townsfolk get theirs filled in when it
 * is created.
 */
import { soulStoneOf } from '#features/artifacts/items';
import { GodEquipType, NormalGodEquipOpenLv, UpgradeKind } from '#features/artifacts/rows';
import { SOUL_TYPES, SoulStones } from '#features/artifacts/soul-stones';
import { SysGodEquip } from '#features/artifacts/sys-god-equip';
import { buffsInUse, ownAttributes, soulAttributes } from '#features/artifacts/values';
import type { GodEquipInfo } from '#messages/records/god-equip';
import type { ItemChange } from '#messages/records/item-change';
import { sumOf } from '#server/attributes';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll, held, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';
import { pairsOf } from '#state/utils/attr-record';

declare module '#server/players' {
  interface Player {
    artifacts: Required<GodEquipInfo>;
  }
}

const sys = new SysGodEquip(tables);

/** 0 takes the look off. */
function showLook(player: Player, id: number): void {
  // The record and the player's gear looks hold the same id and must change together, so the look
  // is set through here.
  player.artifacts.c_id = id;
  player.gearLooks = { ...player.gearLooks, [SkinType.godEquip]: id };
}

/**
 * Owned artifacts begin at star 1, so 0 can stand for one that the player does not own.
 */
const starOf = ({ artifacts }: Player, id: number): number =>
  artifacts.g_list.find(each => each.id === id)?.lv ?? 0;

function raise(player: Player, kind: UpgradeKind) {
  const { artifacts } = player;
  const before = artifacts.n_lv;
  if (before >= sys.getMaxNormalLv()) refuse('the highest level');
  const [itemId, count] = sys.getNormalInfoByLv(before)!.consume!;
  // Asks how far the held items reach. If that is no further than the present level, the price of
  // one ordinary step goes to pay instead, and the level rises by one.
  const most = sys.reachWith(before, held(player, itemId));
  const goesOn = kind === UpgradeKind.most && most.level > before;
  const costList = pay(player, [itemId, goesOn ? most.cost : count]);
  const level = goesOn ? most.level : before + 1;
  artifacts.n_lv = level;
  // The hero shows it from its first rise on, and then in its newest form.
  const [old, form] = [sys.getNormalIdByLv(before), sys.getNormalIdByLv(level)];
  if (artifacts.c_id === old || (artifacts.c_id === 0 && before === NormalGodEquipOpenLv))
    showLook(player, form);
  return { iType: kind, lv: level, id: artifacts.c_id, costList };
}

/** Unlocks an artifact at star 0, or raises its star. What a star announces comes with the next one. */
function raiseStar(player: Player, id: number, star: number) {
  // The caller names the star it starts from. An unlock passes 0, which turns away an artifact
  // that is already owned.
  if (starOf(player, id) !== star) refuse('not at that star');
  // An unlock looks up the row of star 1, so an unknown id is refused before anything is paid.
  const row = sys.getAdvanceCfgByLv(id, Math.max(1, star)) ?? refuse('no such artifact');
  // The price of an unlock stands in the artifact's own row, that of a later star in the row of
  // the present star. A star row without a price is the last one.
  const cost = (star > 0 ? row : sys.getGodEquipCfg(id))?.consume ?? refuse('the highest star');
  const costList = pay(player, cost);
  const { artifacts } = player;
  const owned = artifacts.g_list.find(each => each.id === id);
  if (owned) owned.lv = star + 1;
  else artifacts.g_list.push({ id, lv: 1 });
  // The first one helps at once.
  artifacts.c_buff ||= id;
  return { id, lv: star + 1, costList, reward: row.lvGift ? giveAll(player, [row.lvGift]) : [] };
}

/** Runs a change of the player's soul stones and keeps what has come of it. */
function changeStones<T>({ artifacts }: Player, change: (stones: SoulStones) => T): T {
  // A refusal inside the change leaves this function at once, so the two assignments below are not
  // reached.
  const stones = new SoulStones(artifacts);
  const result = change(stones);
  artifacts.refs_list = [...stones.soulMap.values()];
  artifacts.refs_slot_list = [...stones.soulSlotMap.values()];
  return result;
}

function keepStones(player: Player, itemId: number, amount: number): ItemChange[] {
  // Soul stones live in the artifact record and not among the items, so the item number is split
  // into type and level. With 2 stones held and an amount of 1, the stored count and newAmount are
  // both 3.
  const { type, level } = soulStoneOf(itemId);
  return changeStones(player, stones => {
    const newAmount = stones.count(type, level) + amount;
    stones.set(type, level, newAmount);
    return [{ itemId, amount, newAmount }];
  });
}

/**
 * Hands the type back, so a handler can check it at its first use and rely on it afterwards.
 */
const typeOf = (type: number) => (SOUL_TYPES.includes(type) ? type : refuse('no such slot'));

/** Levels from which townsfolk wear soul stones, and artifacts that they have won. */
const STONES = openingLevel(Functions.SOUL_STONES);
const COLLECTORS = 45;

/**
 * Derives everything from the level and the id, without chance, so the same townsman comes out the
 * same. It appends to the lists that begin has just created empty.
 */
function equip(player: Player): void {
  if (!isOpenTo(player, Functions.ARTIFACTS)) return;
  const level = player.info.level ?? 1;
  const { artifacts } = player;
  // Ten levels behind the hero, but at least 1: level 60 gives 50 if the highest level allows it,
  // and level 5 gives 1.
  artifacts.n_lv = Math.min(sys.getMaxNormalLv(), Math.max(1, level - 10));
  showLook(player, sys.getNormalIdByLv(artifacts.n_lv));
  for (const type of SOUL_TYPES) {
    // One level for every 8 hero levels past STONES, and one more for odd ids. Sixteen levels past
    // it, an even id gets 2 and an odd id 3. Below STONES the result is under 1 and the slot stays
    // empty.
    const stone = Math.min(sys.getSoulMaxLv(type), Math.floor((level - STONES) / 8) + (player.id % 2));
    if (stone < 1) continue;
    // The stone goes into both lists, because a worn stone must also be among those held.
    artifacts.refs_list.push({ refId: type, refLv: stone, refNum: 1 });
    artifacts.refs_slot_list.push({ slotId: type, slotUseLv: stone });
  }
  if (level < COLLECTORS) return;
  const list = sys.getGodEquipList(GodEquipType.advance);
  // The remainder spreads the townsfolk over the whole list, and the star below runs from 1 to 3
  // in the same way.
  const { refId } = list[player.id % list.length]!;
  artifacts.g_list = [{ id: refId, lv: 1 + (player.id % 3) }];
  artifacts.c_buff = refId;
  // Replaces the look of the levelled form that was set above.
  showLook(player, refId);
}

/** The artifact that grows with the hero, those that he wins, and the soul stones in them. */
export default {
  begin(player) {
    // A stored record is kept, so only players without one are set up.
    if (player.artifacts) return;
    player.artifacts = {
      c_id: 0,
      c_buff: 0,
      n_lv: NormalGodEquipOpenLv,
      skill_lv: 0,
      g_list: [],
      refs_list: [],
      refs_slot_list: [],
    };
    // Has to follow the assignment above, since equip fills that very record.
    if (isTownsman(player)) equip(player);
  },
  login: ({ artifacts }) => ({ godEquipInfo: artifacts }),
  shown: ({ artifacts }) => ({ godEquip: artifacts }),
  attributes({ artifacts }) {
    // Both sources may name the same attribute, so the two lists are joined before they are
    // summed.
    const stats = [...ownAttributes(artifacts, sys), ...soulAttributes(new SoulStones(artifacts), sys)];
    return sumOf(pairsOf(stats));
  },
  buffs: ({ artifacts }) => buffsInUse(artifacts, sys),
  keeps: { [ItemType.ItemTypeGodEquipSoulRef]: keepStones },
  needs: Functions.ARTIFACTS,
  otherNeeds: {
    'connector.godEquipHandler.replaceSoulRef': Functions.SOUL_STONES,
    'connector.godEquipHandler.upgradeSoulRef': Functions.SOUL_STONES,
    'connector.godEquipHandler.mergeSoulRef': Functions.SOUL_STONES,
  },
  services: [
    serve('connector.godEquipHandler.onGodEquipUpgrade', (player, { iType }) => {
      const kind = Object.values(UpgradeKind).find(each => each === iType) ?? refuse('no such upgrade');
      return raise(player, kind);
    }),
    serve('connector.godEquipHandler.onGodEquipUnlock', (player, { id }) => raiseStar(player, id, 0)),
    serve('connector.godEquipHandler.onGodEquipUpStar', (player, { id }) =>
      raiseStar(player, id, starOf(player, id) || refuse('the artifact is locked')),
    ),
    serve('connector.godEquipHandler.onGodEquipSwitch', (player, { id }) => {
      // Three things can be shown: nothing (id 0), a form whose level n_lv has reached, or an
      // artifact with at least one star. The check for more than 0 keeps ids without such a level
      // from passing as reached.
      const from = sys.getGodEquipLv(id);
      const isReached = from > 0 && from <= player.artifacts.n_lv;
      if (id !== 0 && !isReached && starOf(player, id) === 0) refuse('not owned');
      showLook(player, id);
      return { id };
    }),
    serve('connector.godEquipHandler.onGodEquipBuffer', (player, { id }) => {
      // Forms reached by level do not count here, only artifacts in g_list.
      if (starOf(player, id) === 0) refuse('not owned');
      player.artifacts.c_buff = id;
      return { id };
    }),
    serve('connector.godEquipHandler.onSkillLevelUp', player => {
      const { artifacts } = player;
      const level = artifacts.skill_lv + 1;
      if (level > sys.getSpSkillMaxLv()) refuse('the highest level');
      // The price is in the row of the level to be reached, while raise reads it from the row of
      // the present level.
      const costList = pay(player, sys.getSpskillCfg(level)!.consume!);
      artifacts.skill_lv = level;
      return { skill_lv: level, costList };
    }),
    serve('connector.godEquipHandler.replaceSoulRef', (player, { type, lv }) => {
      return changeStones(player, stones => {
        if (stones.count(typeOf(type), lv) === 0) refuse('no such stone');
        stones.wear(type, lv);
        return { type, lv };
      });
    }),
    serve('connector.godEquipHandler.upgradeSoulRef', (player, { type }) => {
      return changeStones(player, stones => {
        // The checks build on one another: a level of 0 means an empty slot, and only a worn level
        // can be compared with the highest or have a second stone.
        const level = stones.wornLevel(typeOf(type));
        if (level === 0) refuse('nothing is worn there');
        if (level >= sys.getSoulMaxLv(type)) refuse('the highest level');
        if (stones.spare(type, level) < 1) refuse('no second stone');
        stones.upgrade(type, level + 1);
        return { type, lv: level + 1 };
      });
    }),
    serve('connector.godEquipHandler.mergeSoulRef', (player, { type }) => {
      return changeStones(player, stones => {
        const { consume, generate } = stones.planOf(typeOf(type), sys);
        if (Object.keys(generate).length === 0) refuse('nothing to merge');
        // The keys of both plans are level numbers as strings. The set joins them, so a level that
        // is both used up and produced is handled once.
        const levels = [...new Set([...Object.keys(consume), ...Object.keys(generate)])].map(Number);
        const mergeList = levels.map(lv => {
          // If the plan takes 6 stones of level 1 and makes 2 of level 2, a player with 7 and 1
          // ends with 1 and 3.
          const cnt = stones.count(type, lv) - (consume[lv] ?? 0) + (generate[lv] ?? 0);
          stones.set(type, lv, cnt);
          return { lv, cnt };
        });
        return { type, mergeList };
      });
    }),
  ],
} satisfies Feature;
