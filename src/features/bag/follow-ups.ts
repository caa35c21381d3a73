/*
 * Four requests that turn items, or what they unlock, into something the player has. Each asks the
 * server first and changes playerData only after a usable answer, so a refusal leaves the local
 * state as it was. Looks and equipment start from one item id; pets and skills are asked for as a
 * whole, because the server decides what is due.
 */
import { GameRoute } from '#messages/game-route';
import type { EquipRecord } from '#messages/records/equipment';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** A piece that came out of an item. */
    ShopEquipLock: [equip: EquipRecord];
  }
}

/** Items that are looks, and become such the moment they come. */
const looks = [
  { from: 100_101, to: 100_199, kind: SkinType.broder },
  { from: 100_201, to: 100_299, kind: SkinType.chat },
  { from: 100_301, to: 100_399, kind: SkinType.head },
];

export async function activateLook(itemId: number): Promise<void> {
  const look = looks.find(({ from, to }) => itemId >= from && itemId <= to);
  // Zero stands for no look, also while the tables are not filled yet. Both ends of a range count:
  // 100_205 is a chat look, while 100_200 lies between two ranges and ends here without a request.
  const skinId = look && sysData.isFilled ? sysData.sysSet.findByItemId(itemId) : 0;
  if (!look || skinId <= 0) return;
  const reply = replyOf(await gameApi.boxApi.skinActive(skinId));
  if (!reply) return;
  void playerData.bag.resultData(reply.consumeItems);
  playerData.role.unlockSkin(look.kind, skinId);
}

/** An item of the bag becomes a piece of equipment. */
export async function turnIntoEquip(itemId: number): Promise<void> {
  const { bag, equip, role } = playerData;
  const result = await gameApi.request(GameRoute.connector_equipHandler_getEquipByItem, { itemId });
  const piece = result.data?.equip;
  // An OK without a piece counts as a failure too, so the item stays in the bag.
  if (result.code !== MsgCode.OK || !piece) {
    CCWarn('equipHandler.getEquipByItem:', result);
    return;
  }
  equip.drawEquip([piece]);
  bag.reducePopNum(itemId, 1);
  role.setSkinTool(itemId);
  // Set before the event goes out, so that a listener who reads the bag finds the piece it was
  // handed.
  bag.equipVo = piece;
  overallEventTarget.emit('ShopEquipLock', piece);
}

/** Asks which pets the player may have now. False when the server did not tell. */
export async function refreshPets(): Promise<boolean> {
  const reply = await gameApi.petApi.onUnlockList();
  if (!reply) return false;
  // An answer without a list unlocks nothing, but still counts as told and returns true.
  playerData.pet.unlock(reply.unlockList ?? []);
  tellRed(RedPointType.codex);
  return true;
}

/** The server knows which skills the new items bring. */
export async function activateSkills(): Promise<void> {
  if (!sysData.sysFuncOpen.IsOpenFunction(Functions.SKILLS)) return;
  const result = await gameApi.request(GameRoute.connector_skillNewHandler_active, {});
  if (result.code !== MsgCode.OK) {
    CCWarn('=====激活技能失败=====', result);
    return;
  }
  const { skillIdStar, skillIdLvs, rewards, consumeItems } = result.data;
  playerData.skill.updateSkillInfo(skillIdStar, skillIdLvs);
  // Gains are booked before costs. Neither call is awaited, so the caller may go on before the bag
  // has finished with them.
  void playerData.bag.resultData(rewards);
  void playerData.bag.resultData(consumeItems);
}
