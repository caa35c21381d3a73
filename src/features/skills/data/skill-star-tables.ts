import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { SkillRow, SkillStarRow } from '#battle/units/casts/f-skill-data';
import { WHOLE } from '#state/utils/number-texts';
import type { Formulas } from '#tools/tables/formulas';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';
import { starGrowth } from './skill-tables';

/**
 * What a skill does at its stars, 1 first, in units of 100,000: its damage, or that of its creature. One without any
 * is ready that much sooner.
 */
const growth = [100_000, 110_000, 120_000, 135_000, 150_000];

/** Of stars that bring growth alone: lists leave them out. */
const UNLISTED = 2;

/** Buffs that a skill wins at its second star, its third and so on, by their keys in `skillbuffRef`. */
const gains: Record<number, number[][]> = {
  1101: [[21062], [21063]],
  1102: [[21019], [21030]],
  1103: [[21039], [21040]],
  1104: [[21012], [21023]],
  1105: [[21059], [21036]],
  1106: [[21020], [21018], [21077]],
  1107: [[21052], [21001], [21066]],
  1108: [[21033], [21017], [21072]],
  1109: [[21046], [21002]],
  1110: [[21061], [21031], [21075]],
  1111: [[21034], [21076], [21035]],
  1112: [[21050], [21081], [21084]],
  1113: [[21062], [21039]],
  1114: [[21017], [21072]],

  2101: [[21047], [21058], [21054]],
  2102: [[21044], [21013], [21078]],
  2103: [[21055], [21015]],
  2104: [[21037], [21057], [21070]],
  2105: [[21048], [21009]],
  2106: [[21003], [21038]],
  2107: [[21053], [21005]],
  2108: [[21049], [21029]],
  2109: [[21065], [21014], [21079]],
  2110: [[21006], [21028]],
  2111: [[21064], [21032]],
  2112: [[21056], [21082]],
  2113: [[21047], [21053]],
  2114: [[21065], [21079]],

  3101: [[21008], [21004]],
  3102: [[21027], [21041]],
  3103: [[21010], [21016]],
  3104: [[21022], [21043]],
  3105: [[21053, 21045], [21029]],
  3106: [[21021], [21068]],
  3107: [[21067], [21042]],
  3108: [[21007], [21051], [21073]],
  3109: [[21047], [21024]],
  3110: [[21069], [21074]],
  3111: [[21026], [21025]],
  3112: [[21060], [21080], [21083], [21085]],
  3113: [[21053], [21068]],
  3114: [[21062], [21067]],
};

/** For a buff that reads more than its row holds. */
const givenValues: Record<number, number[]> = {
  // In the first ten seconds a tenth of the damage heals, as much as the attack in all.
  21021: [0, 0, 10_000, 100_000, 10],
};

interface StarRow extends SkillStarRow {
  /** Stars of one group replace each other in lists. */
  show: number;
  txt: string;
}

type BuffText = Pick<SkillBuffRow, 'text' | 'numType' | 'addAttr'>;

/** Of `numType`: 1 percent, 4 a ratio, any other as it is. Each number of the text takes the next one. */
function textOf({ text = '', numType = [], addAttr }: BuffText): string {
  const kinds = [...numType];
  return addAttr.reduce<string>((written, value, i) => {
    const place = `#{${i + 1}}`;
    if (!written.includes(place)) return written;
    const kind = kinds.shift();
    const shown =
      kind === 1 ? `${Math.abs(Number(value)) / 1000}%` : Number(value) / (kind === 4 ? 100_000 : 1);
    return written.replace(place, String(shown));
  }, text);
}

function starsOf(skill: SkillRow, textOfBuff: (key: number) => string): StarRow[] {
  const { Id, harmRatio = [], monsterId, equipQualityId = 1 } = skill;
  const won = gains[Id] ?? [];
  const isHarmful = harmRatio.length > 0 || monsterId;
  return growth.map((effectstar, i) => {
    const news = won[i - 1] ?? [];
    const held = won.slice(0, i).flat();
    const skillCd = isHarmful ? skill.skillCd : Math.round((10 * skill.skillCd * WHOLE) / effectstar) / 10;
    const usual = isHarmful ? `技能伤害提高至${effectstar / 1000}%。` : `冷却时间缩短至${skillCd}秒。`;
    return {
      Id,
      star: i + 1,
      show: news.length > 0 ? UNLISTED + i : UNLISTED,
      effectstar,
      skillCd,
      buffEffect: held.map(key => [key, ...(givenValues[key] ?? [])]),
      txt: news.map(textOfBuff).join('') || usual,
      ...starGrowth(equipQualityId, i + 1),
    };
  });
}

/** The skills that players raise. */
function skillStarRef(): StarRow[] {
  const { skillRef = [], skillbuffRef = [] } = readTables();
  const buffs = new Map(skillbuffRef.map(row => [row.key, row]));
  return skillRef
    .filter(({ Id }) => gains[Id])
    .flatMap(skill => starsOf(skill, key => textOf(buffs.get(key)!)));
}

export const formulas = { skillStarRef } satisfies Formulas;

export const references: References = [['skillStarRef.buffEffect.0', 'skillbuffRef.key']];
