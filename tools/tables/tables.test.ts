import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { valuesOfPart } from '#features/equipment/part-values';
import { AttrNames } from '#state/public-def/attributes';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { TaskConditionType } from '#state/public-def/tasks';
import type { Configuration } from '#state/tables/configuration';
import type { ItemWayRow } from '#state/tables/sys-item';
import { groupBy } from '#state/utils/lists';
import { WHOLE } from '#state/utils/number-texts';
import { tableFiles } from '../asset-files.mjs';
import { buildArchive } from './archive';
import { formulas, tableText } from './formulas';
import { readTables } from './read-tables';
import { lostReferences } from './references';

const tables = readTables();

const { ItemTypeNormal, ItemTypeCopyItem, ItemTypeWingChapter, ItemTypeEquipProtect } = ItemType;
const spentTypes: readonly number[] = [
  ...[ItemTypeNormal, ItemTypeCopyItem, ItemTypeWingChapter, ItemTypeEquipProtect],
];
/** Currencies, tickets, materials. */
const spent = tables.itemRef.filter(({ type }) => spentTypes.includes(type));

test.each(formulas)('$name is as its formula says; `vitest -u` writes it anew', async ({ rows, file }) => {
  await expect(tableText(rows() as object)).toMatchFileSnapshot(file);
});

test('ids that refer to another table exist there', () => {
  expect(lostReferences(tables)).toEqual([]);
  const broken = {
    ...tables,
    itemRef: [
      {
        ...tables.itemRef[0]!,
        itemWay: [1, 77],
        effectExtra: [
          [1001, 1, 1],
          [88, 1, 1],
        ],
      },
    ],
  } satisfies Configuration;
  expect(lostReferences(broken)).toEqual(
    expect.arrayContaining(['itemRef.itemWay 77', 'itemRef.effectExtra.0 88']),
  );
});

test('the chances that players are shown of a random chest make a whole', () => {
  const { ItemTypeRandomGift, ItemTypeSoulSpiritRandomGift } = ItemType;
  const sums = tables.itemRef
    .filter(({ type }) => type === ItemTypeRandomGift || type === ItemTypeSoulSpiritRandomGift)
    .map(({ name, effectExtra = [] }) => [
      ...[name, Math.round(effectExtra.reduce((sum, [, , chance = 0]) => sum + chance, 0) / 1000)],
    ]);
  expect(sums.length).toBeGreaterThan(0);
  expect(sums.filter(([, percent]) => percent !== 100)).toEqual([]);
});

test('the same goal leads to the same place, whichever table asks for it', () => {
  interface Goal {
    eventConfig?: number[];
    condition?: number[] | number[][];
    jumpId?: number;
    gobuttonListid?: number;
  }
  const places = new Map<number, Set<number>>();
  for (const row of Object.values(tables).flatMap(table => (Array.isArray(table) ? (table as Goal[]) : []))) {
    const [kind] = [row?.eventConfig ?? row?.condition ?? []].flat(2);
    const place = row?.jumpId || row?.gobuttonListid;
    if (kind && place) places.set(kind, (places.get(kind) ?? new Set()).add(place));
  }
  expect(places.size).toBeGreaterThan(5);
  expect([...places].filter(([, each]) => each.size > 1)).toEqual([]);
});

test('files of one table do not use the same id twice', () => {
  const twice = Object.entries(tables).flatMap(([name, table]) => {
    const ids = Array.isArray(table) ? table.map((row: { id?: number }) => row.id) : [];
    const split = tableFiles().filter(file => file.name.split('.')[0] === name).length > 1;
    return split ? ids.filter((id, at) => id && ids.indexOf(id) !== at).map(id => `${name} ${id}`) : [];
  });
  expect(twice).toEqual([]);
});

