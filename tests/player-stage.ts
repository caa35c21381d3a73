import '../src/plug-features';
import type { LoginReply } from '#startup/game-api';
import { NOON, startStage } from '#state/testing/stage';
import { setServerOpenTime } from '#state/utils/server-time';

const YEAR = 365 * 24 * 3600;

/**
 * For rules of features: a player who is logged in, with the game's tables, a clock by hand and a server that says what
 * the test lets it say. Nothing is on the screen. His server is old: what opens depends on him alone.
 */
export function startPlayer(login: LoginReply = {}) {
  const stage = startStage();
  stage.login({ playerInfo: { playerId: 1, level: 1, roleType: 1 }, ...login });
  setServerOpenTime(NOON - YEAR);
  return stage;
}
