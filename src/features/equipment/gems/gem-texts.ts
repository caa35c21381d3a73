import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { AttrPair } from '../rows';

export const attrNameAndValue = ([id, value]: AttrPair): [name: string, value: string] => [
  sysData.sysEquip.attrName(id),
  revealNum(id, value),
];
