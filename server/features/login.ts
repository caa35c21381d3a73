import { ErrorCodes } from '#startup/error-utils';
import { type Feature, serve } from '../feature';
import { greeting } from '../townsfolk';

declare module '#server/players' {
  interface Player {
    /** Guide type to the step reached. */
    guides: Record<number, number>;
    /** What others may do with him, by `PlayerDetailExtendKey`. */
    options: Record<number, number>;
  }
}

/** Who the player is. */
export default {
  begin(player, { now }) {
    const { info } = player;
    // Short enough for every place that shows it.
    info.name ??= `旅人${player.id % 10_000}`;
    info.level ??= 1;
    info.sex ??= 1;
    info.roleType ??= 1;
    info.createDt ??= now;
    player.guides ??= {};
    player.options ??= {};
  },
  login(player, { now, totals }) {
    const { attr, fightScore } = totals();
    return {
      // The client reads these texts as JSON without looking.
      playerInfo: { ...player.info, attr: JSON.stringify(attr), fightScore },
      awakeData: '{}',
      talentData: '{}',
      mountData: '{}',
      careerResetData: '{}',
      guideData: JSON.stringify(player.guides),
      curServerTime: now,
      isnew: player.loginTime === 0 ? 1 : 0,
    };
  },
  services: [
    serve('connector.playerHandler.guideSetData', (player, { type, id }) => {
      player.guides[type] = id;
      return {};
    }),
    serve('area.areaHandler.enterArea', (player, { playerId }, { areas, now }) => {
      if (playerId !== player.id) return { errorCode: ErrorCodes.invalid_input };
      const area = areas.find(({ serverId }) => serverId === player.serverId);
      const { name: areaName, openDt: openDtMill } = area ?? {};
      return { areaName, openDtMill, detailExtend: player.options, chatInfo: greeting(now) };
    }),
    serve('area.areaHandler.setOutOption', (player, { type, value }) => {
      player.options[type] = value;
      return {};
    }),
  ],
} satisfies Feature;
