/*
 * Maps the attributes of two text elements to one part, imported as `labelPart` because `label` is
 * exported here.
 */
import { element } from '../element';
import { maybe, number, oneOf, text, textStyle } from '../kinds';
import { label as labelPart } from '../part';

const align = maybe(oneOf('left', 'center', 'right'));

export const label = element({
  about:
    'A text. Too long for its place it gets smaller, unless `fit` says otherwise. `quality` (1 to 10) colours names of items.',
  attributes: { text, style: textStyle, quality: number, align, fit: oneOf('shrink', 'wrap') },
  build: ({ text, style, quality, align, fit }) => labelPart(text, style, { quality, align, overflow: fit }),
});

export const rich = element({
  about: 'A text with tags for colours, bold letters and pictures; it breaks into lines.',
  attributes: { text, style: textStyle, align },
  // Unlike `label`, which passes its `fit` on as `overflow`, this one has no choice: it wraps in
  // any case, and a `RichText` component is handed in for the tags.
  build: ({ text, style, align }) =>
    labelPart(text, style, { name: 'rich', align, overflow: 'wrap', component: { type: 'RichText' } }),
});
