import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { levels } from './growth';

/** What a look does in fights. The first value is a share, and grows from star to star. */
export interface LookEffect {
  name: string;
  type: number;
  /** `#{1}` stands for the first value. */
  text: string;
  values: number[];
  growth: number;
  /** Attributes that the values raise. */
  attr?: number[];
}

/** An effect at each of its levels: for the screens a skill, for fights a buff, both with the same id. */
export interface EffectLevels extends LookEffect {
  idOf(level: number): number;
  most: number;
  icon: string;
  quality: number;
}

const valuesAt = ({ values, growth }: LookEffect, level: number) =>
  values.map((value, i) => (i === 0 ? value + growth * (level - 1) : value));

export const effectSkills = (effects: readonly EffectLevels[]): SkillRow[] =>
  effects.flatMap(effect =>
    levels(effect.most).map(level => ({
      Id: effect.idOf(level),
      name: effect.name,
      type: 10,
      icon: effect.icon,
      equipQualityId: effect.quality,
      txt: effect.text.replace('#{1}', `${valuesAt(effect, level)[0]! / 1000}%`),
      attackScope: 0,
      skillAction: '',
      skillCd: 0,
      specialEffects: '',
    })),
  );

export const effectBuffs = (effects: readonly EffectLevels[]): SkillBuffRow[] =>
  effects.flatMap(effect =>
    levels(effect.most).map(level => ({
      key: effect.idOf(level),
      type: effect.type,
      name: effect.name,
      text: effect.text,
      numType: [1],
      icon: effect.icon,
      attr: effect.attr ?? [],
      addAttr: valuesAt(effect, level),
      sustainTime: -1,
      specialEffects: '',
      target: 0,
      superposition: 5,
    })),
  );
