import type { GiftRow } from '#features/shop/rows';

/** An animation in place of the hero. */
const ANIMATION = '2';
const LINES = 6;

/** The texts with which a gift presents itself, for a family of careers from 1 to 3. */
export function showRowOf({ show: [texts = []] }: Pick<GiftRow, 'show'>, family: number) {
  const text = (index: number) => texts[index] ?? '';
  return {
    isAnimation: text(0) === ANIMATION,
    /** The name of an animation, of a hero's model or of a weapon. */
    model: text(family),
    /** Of the gift that is a pet. */
    petId: Number(text(1)),
    suffix: text(5),
    name: text(9 + family),
    /** Of attributes; empty ones are hidden. */
    lines: Array.from({ length: LINES }, (_, i) => text(13 + i)),
    second: text(19),
    count: text(20),
    grade: texts.at(-1) ?? '',
  };
}
