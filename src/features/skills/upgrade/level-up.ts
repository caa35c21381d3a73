/*
 * Asks the server for the next level, hands the items spent and the new levels to the player's
 * data, and only then emits 'SkillUp', so that listeners already find the new level.
 */
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

/** By one level. False when the server refuses. */
export async function levelUp(id: number, entry: readonly number[] = [id]): Promise<boolean> {
  const reply = await gameApi.askOnce(GameRoute.connector_skillNewHandler_levelUp, { id });
  if (!reply) return false;
  void playerData.bag.resultData(reply.consumeItems);
  playerData.skill.updateSkillLv(reply.skillIdLvs);
  overallEventTarget.emit('SkillUp', [...entry]);
  return true;
}
