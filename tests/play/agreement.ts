import { expect } from 'vitest';
import { playerData } from '#state/player-data';
import type { Play } from './bench';

/** What the client believes of the player's things is what the server has. Each feature adds its own. */
export function expectAgreement({ player }: Play): void {
  const { bag, equip, role, skill, pet } = playerData;
  expect(bag.bagdata).toEqual(player.items);
  const places = (equips: readonly { id?: number; slot?: number }[]) =>
    equips.map(({ id, slot }) => `${id}: ${slot}`).sort();
  expect(places([...equip.getEquipSlot0(), ...equip.getEquipSlot1()])).toEqual(places(player.equips));
  const { boxLevel, boxUpStage, level, titleLevel, taskStatus, stageId, stageBoss } = player.info;
  const growth = { boxLevel, boxUpStage, level, titleLevel, taskStatus };
  expect(role._roleData).toMatchObject({ ...growth, stageId, stageBoss });
  const { levels, stars, groups, group } = player.skills;
  expect(skill.skilldata).toMatchObject({ skillIdLvs: levels, skillIdStar: stars, skillGroupId: group });
  expect(JSON.parse(skill.skilldata.allGroup)).toEqual(groups);
  const { scheme, schemes } = player.pets;
  expect([pet.petdata.iCurScheme, pet.getIScheme().map(({ id }) => id)]).toEqual([scheme, schemes[scheme]]);
}
