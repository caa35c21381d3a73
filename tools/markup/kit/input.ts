/*
 * Builds a text field as a box with a ground and a single label that carries the `EditBox`
 * component with hint and limit.
 */
import { colors } from '#ui/theme';
import { element } from '../element';
import { number, text } from '../kinds';
import { box, everywhere, FINGER, ground, label } from '../part';

export const input = element({
  about: 'Takes a text from the player, of `max` characters at most; `hint` shows while it is empty.',
  attributes: { text, hint: text, max: number },
  build({ text, hint, max = 0 }) {
    // The underscore keeps this from hiding the imported `box`, which is called just below.
    const box_ = {
      type: 'EditBox',
      props: { placeholder: hint, placeholderColor: colors.textSecond, maxLength: max },
    };
    return box({ name: 'input', height: FINGER, minWidth: 240, padding: [16, 4], tone: 'panel' }, [
      ground('kit/input'),
      label(text, undefined, {
        ...everywhere,
        mark: 'label',
        align: 'left',
        overflow: 'clip',
        component: box_,
      }),
    ]);
  },
});
