/*
 * Declares two guild boss requests without parameters; only the box events declare reply fields.
 */
import { list } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { BoxEvent } from '#messages/records/guild-boss';

export const guildBossHandler = handler('area.guildBossHandler', {
  onRank: route(),
  onBoxEvent: route({}, { list: list(1, BoxEvent) }),
});
