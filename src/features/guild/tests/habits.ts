/*
 * Lets a hero with the guild function open join a guild, donate repeatedly and help the others.
 */
import { Functions } from '#state/public-def/functions';
import { type Habit, repeat } from '#tests/pace/habit';

const belongs: Habit = hero => {
  if (!hero.isOpen(Functions.GUILD)) return;
  // Joining comes first, before he donates and helps.
  if (!hero.player.guildId) hero.ask('area.guildBaseHandler.onNewJoinGuild', {});
  repeat(() => hero.ask('connector.guildHandler.onDonate', {}));
  hero.ask('area.guildBaseHandler.onHelpAll', {});
};

export default [belongs];
