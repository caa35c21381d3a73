/*
 * Builds a row of `of` equal pictures and leaves it to the `Stars` component which of them shine:
 * `of` 5 and `lit` 2 give five parts marked `stars` and a component that holds 2.
 */
import { element } from '../element';
import { number } from '../kinds';
import { component, image, row } from '../part';

export const stars = element({
  about: 'A row of `of` stars (usually 5), of which `lit` shine.',
  attributes: { of: number, lit: number },
  build: ({ of = 5, lit = 0 }) =>
    row({ name: 'stars', gap: 0, stretches: false }, [
      component('Stars', { lit }),
      ...Array.from({ length: of }, () => image('kit/star_on', undefined, { name: 'star', mark: 'stars' })),
    ]),
});
