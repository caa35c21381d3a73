import { type Feature, serve } from '#server/feature';
import { lastSaid } from '#server/people/chatter';
import { waitingMails } from '#server/people/mail';
import { ErrorCodes } from '#startup/error-utils';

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
    // Longer than players can choose: whoever still has it may change it for a reward.
    info.name ??= `旅人${player.id}`;
    info.level ??= 1;
    info.roleType ??= 1;
    info.createDt ??= now;
    player.guides ??= {};
    player.options ??= {};
  },
  login(player, context) {
    const { now, totals, features } = context;
    const { attr, fightScore } = totals();
    const parts = features.map(({ playerInfo }) => playerInfo?.(player, context));
    return {
      // The client reads these texts as JSON without looking.
      playerInfo: { ...player.info, ...Object.assign({}, ...parts), attr: JSON.stringify(attr), fightScore },
      guideData: JSON.stringify(player.guides),
      curServerTime: now,
    };
  },
  services: [
    serve('connector.playerHandler.guideSetData', (player, { type, id }) => {
      player.guides[type] = id;
      return {};
    }),
    serve('area.areaHandler.enterArea', (player, { playerId }, context) => {
      if (playerId !== player.id) return { errorCode: ErrorCodes.invalid_input };
      const area = context.areas.find(({ serverId }) => serverId === player.serverId);
      const { name: areaName, openDt: openDtMill } = area ?? {};
      const [chatInfo, mailTipNum] = [lastSaid(context, player), waitingMails(player)];
      const parts = context.features.map(feature => feature.area?.(player, context));
      const reply = { areaName, openDtMill, detailExtend: player.options, chatInfo, mailTipNum };
      return Object.assign(reply, ...parts);
    }),
    serve('area.areaHandler.setOutOption', (player, { type, value }) => {
      player.options[type] = value;
      return {};
    }),
    // Hosts send reminders, and none stands behind this server.
    serve('area.areaHandler.subscribe', () => ({})),
  ],
} satisfies Feature;
