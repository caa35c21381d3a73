/*
 * Joins the test player's pets, puts the best five kinds held into the current scheme and asks to
 * raise each that has a next level.
 */
import { tables } from '#server/tables';
import { best, type Habit } from '#tests/pace/habit';

const pets = tables.companionStarRef;
const PETS = 5;

const keepsPets: Habit = hero => {
  hero.ask('connector.companionNewHandler.onCompanionCompoundAll', {});
  const { scheme: iScheme } = hero.player.pets;
  const held = pets.filter(({ id }) => hero.held(id) > 0);
  // Quality outweighs the last two digits of the id: 11_107 adds only 7 to its quality times 100.
  const infos = best(held, ({ quality, id }) => quality * 100 + (id % 100))
    .slice(0, PETS)
    .map(({ id }) => ({ id }));
  hero.ask('connector.companionNewHandler.onCompanionRulerShangZhen', { iScheme, infos });
  for (const { id } of infos) {
    const next = tables.companionStarLvRef.find(({ companion }) => companion === id)?.upId;
    if (next) hero.ask('connector.companionNewHandler.onCompanionUpgradeOne', { id: next });
  }
};

export default [keepsPets];
