import { sysData } from '#state/sys-data';
import { getQualityColorHex } from '#state/utils';
import type { HolyEquipRecord } from './values';

/** The choices of the lists that narrow pieces down. */

export const attributeNames = (any = '任意'): string[] => [
  any,
  ...sysData.sysHolyEquip.holyParameter.holyEquipAttributeType.map(id => sysData.sysEquip.attrName(id)),
];

/** Any piece for attribute 0. */
export const hasAttribute =
  (attrId: number) =>
  ({ attr }: HolyEquipRecord): boolean =>
    attrId === 0 || attrId in attr;

/** Its name in its colour. */
export function qualityText(quality: number): string {
  const name = sysData.sysEquip.fingColorId(quality)?.name ?? '';
  return `<color=#${getQualityColorHex(quality)}>${name}</color>`;
}
