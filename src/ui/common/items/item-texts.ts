import type { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';
import { getQualityColorHex } from '#state/utils';

/** Of texts for each family of careers, joined by commas, the one for the player's; a single one is for all. */
export function forPlayer(texts: string): string {
  const career = sysData.sysHero?.findByIdList(playerData.getRoleId())?.roleCareerRfid ?? 1;
  return texts.split(',')[career - 1] ?? texts;
}

/** Equipment as an item has a name for each career. */
export const nameForPlayer = ({ name, type }: ItemRow): string =>
  type === ItemType.ItemTypeEquip ? forPlayer(name) : name;

/** In the colour of its quality. */
export function showName(label: Label, { name, quality }: Pick<ItemRow, 'name' | 'quality'>): void {
  label.text = name;
  label.color = `#${getQualityColorHex(quality)}`;
}

/** Skills and their fragments are called by the skill. */
export function nameInChoice({ id, name, type, effect = [] }: ItemRow): string {
  if (type === ItemType.ItemTypeSkill) return skillNameOf(id) ?? name;
  if (type !== ItemType.ItemTypeSkillPiece) return name;
  const skill = skillNameOf(effect[0] ?? 0);
  return skill ? `${skill}碎片` : name;
}

function skillNameOf(itemId: number): string | undefined {
  const { sysSkill } = sysData;
  const [skill = 0] = sysSkill?.getSkillItem(itemId) ?? [];
  return sysSkill?.findById(skill)?.name;
}
