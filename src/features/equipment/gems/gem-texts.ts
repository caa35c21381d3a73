/*
 * Texts that the gem views share: unlock hints by socket number, counted from 0, and attributes
 * made readable.
 */
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { AttrPair } from '../rows';

/** What opens a socket. */
export const openTips = ['强化+5解锁', '强化+8解锁', '强化+10解锁', '强化+12解锁', '强化+15解锁'];

export const attrNameAndValue = ([id, value]: AttrPair): [name: string, value: string] => [
  sysData.sysEquip.attrName(id),
  revealNum(id, value),
];
