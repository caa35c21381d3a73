import { playerData } from '#state/player-data';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';

/** Pieces that the player gives for a star, and how many of each. */
export type PieceChoice = readonly ItemPair[];

/** How many pieces of one quality a star costs. */
export type PieceCost = readonly [quality: number, count: number];

const { ItemIdSkillPiece_4, ItemIdSkillPiece_6, ItemIdSkillPiece_7 } = ItemIdStatic;
const universal: readonly number[] = [ItemIdSkillPiece_4, ItemIdSkillPiece_6, ItemIdSkillPiece_7];

export const totalOf = (choice: PieceChoice): number => choice.reduce((sum, [, count]) => sum + count, 0);

/** All of them, each item once. */
export function addUp(choices: readonly PieceChoice[]): Record<number, number> {
  const sums: Record<number, number> = {};
  for (const [itemId, count] of choices.flat()) sums[itemId] = (sums[itemId] ?? 0) + count;
  return sums;
}

/** Skills of one place share their pieces, which bear the name of the first. */
export function pieceName(piece: number): string {
  const { sysItem, sysSkill } = sysData;
  if (universal.includes(piece)) return sysItem.getItemCfg(piece)?.name ?? '';
  const item = sysSkill.getSkillIconByPieces(piece) ?? 0;
  const [id = 0] = sysSkill.getSkillItem(item, playerData.getRoleId()) ?? [];
  const name = sysSkill.findById(id)?.name;
  return name ? `${name}碎片` : '';
}
