/*
 * Has a simulated player fight the expedition boss, unless the function is closed to him or his
 * visit is already marked. The mark and the time away are written only after the fight got an
 * answer, so a refused fight costs nothing here.
 */
import { mostDamage } from '#server/copies/damage';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const { ExpeditionFightTime } = tables.guildParameterRef;
/** Of what the server takes for possible. */
const USUAL = 0.1;

const fightsForTheGuild: Habit = hero => {
  if (!hero.isOpen(Functions.GUILD_EXPEDITION) || hero.visits.expedition) return;
  hero.ask('area.guildTaoFaHandler.onTaoFaInfo', {});
  // A tenth of mostDamage for the full fight time, rounded down so that a whole number is sent.
  const hurt = Math.floor(USUAL * mostDamage(hero.player, ExpeditionFightTime));
  if (!hero.ask('area.guildTaoFaHandler.onBossFight', { hurt })) return;
  hero.visits.expedition = 1;
  hero.away += ExpeditionFightTime;
};

export default [fightsForTheGuild];
