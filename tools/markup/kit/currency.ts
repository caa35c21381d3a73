import { element } from '../element';
import { picture, text, usually } from '../kinds';
import { ground, image, label, row } from '../part';

export const currency = element({
  about: 'How much the player has of one thing.',
  attributes: { icon: picture, text: usually(text, '0') },
  build: ({ icon, text }) =>
    row({ name: 'currency', height: 44, padding: [8, 0], gap: 8, stretches: false, tone: 'dark' }, [
      ground('kit/pill'),
      image(icon, 32, { name: 'icon', mark: 'icon', width: 32 }),
      label(text, 'number', { name: 'num', mark: 'num' }),
      // The round end needs more room beside a text than beside a picture.
      { name: 'end', width: 2, components: [], children: [] },
    ]),
});
