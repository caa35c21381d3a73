/*
 * Builds a badge as a dark row 34 high, with the ground its style names, such as kit/badge_gold,
 * placed before the marked label.
 */
import { element } from '../element';
import { oneOf, text } from '../kinds';
import { ground, label, row } from '../part';

export const badge = element({
  about: 'A short word on a coloured ground, beside a name or over a corner.',
  attributes: { text, style: oneOf('green', 'blue', 'gold', 'red', 'grey') },
  build: ({ text, style }) =>
    row({ name: 'badge', height: 34, padding: [10, 0], stretches: false, tone: 'dark' }, [
      ground(`kit/badge_${style}`),
      label(text, 'badge', { mark: 'label' }),
    ]),
});
