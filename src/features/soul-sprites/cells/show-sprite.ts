import type { SpineView } from '#engine/motion/spine';
import type { Node } from '#engine/node';
import { beginLoad } from '#state/latest-load';
import { loadSoulSprite } from '#state/utils';
import type { SoulSpriteRow } from '../rows';

/** Shows a sprite that breathes in place of what the holder has. Null when something else has been wanted meanwhile. */
export async function showSprite(
  holder: Node,
  { modle, skin }: Pick<SoulSpriteRow, 'modle' | 'skin'>,
): Promise<SpineView | null> {
  const spine = await loadSoulSprite(holder, modle);
  if (!spine) return null;
  spine.skin = skin;
  spine.setAnimation(0, 'idle', true);
  return spine;
}

export function hideSprite(holder: Node): void {
  // Whoever is still on his way comes too late.
  beginLoad(holder);
  holder.destroyAllChildren();
}

/** Shows an effect for as long as its animation takes. */
export function playOnce(effect: SpineView): void {
  effect.node.active = true;
  effect.setCompleteListener(() => {
    effect.clearTracks();
    effect.node.active = false;
  });
  effect.setAnimation(0, 'animation');
}
