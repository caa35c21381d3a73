import { element } from '../element';
import { oneOf, picture, text } from '../kinds';
import { box, column, ground, image, label, pin, plain } from '../part';

const looks = {
  plain: { side: 58, icon: 56, gap: 2, text: 'label', plate: '' },
  nav: { side: 84, icon: 56, gap: 4, text: 'caption', plate: 'kit/nav' },
  chosen: { side: 84, icon: 56, gap: 4, text: 'caption', plate: 'kit/nav_on' },
} as const;

export const entry = element({
  about: 'A way into a feature: its picture over its name. What stands inside lies over the picture.',
  attributes: { icon: picture, text, style: oneOf('plain', 'nav', 'chosen') },
  holds: true,
  build({ icon, text, style }, content) {
    const { side, icon: size, gap, text: textStyle, plate } = looks[style];
    const corner = box({ name: 'picture', width: side, height: side }, [
      plate && ground(plate),
      image(icon, size, { name: 'icon', mark: 'icon', pin: pin('middle', 'center') }),
      ...content,
    ]);
    const caption = label(text, textStyle, { mark: 'label', align: 'center', stretches: false });
    // The chosen one stands out above its neighbours.
    const foot = style === 'chosen' && plain('foot', { height: 10 });
    const pieces = [corner, caption, foot];
    return {
      ...column({ name: 'entry', gap, align: 'center', stretches: false, tone: 'dark' }, pieces),
      corner,
    };
  },
});
