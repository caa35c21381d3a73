/*
 * Builds places to show treasures. A `shelf` lays its niches in a row over one board, a `niche`
 * joins picture, bar, stars and name plate, and a `plaque` is a plate with a title. `niche` calls
 * the `build` of `progress` and `stars` itself and sends each result through `ready` before it
 * gives the pieces marks of its own.
 */
import { element } from '../element';
import { number, picture, text, yesNo } from '../kinds';
import { connectMarks, takeMarks } from '../links';
import {
  box,
  column,
  component,
  everywhere,
  ground,
  image,
  label,
  type Part,
  pin,
  plain,
  row,
  sprite,
} from '../part';
import { progress } from './progress';
import { stars as starRow } from './stars';

/** An element as a piece of another one: its components have what they refer to. */
function ready(part: Part): [Part, ReturnType<typeof takeMarks>] {
  // The marks of the piece are taken out and connected to its own components first. Otherwise a
  // mark such as `bar`, which both `progress` and `niche` use, would be mixed up between the two.
  const marks = takeMarks(part);
  connectMarks(part, marks);
  return [part, marks];
}

/** Of the board below the niches, with their name plates. */
const BOARD = 94;

export const shelf = element({
  about: 'A board with up to three niches on it. It belongs on a screen with `scene="scene/wall"`.',
  attributes: {},
  holds: true,
  // Three niches fill the width exactly: 3 * 220, two gaps of 10 and 15 at both sides make 710.
  build: (_, content) =>
    row({ name: 'shelf', width: 710, gap: 10, align: 'left', padding: [15, 0], valign: 'bottom' }, [
      plain('board', { pin: pin('bottom', 'center'), fillWidth: true, height: BOARD }, [
        sprite('scene/plank', { mode: 'sliced' }),
      ]),
      ...content,
    ]),
});

export const niche = element({
  about:
    'A lit place for a treasure of a quality, with a `note` such as its level, and its name and `stars` on a plate. While it ' +
    'is `missing` it is grey, and `value` (0 to 1) and `count` tell how much is there. `Niche` changes all that.',
  attributes: {
    icon: picture,
    quality: number,
    text,
    note: text,
    stars: number,
    missing: yesNo,
    value: number,
    count: text,
  },
  holds: true,
  build({ icon, quality = 0, text, note, stars, missing, value, count }, content, around) {
    // An empty `count` becomes a space, because `progress` makes no label for an empty text and
    // the mark `num` read below would be missing.
    const [bar, inBar] = ready(progress.build({ style: 'gold', value, text: count || ' ' }, [], around));
    // Without `stars` the default of `lit` applies, so five stars are built with none lit.
    const [lit] = ready(starRow.build({ of: 5, lit: stars }, [], around));
    // `ready` has taken this mark for the bar; it is set again so that the niche can refer to the
    // same label.
    inBar.get('num')![0]!.mark = 'num';
    // Below the curve of the vault.
    const corner = box({ name: 'front', width: 168, height: 146, pin: pin('bottom', 'center') }, content);
    const alcove = box({ name: 'alcove', width: 220, height: 181, tone: 'dark' }, [
      image('scene/niche_edge', undefined, { pin: pin('middle', 'center') }),
      image('scene/niche', undefined, { mark: 'wall', pin: pin('middle', 'center') }),
      image('scene/niche_light', undefined, { mark: 'light', pin: pin('middle', 'center') }),
      image(icon, 126, {
        name: 'icon',
        mark: 'icon',
        width: 126,
        height: 126,
        pin: pin('bottom', 'center', 0, 14),
      }),
      label(note, 'name', {
        name: 'note',
        mark: 'note',
        width: 190,
        align: 'right',
        pin: pin('bottom', 'right', 12, 2),
      }),
      { ...bar, mark: 'bar', width: 156, pin: pin('bottom', 'center', 0, 12) },
      corner,
    ]);
    // A missing treasure, or one of quality 0, passes no quality to its name.
    const plate = column({ name: 'plate', width: 206, height: 66, gap: 0, align: 'center', tone: 'panel' }, [
      ground('scene/nameplate'),
      label(text, 'value', {
        mark: 'label',
        align: 'center',
        quality: missing ? undefined : quality || undefined,
      }),
      { ...lit, mark: 'stars', comesAndGoes: true },
    ]);
    // Without a gap the alcove of 181 stands right on the board of 94, which makes 275 in height.
    const whole = column({ name: 'niche', width: 220, gap: 0, stretches: false }, [
      component('Niche', { quality, owned: !missing }),
      alcove,
      box({ name: 'board', width: 220, height: BOARD }, [plate]),
    ]);
    // `corner` is the same object that stands in the alcove, not a copy: what is added to its
    // children shows up in the niche.
    return { ...whole, corner };
  },
});

export const plaque = element({
  about: 'A round plate with a title, in the colour of a quality or dark; what stands inside follows.',
  attributes: { text, quality: number },
  holds: true,
  // The quality goes to the `Plaque` component alone; the pictures are the same for each quality,
  // and the mark `fill` names the part between ground and title.
  build: ({ text, quality = 0 }, content) =>
    row(
      {
        name: 'plaque',
        height: 62,
        minWidth: 320,
        padding: [36, 0],
        gap: 8,
        align: 'center',
        stretches: false,
        tone: 'dark',
      },
      [
        component('Plaque', { quality }),
        ground('scene/plaque'),
        plain('fill', { ...everywhere, pin: pin('middle', 'center', 4, 4), mark: 'fill' }, [
          sprite('scene/plaque_fill', { mode: 'sliced' }),
        ]),
        label(text, 'name', { mark: 'label', align: 'center', stretches: false }),
        ...content,
      ],
    ),
});
