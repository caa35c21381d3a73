import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { onRestart } from '#state/restart';
import { sysData } from '#state/sys-data';
import { confirmByTips } from '#ui/widgets/confirm';
import type { PetSchemeEntry } from './pet-data';
import type { PetRow } from './rows';

/** Another pet of the type is deployed already. */
const SAME_TYPE = 100_003;

/** The last of its kind stands in a line-up. */
const LAST_ONE = 501;

/** Positions that the server has yet to give, by pet. */
const awaited = new Map<number, number>();
// What a login leaves without an answer is no longer awaited.
onRestart(() => awaited.clear());

/** Puts a pet into a position of a line-up, usually the one in use. One that stands elsewhere there changes places. */
export async function deployPet(
  id: number,
  iPos: number,
  iSId = playerData.pet.petdata.iCurScheme,
): Promise<boolean> {
  const { pet } = playerData;
  awaited.set(id, iPos);
  const { code, msg } = await gameApi.petApi.setPetId(id, iPos, iSId);
  awaited.delete(id);
  if (code !== MsgCode.OK) {
    CCError('上阵失败', msg);
    return false;
  }
  const before = pet.getSchemeById(iSId).find(entry => entry.id === id)?.iPos ?? 0;
  const displaced = pet.getSchemeInfo(iSId, iPos).id;
  const left = before > 0 && before !== iPos ? [{ iPos: before, id: displaced, iSId }] : [];
  pet.usedPet([{ iPos, id, iSId }, ...left]);
  return true;
}

export async function takePetDown(id: number): Promise<boolean> {
  const { pet } = playerData;
  const iSId = pet.petdata.iCurScheme;
  const iPos = pet.getPetUsedType(id);
  if (iPos === 0) {
    CCError('该宠物未上阵', id);
    return false;
  }
  const { code, msg } = await gameApi.petApi.reducePetId(iPos, iSId);
  if (code === MsgCode.OK) pet.reducePet({ iPos, id, iSId });
  else CCError('下阵失败', msg);
  return code === MsgCode.OK;
}

/** Into the first free position, after a question where the pet would not use its skills. */
export function deployFirst({ id, name }: PetRow, full: () => void, done: () => void = () => {}): void {
  const { pet } = playerData;
  // A quick finger deploys the next pet before the server has answered.
  if (awaited.has(id)) return;
  const taken = [...awaited.values()];
  const iPos = pet.getUpIpos().find(position => !taken.includes(position));
  if (iPos === undefined) {
    full();
    return;
  }
  const deploy = () => void deployPet(id, iPos).then(isDone => isDone && done());
  const same = pet.getUsedTypeById({ iPos, id, iSId: pet.petdata.iCurScheme });
  if (same) confirmByTips(SAME_TYPE, deploy, { values: [name, same] });
  else deploy();
}

/** What has become of a pet stands where that stood. */
export async function takePlaces(id: number, places: readonly PetSchemeEntry[]): Promise<void> {
  const isThere = (lineUp: number) => playerData.pet.getSchemeById(lineUp).some(entry => entry.id === id);
  const free = places.filter(({ iSId }) => !isThere(iSId));
  await Promise.all(free.map(({ iPos, iSId }) => deployPet(id, iPos, iSId)));
}

/** Asks first if that uses up the last one of a pet that stands in a line-up. */
export function usePets(cost: readonly ItemPair[], use: () => Promise<void>): Promise<void> | undefined {
  const { bag, pet } = playerData;
  const lost = cost.filter(([id, amount]) => pet.placesOf(id).length > 0 && bag.getAmount(id) <= amount);
  if (lost.length === 0) return use();
  const names = lost.map(([id]) => sysData.sysPet.findById(id)?.name);
  confirmByTips(LAST_ONE, () => void use(), { values: [names.join('、')] });
  return undefined;
}

/**
 * Pets that have been used up make room for the best that is left of their type. `before` is the line-up in which they
 * stood: the server may have emptied their places by itself.
 */
export async function repairLineUp(before = playerData.pet.getIScheme()): Promise<void> {
  const { bag, pet } = playerData;
  const { sysPet } = sysData;
  pet.clearOtherLineUps();
  for (const entry of before) {
    const { iPos, id, iSId } = entry;
    if (id === 0 || bag.getAmount(id) > 0) continue;
    // Read anew, as the player goes on while the server answers.
    const present = pet.getSchemeInfo(pet.petdata.iCurScheme, iPos);
    if (present.iSId !== iSId || (present.id !== 0 && present.id !== id)) continue;
    const type = sysPet.findById(id)?.type ?? 0;
    const left = sysPet.getPetListByType(type).filter(({ id }) => bag.getAmount(id) > 0);
    const [best] = left.sort((a, b) => b.quality - a.quality || sysPet.starOf(b.id) - sysPet.starOf(a.id));
    pet.reducePet(entry);
    if (best && !pet.getPetUsedType(best.id)) await deployPet(best.id, iPos);
  }
}