test('open rules use each kind of condition that has a rule of its own, and no unknown one', () => {
  const conditions = tables.FunctionOpenRef.flatMap(({ open = [], otherOpen = [] }) => [
    ...open,
    ...otherOpen,
  ]);
  const names = new Map(Object.entries(TaskConditionType).map(([name, kind]) => [kind as number, name]));
  const used = conditions.flatMap(([kind]) => (kind === undefined ? [] : (names.get(kind) ?? kind)));
  expect(used.filter(name => typeof name === 'number')).toEqual([]);
  expect(used).toEqual(
    expect.arrayContaining([
      'value_stagePass',
      'value_mainlineTask',
      'value_playerLevel',
      'value_boxLevel',
      'value_guildLevel',
      'value_homeResLevel',
      'value_rechargeTotal',
      'value_copyTrialPass',
      'value_activity_active',
      'total_wing_cost',
      'system_open_day',
    ]),
  );
});

test('what players spend comes from where its sources say', () => {
  const idsIn = (gifts: readonly (readonly number[])[]) => new Set(gifts.map(([id]) => id));
  const soldIn = (type: number) =>
    idsIn(tables.shopRef.filter(row => row.type === type).flatMap(({ rewards = [] }) => rewards));
  const giftsOf = ({ openId, goods }: ItemWayRow) => {
    if (goods) return soldIn(tables.shopRef.find(({ id }) => id === goods)!.type);
    if (openId === Functions.SHOP) return soldIn(_ShopType.GOODS);
    if (openId === Functions.AUTO_OPENING) return idsIn(tables.equipBoxRef.flatMap(({ gid }) => gid));
    if (openId === Functions.MAIN_LINE) {
      return idsIn(
        tables.lordLevelRef.flatMap(({ award, awardOf }) => [...award, ...Object.values(awardOf).flat()]),
      );
    }
    const copy = tables.copyRef.find(({ unlockingConditions }) => unlockingConditions === openId);
    const levels = tables.copyLevelRef.filter(({ copyId }) => copyId === copy?.id);
    return levels.length > 0 ? idsIn(levels.flatMap(({ award }) => award)) : undefined;
  };
  const wrong = tables.itemWay.flatMap(way => {
    const gifts = giftsOf(way);
    const items = spent.filter(({ show, itemWay }) => show && itemWay?.includes(way.id));
    return gifts ? items.filter(({ id }) => !gifts.has(id)).map(({ name }) => `${name}: ${way.title}`) : [];
  });
  expect(wrong).toEqual([]);
  expect(tables.itemWay.filter(({ openId }) => !openId)).toEqual([]);
});

test('every piece of holy equipment and of wings can be won, up to the best', () => {
  const { holyEquipRef, itemRef, lordLevelRef, WingWatchRef, wildBoss } = tables;
  const stages = lordLevelRef.flatMap(({ award, awardOf }) => [...award, ...Object.values(awardOf).flat()]);
  const won = new Set([...stages, ...wildBoss.flatMap(({ ownerReward }) => ownerReward)].map(([id]) => id));
  for (const { id, effect = [], effectExtra = [] } of itemRef)
    if (won.has(id)) for (const piece of [...effect, ...effectExtra.map(([each]) => each!)]) won.add(piece);
  const lost = [...holyEquipRef, ...WingWatchRef].filter(({ id }) => !won.has(id));
  expect(lost.map(({ name, quality }) => `${name} ${quality}`)).toEqual([]);
});

test('what players spend looks like nothing else that they do', () => {
  const alike = [...groupBy(spent, ({ icon }) => icon).values()].filter(items => items.length > 1);
  expect(alike.map(items => items.map(({ name }) => name))).toEqual([]);
});

test('each name stands for one thing, and each thing has one name', () => {
  const { titleRef, roleRef, collectionRef, deityEquipRef, soulSpiritRef, haloElfRef } = tables;
  const things = [titleRef, roleRef, collectionRef, deityEquipRef, soulSpiritRef, haloElfRef].flatMap(
    rows => [...new Set(rows.map(({ name }) => name))],
  );
  expect(things.filter((name, at) => things.indexOf(name) !== at)).toEqual([]);

  const functions = new Map(tables.FunctionOpenRef.map(({ refId, name }) => [refId as number, name]));
  const renamed = tables.copyRef.filter(
    ({ name, unlockingConditions = 0 }) => functions.get(unlockingConditions) !== name,
  );
  expect(renamed.map(({ name }) => name)).toEqual([]);

  const items = new Map(tables.itemRef.map(({ id, name }) => [id, name]));
  // Packs, and gifts of the day, have names of their own.
  const isPack = (name: string) => /[礼包箱袋匣篮]|每日|今日|补给|自选|经费/.test(name);
  const goods = tables.shopRef.filter(({ name, rewards = [] }) => rewards.length === 1 && !isPack(name));
  expect(goods.filter(({ name, rewards }) => !name.endsWith(items.get(rewards[0]![0])!))).toEqual([]);
});

