/*
 * Offers the markup its layout containers and a spacer. The containers share one set of
 * attributes: each build takes `open` out, `furnish` merges the rest with what the chosen ground
 * brings, a function from the part module makes the part, and `opened` sets its flag. A style
 * therefore decides padding and tone as well as the picture.
 */
import { element } from '../element';
import { gap, maybe, number, oneOf, padding, yesNo } from '../kinds';
import {
  box as boxPart,
  type Children,
  column as columnPart,
  everywhere,
  type Flow,
  grid as gridPart,
  ground,
  type Part,
  pin,
  plain,
  row as rowPart,
  sprite,
  type Tone,
} from '../part';

/** Grounds by the names that `style` takes, with the room they leave around what stands on them. */
const grounds: Record<string, { picture: string; padding: Flow['padding']; tone: Tone; isSheet?: boolean }> =
  {
    panel: { picture: 'kit/panel', padding: [26, 24], tone: 'panel' },
    row: { picture: 'kit/row', padding: [26, 20], tone: 'panel' },
    own: { picture: 'kit/row_own', padding: [26, 20], tone: 'panel' },
    off: { picture: 'kit/row_off', padding: [26, 20], tone: 'panel' },
    card: { picture: 'kit/card', padding: [22, 14], tone: 'panel' },
    chosen: { picture: 'kit/card_on', padding: [22, 14], tone: 'panel' },
    well: { picture: 'kit/card_well', padding: [22, 14], tone: 'panel' },
    strip: { picture: 'kit/strip', padding: [22, 6], tone: 'panel' },
    pill: { picture: 'kit/pill', padding: [16, 4], tone: 'dark' },
    plate: { picture: 'kit/pill_plain', padding: [24, 4], tone: 'dark' },
    chat: { picture: 'kit/chat', padding: [16, 4], tone: 'dark' },
    speech: { picture: 'kit/speech', padding: [18, 10], tone: 'panel' },
    dark: { picture: 'kit/panel_dark', padding: [20, 16], tone: 'dark' },
    sign: { picture: 'scene/sign', padding: [20, 10], tone: 'panel' },
    sheet: { picture: 'scene/sheet', padding: [10, 24], tone: 'panel', isSheet: true },
  };

/**
 * The style names are read from `grounds`, so a new ground there becomes a valid `style` by
 * itself. The cast promises at least one key, which the type of `Object.keys` cannot express.
 */
const attributes = {
  style: maybe(oneOf(...(Object.keys(grounds) as [string]))),
  gap,
  padding,
  align: maybe(oneOf('left', 'center', 'right')),
  valign: maybe(oneOf('top', 'middle', 'bottom')),
  open: yesNo,
};

/**
 * Follows `attributes` through the type of each one's `usual`. `open` is left out because the
 * builds remove it before they call `furnish`.
 */
type Values = Omit<{ [K in keyof typeof attributes]: (typeof attributes)[K]['usual'] }, 'open'>;

/** An open container makes room for what the game puts into it. */
function opened(part: Part, open: boolean): Part {
  // Changes the part in place, and relies on it having a flow; one without would throw here.
  part.flow!.isOpen = open;
  return part;
}

/** What a container's attributes come to, with its ground as the first of the children. */
function furnish({ style, ...flow }: Values, content: Children): [Partial<Flow> & { tone?: Tone }, Children] {
  const look = style ? grounds[style] : undefined;
  // Undefined values have to go, since spreading them over the ground's defaults would wipe those
  // out. With style `panel` and only a gap of 8 given, the result is padding [26, 24], tone
  // `panel` and gap 8.
  const given = Object.fromEntries(Object.entries(flow).filter(([, value]) => value !== undefined));
  if (!look) return [given, content];
  // `sheet` is a constant declared further down. That works because this runs when an element is
  // built, after the module has loaded.
  const under = look.isSheet ? sheet(look.picture) : ground(look.picture);
  // What the markup gives is spread last and so wins over the ground's padding.
  return [{ padding: look.padding, tone: look.tone, ...given }, [under, ...content]];
}

/** Paper that reaches beyond the margins of a screen, to its sides and its lower edge. */
const sheet = (picture: string): Part =>
  plain('ground', { ...everywhere, pin: pin('middle', 'center', -20, 0), below: 24 }, [
    sprite(picture, { mode: 'sliced' }),
  ]);

/** What is to stand at the top or at the bottom cannot be as high as the row. */
function keepHeights(content: Children): void {
  // Falsy children and parts without a `stretches` key are passed over. The others are changed in
  // place.
  for (const child of content) if (child && 'stretches' in child) child.stretches = false;
}

export const row = element({
  about:
    'Its content side by side, all equally high unless `valign` is given. An `open` container is filled by the game.',
  attributes,
  holds: true,
  build({ open, ...values }, content) {
    // Has to happen before `rowPart` receives the children.
    if (values.valign) keepHeights(content);
    return opened(rowPart(...furnish(values, content)), open);
  },
});

export const column = element({
  about: 'Its content one below the other.',
  attributes,
  holds: true,
  build: ({ open, ...values }, content) => opened(columnPart(...furnish(values, content)), open),
});

export const grid = element({
  about: 'Its content in rows of `columns` equal cells.',
  attributes: { columns: number, ...attributes },
  holds: true,
  build({ columns = 4, open, ...values }, content) {
    const [flow, children] = furnish(values, content);
    // `align` stands before the spread and is a mere default, while `columns` stands after it.
    return opened(gridPart({ align: 'left', ...flow, columns }, children), open);
  },
});

export const box = element({
  about: 'Its content on top of each other, in the middle or where `pin` says.',
  attributes,
  holds: true,
  build: ({ open, ...values }, content) => opened(boxPart(...furnish(values, content)), open),
});

export const spacer = element({
  about: 'Takes the room that is left, so that what follows stands at the end.',
  attributes: {},
  build: () => plain('spacer', { grow: true }),
});
