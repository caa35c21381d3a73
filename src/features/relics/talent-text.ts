import type { AttrPair } from '#features/equipment/rows';
import { sysData } from '#state/sys-data';
import { mergeStatsData, replaceParams, revealNum } from '#state/utils';
import type { Effect, RelicStarRow } from './rows';

/** Its last value stands in the text without any mark. */
const UNMARKED = 50_019;

const marked = (text: string) => `<b><color=#c7712c>${text}</color></b>`;

export function talentOf({ buffEffect, extraAttr }: Partial<RelicStarRow> = {}): Effect | undefined {
  if (buffEffect?.length) return buffEffect;
  return extraAttr?.length ? extraAttr : undefined;
}

/** What the relic does at that star. */
export function talentText(id: number, star: number): string {
  const { text = '' } = sysData.sysRelique.getReliqueCfg(id) ?? {};
  return replaceParams(text, talentOf(sysData.sysRelique.getReliqueStarCfg(id, star)) ?? []);
}

/** The same with its values in another colour. */
export function highlighted(text: string, effect: Effect | undefined): string {
  const [effectId, ...values] = effect ?? [0];
  const isPlain = (place: number) => effectId === UNMARKED && place === values.length;
  const places = text.replace(/#\{(\d+)\}/g, (place, i) => (isPlain(Number(i)) ? place : marked(place)));
  return replaceParams(places, effect ?? []);
}

/** Three attributes that grow by the same value. */
export function sameForAll(pairs: readonly AttrPair[]): { names: string; value: string } {
  const [[id, value] = [0, 0]] = pairs;
  const names = pairs.map(([each]) => sysData.sysEquip.attrName(each)).join('&');
  return { names, value: revealNum(id, value) };
}

/** What a star brings: a new level of the talent or, in between, more for owning the relic. */
export function starText(id: number, star: number): string {
  const { sysRelique } = sysData;
  const row = sysRelique.getReliqueStarCfg(id, star);
  if (!row) return '';
  if (row.skillLv > (sysRelique.getReliqueStarCfg(id, star - 1)?.skillLv ?? 0)) {
    const text = highlighted(sysRelique.getReliqueCfg(id)?.text ?? '', talentOf(row));
    return `<b>${row.skillLv}级天赋：</b>${text}`;
  }
  const merged = mergeStatsData(
    row.attr.map(([attribute, num]) => ({ id: attribute, num })),
    [],
  );
  const { names, value } = sameForAll(merged.map(({ id: attribute, num }) => [attribute, num]));
  return `<b>拥有效果：</b>${names}${marked(`+${value}`)}`;
}
