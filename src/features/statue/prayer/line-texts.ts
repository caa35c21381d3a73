/*
 * Turns one statue line into the strings and the colour that the prayer screens show, looking up
 * names and shares in the tables. A quality without a row leaves the rarity empty, and one without
 * a colour gets the brown fallback.
 */
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { Line } from '../lines';

/** How screens write a line of a library. */
export function textsOf({ attrId, attrVal, qulity }: Line, libId: number) {
  const { sysEquip, sysStatue } = sysData;
  return {
    attribute: `${sysEquip.attrName(attrId)}+${revealNum(attrId, attrVal)}`,
    share: sysStatue.getHightQualityPercent(libId, attrId, attrVal),
    rarity: sysStatue.getQualityAttr(libId, qulity)?.name ?? '',
    color: sysEquip.equipColorRgba.get(qulity)?.rgba?.[0] ?? '#5b3a20',
  };
}
