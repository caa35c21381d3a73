import { worthOf } from '#features/equipment/data/equipment-tables';
import type { AttrPair, ExteriorRow } from '#features/equipment/rows';
import type { StampLevelRow, StampRow } from '#features/role/career/sys-career';
import { STAMP_DUST } from '#features/role/items';
import type { HeroRow } from '#features/role/sys-hero';
import { AttrNames } from '#state/public-def/attributes';
import type { Collected, Formulas } from '#tools/tables/formulas';
import { tidy } from '#tools/tables/growth';
import { type Highest, most } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';

const NONE = -1;

/** The role level at which a career of the step may be left; the last one stays. */
export const careerSteps = [20, 35, 50, 65, 80, 100];

/**
 * Everybody begins in career 1 and chooses a family first, later one of its two branches, whose fifth career is an
 * awakened one. Ids run through family by family: its first career, then one branch after the other.
 */
interface Branch {
  names: string[];
  text: string;
  /** What the branch is good at. */
  attribute: number;
  /** Models, where the branch doesn't look like its family. */
  body?: string;
  weapon?: string;
}

const { tha, doe, nomal_rat, counter_rat, skill_inc, cri, crd, boss_inc, all_avo } = AttrNames;

const families: { name: string; text: string; attribute: number; branches: [Branch, Branch] }[] = [
  {
    name: '剑士',
    text: '攻守兼备的近战勇者',
    attribute: nomal_rat,
    branches: [
      {
        names: ['剑客', '剑豪', '剑圣', '剑神'],
        text: '剑光如雨，连击不断',
        attribute: nomal_rat,
      },
      {
        names: ['骑士', '圣骑士', '圣殿统帅', '不灭圣骑'],
        text: '坚不可摧，以守为攻',
        attribute: counter_rat,
        body: 'jian_qishi',
        weapon: 'lance',
      },
    ],
  },
  {
    name: '法师',
    text: '驾驭元素的远程术士',
    attribute: skill_inc,
    branches: [
      {
        names: ['炎术士', '炎魔导师', '烈焰贤者', '炎之主宰'],
        text: '焚尽一切的烈焰之力',
        attribute: skill_inc,
        body: 'fashi_yan',
        weapon: 'torch',
      },
      {
        names: ['霜术士', '霜魔导师', '寒冰贤者', '冰之主宰'],
        text: '冻结战场的寒霜之力',
        attribute: crd,
      },
    ],
  },
  {
    name: '枪手',
    text: '百步穿杨的远程射手',
    attribute: cri,
    branches: [
      {
        names: ['神射手', '鹰眼', '猎魔射手', '天穹之眼'],
        text: '一击必中，弹无虚发',
        attribute: cri,
      },
      {
        names: ['炮手', '爆破专家', '重装统领', '毁灭炮神'],
        text: '火力全开，专克首领',
        attribute: boss_inc,
        body: 'qiang_pao',
        weapon: 'cannon',
      },
    ],
  },
];

const CAREERS_A_BRANCH = 4;
const CAREERS_A_FAMILY = 1 + 2 * CAREERS_A_BRANCH;

const firstOf = (family: number) => 2 + family * CAREERS_A_FAMILY;
const branchStart = (family: number, branch: number) => firstOf(family) + 1 + branch * CAREERS_A_BRANCH;

/** Each step adds so much to health, attack and defence, in units of 100,000, and less to what the career is good at. */
const SHARE = 3000;
const SPECIAL = 800;

function attributesOf(stage: number, attribute: number): AttrPair[] {
  const { hp_bonus, atk_bonus, def_bonus } = AttrNames;
  if (stage === 1) return [];
  const shares = [hp_bonus, atk_bonus, def_bonus].map((id): AttrPair => [id, SHARE * (stage - 1)]);
  return [...shares, [attribute, SPECIAL * (stage - 1)]];
}

interface Career {
  id: number;
  family: number;
  stage: number;
  name: string;
  text: string;
  attribute: number;
  next: number[];
  /** The careers that lead here. */
  path: number[];
  /** Careers whose skills it has too. */
  skills: number[];
  hasOwnLook?: boolean;
}

/** Exteriors of careers that don't look like their family come after those of its equipment. */
const OWN_LOOKS = 50;

const exteriorOf = (series: number, part: number, stage: number, isOwn = false) =>
  series * 1000 + 100 * part + stage + (isOwn ? OWN_LOOKS : 0);

function rowOf({
  id,
  family,
  stage,
  name,
  text,
  attribute,
  next,
  path,
  skills,
  hasOwnLook,
}: Career): HeroRow {
  const series = family + 1;
  const attr = attributesOf(stage, attribute);
  const [weapon, body] = [1, 3].map(part => exteriorOf(series, part, stage, hasOwnLook));
  return {
    id,
    name,
    text,
    icon: `part/armour_item_${stage}`,
    stage,
    aspectSeries: series,
    roleCareerRfid: series,
    roleId: next,
    awakening: stage === careerSteps.length ? 1 : 0,
    lvMAX: careerSteps[stage - 1]!,
    clothes: [weapon!, 201, body!, 401, 501, 601, 701, 801, 901, 1001],
    showCareer: [...path, id],
    openTalentType: talentTypesOf(family, stage, id),
    areaCareerSkill: skills,
    careerSkill: series * 1000 + 99,
    attack: [series * 1000 + 1, series * 1000 + 2],
    attr,
    ComatRef: Math.round(worthOf(attr)),
  };
}

