/*
 * Offers pictures in two ways: `icon` takes one of four fixed sizes, `image` passes a free height
 * on.
 */
import { element } from '../element';
import { needed, number, oneOf, picture } from '../kinds';
import { image as imagePart } from '../part';

const sizes = { small: 28, medium: 44, large: 72, huge: 110 };

export const icon = element({
  about: 'A picture in one of the usual sizes.',
  attributes: { src: picture, size: oneOf('medium', 'small', 'large', 'huge') },
  // The size is both height and width, so `large` takes a square of 72 by 72.
  build: ({ src, size }) => imagePart(src, sizes[size], { name: 'icon', width: sizes[size] }),
});

export const image = element({
  about: 'A picture in its own size, or as high as `high` with the same proportions.',
  attributes: { src: needed(picture), high: number },
  build: ({ src, high }) => imagePart(src, high),
});
