/*
 * Builds a button with its text above a small dark row of icon and cost. The `Price` component
 * sits on the outer column, while the marks `label`, `icon` and `num` name the parts inside it.
 */
import { element } from '../element';
import { oneOf, picture, text } from '../kinds';
import { column, component, ground, image, label, row, sounding, standing } from '../part';

export const buy = element({
  about:
    'A large button with what it costs below its text; it shares the breadth of its row. `Price.show` fills in item and ' +
    'amount, red while the player has too little.',
  attributes: { style: oneOf('gold', 'blue', 'green', 'red', 'grey'), text, icon: picture, cost: text },
  holds: true,
  // The style picks nothing but the ground: `gold` gives `kit/button_gold`, so each name in
  // `oneOf` relies on a picture named in this way.
  build: ({ style, text, icon, cost }, content) =>
    column({ name: 'buy', height: 128, minWidth: 250, grow: true, gap: 4, padding: [16, 0], tone: 'dark' }, [
      sounding(),
      component('Price'),
      ground(`kit/button_${style}`),
      label(text, 'plate', { mark: 'label', align: 'center', component: standing() }),
      row({ name: 'cost', height: 42, padding: [14, 0], gap: 6, stretches: false, tone: 'dark' }, [
        ground('kit/chat'),
        image(icon, 32, { name: 'icon', mark: 'icon', width: 32, height: 32 }),
        label(cost, 'number', { name: 'num', mark: 'num' }),
      ]),
      ...content,
    ]),
});
