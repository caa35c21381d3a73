/*
 * A habit for simulated players that tries every career of the family, every talent and the
 * stamps, and leaves it to the server to refuse what isn't due yet.
 */
import { tables } from '#server/tables';
import { family, type Habit } from '#tests/pace/habit';
import { AWAKENING_STONE } from '../items';

/** More of them than a stamp takes. */
const KEPT_STONES = 10;

const changesCareer: Habit = hero => {
  for (const { id, roleCareerRfid } of tables.roleRef)
    if (roleCareerRfid === family) hero.ask('connector.roleHandler.onCareerAdvance', { iCareer: id });
  for (const { type: iTalentType, seat: iTalentPos } of tables.roleTalentRef ?? [])
    hero.ask('connector.roleHandler.onTalantAllot', { iTalentType, iTalentPos });
  hero.ask('connector.roleHandler.onUnlockStamp', {});
  // Once all stamps are active, the stones become what raises them.
  const allActive =
    !hero.ask('connector.roleHandler.onUnlockStamp', {}) && hero.held(AWAKENING_STONE) > KEPT_STONES;
  // Having more than 10 stones rules out that the unlock failed for want of them. With 11 all 11
  // are exchanged, with 10 none.
  if (allActive)
    hero.ask('connector.playerHandler.tranferItem', {
      itemId: AWAKENING_STONE,
      amount: hero.held(AWAKENING_STONE),
    });
  for (const id of Object.keys(hero.player.career.stamps))
    hero.ask('connector.roleHandler.onAwakenUpgrade', { iStampId: Number(id), iLv: 1 });
};

export default [changesCareer];
