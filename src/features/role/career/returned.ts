import type { LoginReply } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { decoded } from '#state/utils';
import { forgetTalents, tellCareer } from './become-career';

/** Career, stamps and talents as the server has them, after answers may have been lost. */
export function takeHero({ playerInfo = {}, awakeData, talentData, careerResetData }: LoginReply): void {
  const before = playerData.getRoleId();
  playerData.role.replaceAll(playerInfo);
  const { infos = [], iResetStauts = 0 } = decoded<{
    infos?: { iCareer: number; iTime: number }[];
    iResetStauts?: number;
  }>(careerResetData, {});
  playerData.initCareerZhuanZhi(infos);
  playerData.initCareerResetStatus(iResetStauts);
  playerData.initAwakenData(decoded(awakeData, {}));
  playerData.talant.resetCareer(decoded(talentData, {}));
  if (playerData.getRoleId() === before) return;
  playerData.role.updateAspectSeries();
  // Nobody has dressed him for it yet.
  playerData.role.requestEvolve(playerData.getRoleId(), true);
  tellCareer();
  // He has begun anew, and the answer that would have told so is lost.
  if (infos.length === 0) void forgetTalents();
}
