/*
 * Serves the daily donation to a guild. The day's counter picks the row for cost, experience and
 * reward alike, so the three tables must run in step. Payment comes first, then the counter, the
 * guild's experience and the news to its members.
 */
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll, pay } from '#server/items';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { asMember, earn, tellAll } from './guilds';

const { DonationConsumption, DonationExperience, DonationRewards } = tables.guildParameterRef;
const { Day0_guild_donate: GIVEN_TODAY } = CycleOperType;

/** Each donation of a day costs more and brings more. */
export default {
  needs: Functions.GUILD,
  services: [
    serve('connector.guildHandler.onDonate', (player, _, context) => {
      const { guild, member } = asMember(context, player);
      const count = player.cycles[GIVEN_TODAY] ?? 0;
      // The count starts at 0, so it is the index of the next donation; past the last row there is
      // no cost, and nothing has changed yet.
      const cost = DonationConsumption[count] ?? refuse('enough for today');
      const consumeItems = pay(player, cost);
      player.cycles[GIVEN_TODAY] = count + 1;
      earn(context, guild, member, DonationExperience[count]!);
      tellAll(context, guild);
      context.count(TaskConditionType.alone_guildDonate);
      return { consumeItems, reward: giveAll(player, [DonationRewards[count]!]) };
    }),
  ],
} satisfies Feature;
