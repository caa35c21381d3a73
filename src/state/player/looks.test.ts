/*
 * Checks how the hero's appearance, the player's card and the fight loadout are put together from
 * holders and config tables. Before each test small stub tables and holders with nothing in use
 * are put in place, and a test overrides only what it is about. Model names are built from the ids
 * that were looked up, so an expected string such as "m1-3-5" shows which table and which
 * arguments led to it.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { PlayerData, playerData } from '../player-data';
import { SkinType } from '../public-def/looks';
import { wornLook } from '../slots/worn-looks';
import { put, putTables, startStage } from '../testing/stage';

let stage: ReturnType<typeof startStage>;

/** The looks that these tests know may be taken out. */
const hasAll = [SkinType.mount, SkinType.godEquip, SkinType.wing].every(wornLook);

/** Exterior 11 is model "m11", exterior 3 of career 1 and part 1 is "m1-1-3". */
const exteriors = {
  findExteriorRefById: (id: number) => (id ? { model: `m${id}` } : undefined),
  // Skins from 90 up have no model, which gives the tests equipment that must fall back.
  getExteriorRefData: (role: number, part: number, skin: number) =>
    skin < 90 ? { model: `m${role}-${part}-${skin}` } : undefined,
};
/**
 * The first of the clothes is the blade and the third the body, so a bare hero shows "m11" and
 * "m13".
 */
const hero = {
  clothes: [11, 12, 13],
  roleCareerRfid: 1,
  attack: [101, 102],
  careerSkill: 109,
};
/**
 * A row that is missing gives undefined, as for wing 77 below. The key is spelled modle because
 * the looks are read by that name.
 */
const modelOf = (rows: Record<number, string>) => (id: number) =>
  rows[id] ? { modle: rows[id] } : undefined;

beforeEach(() => {
  stage = startStage();
  putTables({
    sysHero: {
      findByIdList: () => hero,
      // Only stage 2 has clothes of its own; any other stage leaves the hero with those of his own
      // row.
      findByStageList: (stage: number) => (stage === 2 ? { clothes: [21, 22, 23] } : undefined),
    },
    sysEquip: exteriors,
    sysHalo: {
      haloAppearance: [
        { id: 5, modle: 'old halo' },
        { id: 5, modle: 'halo' },
      ],
      getHaloAppearanceById: modelOf({ 5: 'halo' }),
    },
    sysGodEquip: { getGodEquipCfg: (id: number) => (id === 6 ? { prefab: 'axe' } : undefined) },
    sysWing: { getWingSkinById: modelOf({ 8: 'wing' }) },
  });
  // An id of 0 means that nothing is in use. The empty initWingData is there because a login fills
  // an existing wingData through that method.
  put({
    equip: { getBuyType: () => undefined },
    wingData: { useNormalId: 0, initWingData() {} },
    haloData: { sHaloData: { use_m_id: 0 } },
    godEquip: { curGodEquipId: 0, sGodEquipData: {} },
  });
});

describe('looks', () => {
  const { weapon, cloth, weaponEx, clothEx, role, mount, godEquip, wing, companion } = SkinType;

  // Of the tables' looks, 4001 is a weapon and 6001 a robe of career 1.
  it.each([
    ['nothing worn', {}, 'm13', 'm11'],
    ['the look of a career stage', { [role]: 2 }, 'm23', 'm21'],
    ['a stage without a look', { [role]: 3 }, 'm13', 'm11'],
    ['equipment over the stage', { [role]: 2, [weapon]: 4, [cloth]: 5 }, 'm1-3-5', 'm1-1-4'],
    ['equipment without a model', { [weapon]: 99, [cloth]: 99 }, 'm13', 'm11'],
    ['fashion over equipment', { [cloth]: 5, [weaponEx]: 4001, [clothEx]: 6001 }, 'jian_2', 'sword_5'],
  ])('%s', (_, skins, model, blade) => {
    const look = { model, weapon: blade, mount: '', god: '', wing: '' };
    // The same skins must look alike on the own hero and on another player; only the latter's
    // result also carries a petId.
    expect(playerData.getNewModel(1, skins)).toEqual(look);
    expect(PlayerData.getOtherPlayerModel(1, skins)).toEqual({ ...look, petId: 0 });
  });

  it('leaves a robe of another career in the wardrobe', () => {
    // Only the hero row changes here: "m13" still comes from the exteriors put in place before.
    // Robe 6001 belongs to career 1, so a hero of career 2 shows his own clothes.
    putTables({ sysHero: { findByIdList: () => ({ ...hero, roleCareerRfid: 2 }) } });
    expect(playerData.getNewModel(2, { [clothEx]: 6001 }).model).toBe('m13');
  });

  it('falls back to bought looks for the own hero alone', () => {
    // The bought skin tells its part: 41 for the weapon, part 1, and 43 for the cloth, part 3.
    put({ equip: { getBuyType: (part: number) => ({ skin_sort: 40 + part }) } });
    expect(playerData.getNewModel(1)).toMatchObject({ model: 'm1-3-43', weapon: 'm1-1-41' });
    // Others learn the same from his card, and the wardrobe hides what he fights in.
    expect(playerData.getPlayerShow().skins).toMatchObject({ [weapon]: 41, [cloth]: 43 });
    // The fallback works part by part: the worn cloth 5 wins, while the weapon is still the bought
    // 41.
    expect(playerData.getNewModel(1, { [cloth]: 5 })).toMatchObject({ model: 'm1-3-5', weapon: 'm1-1-41' });
    // A career stage goes before bought looks, although equipment that is worn goes before the
    // stage.
    expect(playerData.getNewModel(1, { [role]: 2 })).toMatchObject({ model: 'm23', weapon: 'm21' });
    expect(PlayerData.getOtherPlayerModel(1)).toMatchObject({ model: 'm13', weapon: 'm11' });
  });

  it.skipIf(!hasAll)('adds what is in use, and does without rows that are missing', () => {
    put({
      wingData: { useNormalId: 8 },
      haloData: { sHaloData: { use_m_id: 5 } },
      godEquip: { curGodEquipId: 6, sGodEquipData: { c_id: 6 } },
    });
    expect(playerData.getNewModel(1)).toMatchObject({ mount: 'halo', god: 'axe', wing: 'wing' });
    // Wing 77 has no row and gives an empty name instead of failing. The companion's id is passed
    // on as petId without a look-up.
    const skins = { [mount]: 5, [godEquip]: 6, [wing]: 77, [companion]: 3 };
    expect(PlayerData.getOtherPlayerModel(1, skins)).toMatchObject({
      mount: 'halo',
      god: 'axe',
      wing: '',
      petId: 3,
    });
  });
});

