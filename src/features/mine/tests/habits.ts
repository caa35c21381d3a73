/*
 * Digs for a player in a test: the mine is asked for first, then come blows one by one, and drills
 * down the third column last.
 */
import { canClickMine, isTreasure, lightFromAbove, Tool } from '#features/mine/rules';
import { Functions } from '#state/public-def/functions';
import { type Habit, repeat } from '#tests/pace/habit';

const digs: Habit = hero => {
  if (!hero.isOpen(Functions.MINE)) return;
  hero.ask('connector.homeResHandler.onResInfo', {});
  const dig = () => {
    const { cells, depth } = hero.player.mine;
    const lit = lightFromAbove(cells, depth);
    const open = cells.filter((cell, i) => lit[i] && canClickMine(cell));
    // Treasures cost no pickaxe and go first; otherwise the last open cell, and so the deepest, is
    // struck.
    const next = open.find(({ type }) => isTreasure(type)) ?? open.at(-1);
    return next && hero.ask('connector.homeResHandler.onClick', { x: next.x!, y: next.y! });
  };
  repeat(dig);
  repeat(() => hero.ask('connector.homeResHandler.onUseTool', { x: 3, y: 5, item: Tool.drill }));
};

export default [digs];
