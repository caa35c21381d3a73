import type { CopyHelper } from './copy-fight';

/** All others of his wave fall with a boss, the last to come first. */
export function rout({ ff }: CopyHelper): void {
  for (const enemy of [...ff.B].reverse()) {
    if (!enemy.isAlive) continue;
    enemy.hp = 0;
    enemy.flushHp();
    enemy.die(0);
  }
}
