/*
 * Builds a setting from two pictures, one over the other, beside an optional text. The `Toggle`
 * component and the upper picture both start from `on`, so they agree from the beginning.
 */
import type { TextStyleName } from '#ui/theme';
import { element } from '../element';
import { oneOf, text, textStyle, yesNo } from '../kinds';
import { box, component, FINGER, image, label, row } from '../part';

const looks = { check: 'kit/check', slide: 'kit/switch' };

/**
 * `switch` is a reserved word and cannot name a constant, so the element gets this name only on
 * export.
 */
export { switcher as switch };

const switcher = element({
  about: 'A setting that is on or off, with a text beside it; `click` runs when the player changes it.',
  attributes: { style: oneOf('check', 'slide'), text, textStyle, on: yesNo },
  build({ style, text, textStyle, on }) {
    // Both pictures come from one name: `kit/check` gives `kit/check_off` and `kit/check_on`.
    const look = looks[style];
    // As high as a finger needs.
    return row({ name: 'switch', minWidth: FINGER, height: FINGER, stretches: false }, [
      component('Toggle', { checked: on }),
      box({ name: 'state', stretches: false }, [
        image(`${look}_off`),
        image(`${look}_on`, undefined, { mark: 'checkmark', node: on ? {} : { active: false } }),
      ]),
      text && label(text, textStyle as TextStyleName | undefined, { mark: 'label' }),
    ]);
  },
});
