/*
 * Builds two small parts: a dark bubble whose text and extra content stand above a picture of a
 * tip, and a placeholder with a picture above its text. Both leave the label out when `text` is
 * empty, because `text && label(...)` then puts nothing buildable in the list.
 */
import { element } from '../element';
import { text } from '../kinds';
import { column, ground, image, label } from '../part';

export const tooltip = element({
  about: 'Explains what the player touches, on a dark ground with a tip that points down.',
  attributes: { text },
  holds: true,
  build: ({ text }, content) =>
    column({ name: 'tooltip', gap: 0, stretches: false, tone: 'dark' }, [
      column({ name: 'text', padding: [20, 14], stretches: false }, [
        ground('kit/tooltip'),
        text && label(text, 'hint', { mark: 'label', stretches: false }),
        ...content,
      ]),
      image('kit/tooltip_tip'),
    ]),
});

export const empty = element({
  about: 'Stands where a list has nothing to show.',
  attributes: { text },
  build: ({ text }) =>
    column({ name: 'empty', stretches: false }, [
      image('kit/empty'),
      text && label(text, undefined, { mark: 'label', align: 'center', stretches: false }),
    ]),
});