test('texts name the numbers that count', () => {
  const opening = tables.FunctionOpenRef.map(({ openTips = '', open = [], otherOpen = [] }) => ({
    text: openTips,
    conditions: [...open, ...otherOpen],
  }));
  const previews = (tables.systemForecastRef ?? []).map(({ effectName, eventConfig = [] }) => ({
    text: effectName,
    conditions: eventConfig,
  }));
  // Players see no numbers of tasks, and those of stages without their area.
  const seen = ([kind, ...values]: readonly number[]) =>
    kind === TaskConditionType.value_mainlineTask ? [] : values.map(value => value % 10_000);
  const wrong = [...opening, ...previews].filter(({ text, conditions }) => {
    const known = conditions.flatMap(condition => seen(condition as number[]));
    return (text.match(/\d+/g) ?? []).some(number => !known.includes(Number(number)));
  });
  expect(wrong).toEqual([]);

  const titles = new Map(tables.titleRef.map(({ level, name }) => [level, name]));
  const frames = tables.dressSumRef.filter(({ text }) => text?.startsWith('头衔'));
  expect(frames.map(({ text }) => text)).toEqual(
    frames.map(({ taskUnlock }) => `头衔晋升为${titles.get(taskUnlock![1]!)}`),
  );

  const { lordLevelConfigRef, reliqueCfgRef, wildbossConfigRef: boss, fishParameterRef: fish } = tables;
  const help = new Map(tables.HelpTipsRef.map(({ refId, text }) => [refId, text]));
  for (const [id, ...texts] of [
    [1, `最多累积${lordLevelConfigRef.maxTime / 3600}小时`],
    [2035, `每${reliqueCfgRef.protectNum}次寻找`],
    [2022, `归属奖励每天${boss.wildBossOwnership}次`, `伤害奖励每天${boss.wildBossDamage}次`],
    [2024, `需要等待${boss.wildBossChallengeTime}秒`, `${boss.wildBossReviveTime}秒后自动复活`],
    [2041, `每天有${fish.freeTickets}张免费`, `有${fish.strengthTime}秒时间拉竿`],
    [1002, `每天可以挑战${tables.activityCelebrationConfigRef?.challengeNum}次`],
    [501, `每天最多${tables.arenaConfigRef.everydayNum}张`],
  ] as const) {
    for (const text of texts) expect(help.get(id)).toContain(text);
  }
});

const { all_avo, skll_avo } = AttrNames;
/** What a player wears, and who fights beside him. */
const WORN = { holyPieces: 6, wingSchemes: 3, wingPieces: 6, sprites: 3 };

