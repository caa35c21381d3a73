/*
 * Builds an entry as a column of a picture box, a caption and sometimes a foot, with measures that
 * `style` picks from `looks`. The caller's content goes into the picture box, not into the column,
 * and the same box is handed back as `corner`.
 */
import { element } from '../element';
import { oneOf, picture, text } from '../kinds';
import { box, column, FINGER, ground, image, label, pin, plain, sounding } from '../part';

/** Entries without a plate stand close together, so that a long name has to be smaller. */
const looks = {
  plain: { side: 58, icon: 56, gap: 2, text: 'label', plate: '', width: 88 },
  nav: { side: 84, icon: 56, gap: 4, text: 'caption', plate: 'kit/nav', width: undefined },
  chosen: { side: 84, icon: 56, gap: 4, text: 'caption', plate: 'kit/nav_on', width: undefined },
} as const;

export const entry = element({
  about: 'A way into a feature: its picture over its name. What stands inside lies over the picture.',
  attributes: { icon: picture, text, style: oneOf('plain', 'nav', 'chosen') },
  holds: true,
  build({ icon, text, style }, content) {
    const { side, icon: size, gap, text: textStyle, plate, width } = looks[style];
    const corner = box({ name: 'picture', width: side, height: side }, [
      plate && ground(plate),
      image(icon, size, { name: 'icon', mark: 'icon', pin: pin('middle', 'center') }),
      ...content,
    ]);
    // Only `plain` limits the caption, to 88; the other styles pass an undefined width.
    const caption = label(text, textStyle, { mark: 'label', align: 'center', stretches: false, width });
    // The chosen one stands out above its neighbours.
    const foot = style === 'chosen' && plain('foot', { height: 10 });
    // For the other styles `foot` is false and takes no room.
    const pieces = [sounding(), corner, caption, foot];
    // The column is spread into a new object so that `corner` can be added to it.
    return {
      ...column(
        { name: 'entry', minWidth: FINGER, gap, align: 'center', stretches: false, tone: 'dark' },
        pieces,
      ),
      corner,
    };
  },
});