it.skipIf(!hasAll)('shows the own card with artifact and halo, and leaves the worn looks as they are', () => {
  stage.login({ playerInfo: { fightScore: 0 } });
  const equipSkinSet = { [SkinType.weapon]: 4 };
  const info = { playerId: 5, name: '小勇者', level: 9, equipSkinSet, roleType: 1, serverId: 3, head: '2' };
  put({
    role: { _roleData: info, areaName: '一区' },
    haloData: { sHaloData: { use_m_id: 5 } },
    godEquip: { curGodEquipId: 6, sGodEquipData: {} },
    guild: { guilddata: { flag1: 1, flag2: 2, name: '公会' }, isguild: {} },
  });
  // Parts without a look are on the card as 0, and a fight score of 0 is sent as the text "0".
  expect(playerData.getPlayerShow()).toEqual({
    id: 5,
    name: '小勇者',
    level: 9,
    skins: {
      [SkinType.weapon]: 4,
      [SkinType.cloth]: 0,
      [SkinType.godEquip]: 6,
      [SkinType.mount]: 5,
      [SkinType.wing]: 0,
    },
    role_type: 1,
    serverId: 3,
    serverName: '一区',
    head: '2',
    fightScore: '0',
    guildFlag1: 1,
    guildFlag2: 2,
    guildName: '公会',
  });
  // The artifact and halo were added to the card's skins, so those must be an object of their own;
  // written into this one, they would change what the player wears.
  expect(equipSkinSet).toEqual({ [SkinType.weapon]: 4 });
});

describe('loadout', () => {
  beforeEach(() => {
    putTables({
      sysSkill: {
        findById: (id: number) => ({ id }),
        // Attacks and the career skill are looked up without a star, so the default makes them
        // show star 0.
        findByIdSkilllV: (id: number, level: number, star = 0) => ({ id, level, star }),
        findSkillStarById: (id: number, star: number) => ({ id, star }),
      },
      sysPet: {
        // Only level 3 has a star row. Its values stand at index 1, the place that getHeroPet
        // reads.
        getPetUpgradeStarInfo: (level: number) =>
          level === 3 ? { injuryCoefficient: [0, 20], attackSpeed: [0, 7] } : undefined,
      },
    });
    put({ role: { _roleData: { roleType: 1 } } });
  });

  it('takes attacks, the group in use and the career skill, in this order', () => {
    put({
      skill: {
        skilldata: { skillGroupId: 2 },
        // The 0 is an empty place in the group and must leave no entry between 201 and 202.
        getSkillGroup: (group: number) => (group === 2 ? [201, 0, 202] : []),
        getSkillLV: () => 4,
        getSkillStar: () => 5,
      },
    });
    // Entries at level 1 carry a star that is undefined, which toEqual treats like a missing key.
    expect(playerData.getHeroSkill()).toEqual([
      { skill: { id: 101 }, level: { id: 101, level: 1, star: 0 } },
      { skill: { id: 102 }, level: { id: 102, level: 1, star: 0 } },
      { skill: { id: 201 }, level: { id: 201, level: 4, star: 5 }, star: { id: 201, star: 5 } },
      { skill: { id: 202 }, level: { id: 202, level: 4, star: 5 }, star: { id: 202, star: 5 } },
      { skill: { id: 109 }, level: { id: 109, level: 1, star: 0 } },
    ]);
  });

  it.each([
    ['nobody at the first place', [{ id: 9, iPos: 2 }], 3, undefined],
    [
      'a pet with a star row',
      [
        { id: 9, iPos: 2 },
        { id: 8, iPos: 1 },
      ],
      3,
      { id: 8, usednum: 800, atkSpd: 27 },
    ],
    ['a pet without one', [{ id: 8, iPos: 1 }], 4, { id: 8, usednum: 800, atkSpd: 100_000 }],
  ])('pet: %s', (_, scheme, level, pet) => {
    put({
      pet: {
        getIScheme: () => scheme,
        getPetLv: () => level,
        getNowAnyAttr: (id: number) => id * 100,
        // Adding both arguments shows that each one arrives: 20 + 7 is the attack speed of 27
        // expected above. At level 4 there is no star row, this is not called, and the speed is
        // the whole 100,000.
        getNewAttrByCwsxBuff: (_id: number, injury: number, speed: number) => ({
          outAttackSpeed: injury + speed,
        }),
      },
    });
    expect(playerData.getHeroPet()).toEqual(pet);
  });
});
