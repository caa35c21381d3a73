import type { GodEquipRow } from '#features/artifacts/rows';
import type { PlacedArtifact } from '#messages/records/guild-war';
import { sysData } from '#state/sys-data';
import { OWN_ARTIFACT } from './war-artifacts';

/** The hero's own artifact is drawn in the form that it has at its level. */
export function artifactRow(artifact: PlacedArtifact | undefined): GodEquipRow | null {
  const { id = 0, lv = 0 } = artifact ?? {};
  const { sysGodEquip } = sysData;
  return sysGodEquip.getGodEquipCfg(id === OWN_ARTIFACT ? sysGodEquip.getNormalIdByLv(lv) : id);
}