/** One tree for all, one for each family, and one for each branch. */
function talentTypesOf(family: number, stage: number, id: number): number[] {
  if (stage === 1) return [1];
  const branch = id < branchStart(family, 1) ? 0 : 1;
  return stage === 2 ? [1, 2 + family] : [1, 2 + family, 5 + 2 * family + branch];
}

export function roleRef(): HeroRow[] {
  const start = rowOf({
    id: 1,
    family: 0,
    stage: 1,
    name: '见习勇者',
    text: '一切传说的起点',
    attribute: 0,
    next: families.map((_, family) => firstOf(family)),
    path: [],
    skills: [firstOf(0)],
  });
  const others = families.flatMap(({ name, text, attribute, branches }, family) => {
    const first = firstOf(family);
    const next = branches.map((_, branch) => branchStart(family, branch));
    const careers = branches.flatMap(({ names, text, attribute, body }, branch) => {
      const from = branchStart(family, branch);
      return names.map((name, i) => ({
        id: from + i,
        family,
        stage: 3 + i,
        name,
        text,
        attribute,
        next: [i === names.length - 1 ? NONE : from + i + 1],
        path: [1, first, ...names.slice(0, i).map((_, passed) => from + passed)],
        skills: [first, from],
        hasOwnLook: !!body,
      }));
    });
    const root = { id: first, family, stage: 2, name, text, attribute, next, path: [1], skills: [first] };
    return [root, ...careers].map(rowOf);
  });
  return [start, ...others];
}

/** No series has this number: these looks come with their careers alone, and no equipment finds them. */
const NOBODY = 99;

/** They count as the looks of the same stage. */
function careerExteriors(): ExteriorRow[] {
  return families.flatMap(({ branches }, family) =>
    branches.flatMap(({ names, body, weapon }) =>
      names.flatMap((name, i): ExteriorRow[] => {
        const [series, stage] = [family + 1, 3 + i];
        const look = (part: number, icon: string, model: string) => ({
          id: exteriorOf(series, part, stage, true),
          type: part,
          sort: stage,
          quality: stage,
          skinType: 1,
          roleRefid: [NOBODY],
          name,
          icon: `part/${icon}_item_${stage}`,
          model,
        });
        if (!body || !weapon) return [];
        const icon = ['sword', 'staff', 'gun'][family]!;
        return [look(1, icon, `${weapon}_${stage}`), look(3, 'armour', stage < 4 ? body : `${body}_2`)];
      }),
    ),
  );
}

// Stamps

const STAMP_LEVELS = 20;

/** Of the places on the page: name, picture, attribute, and its value at level 1. */
const stamps: [name: string, icon: string, attribute: number, value: number][] = [
  ['破军', 'sword-clash@red', AttrNames.atk_bonus, 600],
  ['长生', 'hearts@green', AttrNames.hp_bonus, 600],
  ['玄武', 'shield@blue', AttrNames.def_bonus, 700],
  ['天眼', 'bullseye@violet', tha, 300],
  ['流云', 'dodging@violet', doe, 250],
  ['雷鸣', 'heavy-lightning@gold', crd, 700],
  ['屠龙', 'crown@orange', boss_inc, 700],
  ['金身', 'shield-reflect@orange', all_avo, 100],
];

/** All families share them, so that a player who changes his keeps what he has raised. */
function roleStampRef(): StampRow[] {
  return stamps.map(([name, icon], place) => ({
    refId: place + 1,
    location: place + 1,
    roleCareerRfid: 0,
    name,
    icon: `skill/${icon}`,
  }));
}

function roleStampLevelRef(): StampLevelRow[] {
  return roleStampRef().flatMap(({ refId, location }) => {
    const [, , attribute, first] = stamps[location - 1]!;
    const valueAt = (lv: number) => Math.round(first * (1 + 0.5 * (lv - 1)));
    return Array.from({ length: STAMP_LEVELS }, (_, i): StampLevelRow => {
      const lv = i + 1;
      const gained = valueAt(lv) - (lv > 1 ? valueAt(lv - 1) : 0);
      return {
        stampId: refId,
        lv,
        attr: [attribute, valueAt(lv)],
        ...(lv < STAMP_LEVELS && { consume: [STAMP_DUST, tidy(4 * lv ** 3)] }),
        ComatRef: Math.round(worthOf([[attribute, gained]])),
      };
    });
  });
}

export const formulas = {
  roleRef,
  'equipExteriorRef.careers': careerExteriors,
  roleStampRef,
  roleStampLevelRef,
} satisfies Formulas;

export const references: References = [
  ['roleRef.roleCareerRfid', 'roleCareerRef.id'],
  ['roleRef.clothes', 'equipExteriorRef.id'],
  ['roleRef.careerSkill', 'skillRef.Id'],
  ['roleRef.areaCareerSkill', 'roleRef.id'],
  ['roleRef.showCareer', 'roleRef.id'],
  ['roleRef.openTalentType', 'roleTalentTypeRef.id'],
  ['roleStampLevelRef.stampId', 'roleStampRef.refId'],
  ['roleStampLevelRef.consume.0', 'itemRef.id'],
  ['roleConfigRef.roleStampConsume.0', 'itemRef.id'],
  ['roleConfigRef.resetOccupation.0', 'itemRef.id'],
  ['roleRef.attack', 'skillRef.Id'],
];

export const highest: Highest = ({ by }, tables) =>
  most(tables.roleStampLevelRef.map(({ attr }) => by(attr)));

export const collected: Collected = ['roleRef'];
