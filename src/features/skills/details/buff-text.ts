import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';

/** How a buff wants its values written; any other kind leaves them as they are. */
const Kind = { percent: 1, stacks: 3, ratio: 4 } as const;

/** The text of the skill of that id with the values of a level. */
export function replaceBuffText(buffId: number, values: readonly number[]): string {
  const { numType, superposition = 0 } = sysData.sysSkill.findBuffById(buffId) ?? {};
  const kinds = [...(numType ?? [])];
  const shown = (value: number, kind?: number): string => {
    if (kind === Kind.percent) return `${value / 1000}%`;
    if (kind === Kind.stacks) return `${superposition}`;
    return kind === Kind.ratio ? (value / WHOLE).toFixed(1) : `${value}`;
  };
  return values.reduce<string>((text, value, i) => {
    const place = `#{${i + 1}}`;
    return numType && text.includes(place)
      ? text.replace(place, shown(Math.abs(value), kinds.shift()))
      : text;
  }, sysData.sysSkill.findById(buffId)?.txt ?? '');
}
