/*
 * Turns a style, a size, an icon and a text into one row: `size` picks a set of measures, `style`
 * names the ground, and the caller's content goes after icon and text.
 */
import type { TextStyleName } from '#ui/theme';
import { element } from '../element';
import { oneOf, picture, text } from '../kinds';
import { ground, image, label, row, sounding } from '../part';

/**
 * The `satisfies` clause checks each `text` against the theme's names, so a misspelt one does not
 * compile, while `as const` keeps the literal values.
 */
const sizes = {
  small: { height: 72, minWidth: 140, padding: 10, icon: 32, text: 'button' },
  medium: { height: 84, minWidth: 250, padding: 16, icon: 36, text: 'buttonBig' },
  large: { height: 90, minWidth: 300, padding: 20, icon: 40, text: 'plate' },
} as const satisfies Record<string, { text: TextStyleName } & Record<string, unknown>>;

export const button = element({
  about: 'A button with an icon, a text or both; what stands inside follows them.',
  attributes: {
    style: oneOf('gold', 'blue', 'green', 'red', 'grey'),
    size: oneOf('medium', 'small', 'large'),
    icon: picture,
    text,
  },
  holds: true,
  build({ style, size, icon, text }, content) {
    const { height, minWidth, padding, icon: iconSize, text: textStyle } = sizes[size];
    // Alone, the text has the whole breadth and gets smaller where that is not enough.
    const grow = icon || content.length > 0 ? undefined : true;
    // An icon or text that is not given leaves a falsy entry in this list instead of a part.
    return row(
      { name: 'button', height, minWidth, padding: [padding, 0], gap: 6, stretches: false, tone: 'dark' },
      [
        sounding(),
        ground(`kit/button_${style}`),
        icon && image(icon, iconSize, { name: 'icon', mark: 'icon' }),
        text && label(text, textStyle, { mark: 'label', align: 'center', grow }),
        ...content,
      ],
    );
  },
});