test.each([
  ['all blows', all_avo, 65_000],
  ['skills', skll_avo, 95_000],
])(
  'who has chosen all that guards him from %s, and has it at its highest, can still be hurt',
  (_, attribute, limit) => {
    const highest = (values: number[]) => Math.max(0, ...values);
    const sum = (values: number[]) => values.reduce((all, value) => all + value, 0);
    /** One of each group, that which gives most. */
    const best = <T>(rows: readonly T[], groupOf: (row: T) => unknown, given: (row: T) => number) =>
      sum([...groupBy(rows, groupOf).values()].map(group => highest(group.map(given))));
    const lessened = ([id, value = 0]: readonly number[] = []) => (id === attribute ? value : 0);
    const buffs = new Map(tables.skillbuffRef?.map(row => [row.key, row]));
    const byBuff = ([key = 0, value = Number(buffs.get(key)?.addAttr[0])]: readonly number[] = []) =>
      buffs.get(key)?.attr?.includes(attribute) ? value : 0;

    const entry = tables.equipWashRef.findLastIndex(({ attr }) => lessened(attr) > 0);
    const parts = tables.equipPartRef.map(({ refId: type }) => {
      const gem = tables.gemlvRef.findLast(row => row.type === type)!.refId;
      const gems = tables.equipConfigRef.hole.map(() => gem);
      return sum(valuesOfPart({ type, lv: 15, rare: [entry, entry, entry], gems }, tables).map(lessened));
    });
    const careers = tables.roleRef.map(({ openTalentType }) => {
      const talents = tables.roleTalentRef!.filter(({ type }) => openTalentType.includes(type));
      const levels = tables.roleTalentLevelRef!.filter(({ id }) => talents.some(talent => talent.id === id));
      const skills = new Map(tables.skillRef?.map(({ Id, effect }) => [Id, effect]));
      return best(
        levels,
        ({ id }) => id,
        ({ attr, skill }) => lessened(attr[0]) + byBuff(skills.get(skill)),
      );
    });
    const relicTypes = new Map(tables.reliqueRef.map(({ id, type }) => [id, type]));
    const wings = new Set(tables.WingSetRef.flatMap(({ buff = [] }) => buff));
    const rare = tables.holyEquipRareRef.flatMap(({ attributes }) => attributes);
    const refined = tables.holyEquipRefineRef.at(-1)!.addRareAttrPercentage / WHOLE;
    const sources = {
      parts: sum(parts),
      talents: highest(careers),
      stamps: highest(tables.roleStampLevelRef.map(({ attr }) => lessened(attr))),
      statue:
        highest(tables.PrayerUpgradeRef.map(({ unlockEntries }) => unlockEntries)) *
        highest(tables.PrayerParameterRef.libThreeMax.map(lessened)),
      study: best(
        tables.homeTalentLvRef,
        ({ id }) => id,
        ({ attr }) => lessened(attr),
      ),
      holyEquipment:
        highest(tables.holyScoreMasterRef.flatMap(row => row.characteristic.map(lessened))) +
        WORN.holyPieces * refined * highest(rare.map(([id, , most]) => lessened([id, most]))),
      halos:
        best(
          tables.haloAdvanceRef,
          ({ id }) => id,
          ({ magicList }) => lessened(magicList),
        ) +
        highest(tables.haloAdvanceRef.map(({ characteristicSkills }) => byBuff([characteristicSkills]))) +
        highest(tables.haloSkillRef.map(({ buffid }) => byBuff([buffid]))),
      relics: best(
        tables.reliqueStarRef,
        ({ id }) => relicTypes.get(id),
        ({ extraAttr, buffEffect }) => lessened(extraAttr) + byBuff(buffEffect),
      ),
      wings:
        WORN.wingSchemes *
          WORN.wingPieces *
          highest(tables.WingSubAttributeRef.map(({ attr, maxValue }) => lessened([attr, maxValue]))) +
        sum(
          [...wings]
            .map(key => byBuff([key]))
            .sort((a, b) => b - a)
            .slice(0, WORN.wingSchemes),
        ),
      sprites:
        WORN.sprites *
        highest(tables.soulSpiritRef.map(({ magicList }) => sum(magicList.map(key => byBuff([key]))))),
      pets: highest(tables.companionSkillRef.map(({ buffEffect }) => byBuff(buffEffect[0]))),
    };
    expect(sum(Object.values(sources))).toBeGreaterThan(limit / 2);
    expect(sum(Object.values(sources))).toBeLessThan(limit);
  },
);

test('the archive holds the tables, under a name that changes with them', () => {
  const files = buildArchive(tables, 'v1');
  const { data: name } = JSON.parse(strFromU8(files['conf/v1.json']!));
  const { 'data.json': text } = unzipSync(files[`data/${name}`]!);
  expect(JSON.parse(strFromU8(text!))).toEqual(tables);
  expect(Object.keys(buildArchive(tables, 'v1'))).toContain(`data/${name}`);
  expect(Object.keys(buildArchive({ ...tables, redemptionCodeRef: [] }, 'v1'))).not.toContain(`data/${name}`);
});
