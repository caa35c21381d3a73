import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** Targets and rankings of the guild expedition. */
export const crossGuildTaoFaHandler = handler('cross.crossGuildTaoFaHandler', {
  onTargetList: route(),
  // `type` 2 ranks players, 3 guilds. Places count from 0.
  onRankGet: route({ type: uint32(1), startPos: uint32(2), endPos: uint32(3) }),
});
