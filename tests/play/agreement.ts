import type { Player } from '#server/players';
import type { Play } from './bench';

const files = import.meta.glob<(player: Player) => void>('../../src/features/*/tests/*agreement.ts', {
  eager: true,
  import: 'default',
});

/** What the client believes of the player's things is what the server has. Each feature compares its own. */
export function expectAgreement({ player }: Play): void {
  for (const compare of Object.values(files)) compare(player);
}
