/*
 * Builds round seats and sets parts on a circle. A medallion derives its plate, rim and picture
 * from one side length and leaves later changes to the `Medallion` component, which receives the
 * frames. A ring works out an angle for each child without a `pin`, writes the resulting point
 * into that child and then sizes its box to hold them.
 */
import { qualities } from '#ui/theme';
import { element } from '../element';
import { number, oneOf, picture, text, yesNo } from '../kinds';
import { box, component, image, label, type PartComponent, pin, plain, sprite } from '../part';

const sizes = { medium: 124, small: 96, large: 148, huge: 164 };

const frames = (...paths: string[]) => paths.map(path => ({ kind: 'frame' as const, path }));
/**
 * Disc 0 comes first and the rest are counted from 1, so that a quality is also the index of its
 * plate.
 */
const plates = frames('kit/disc_0', ...qualities.map((_, i) => `kit/disc_${i + 1}`));
const rims = frames('scene/rim', 'scene/rim_on');

export const medallion = element({
  about:
    'A round seat for something worn, learnt or to be won, on the plate of its quality (1 to 10, 0 while it is empty), ' +
    'with a level or a count below. `Medallion` changes it; a `planet` has no rim.',
  attributes: {
    icon: picture,
    quality: number,
    text,
    style: oneOf('seat', 'planet'),
    size: oneOf('medium', 'small', 'large', 'huge'),
    chosen: yesNo,
    locked: yesNo,
  },
  holds: true,
  build({ icon, quality = 0, text, style, size, chosen, locked }, content) {
    const side = sizes[size];
    const hasRim = style === 'seat';
    // Of a medium seat of 124 the plate takes 107.88, inside a rim 127.72 wide. A planet has no
    // rim, so its plate fills the whole side.
    const plate = hasRim ? side * 0.87 : side;
    const rimWidth = side * 1.03;
    const centre = pin('middle', 'center');
    // `chosen` and `locked` are passed on only when they are set.
    const state: PartComponent = {
      ...component('Medallion', { quality, ...(chosen && { chosen }), ...(locked && { locked }) }),
      assets: { plates, rims },
    };
    // Inside the circle, so that dots and signs in its corners lie on the rim.
    const corner = box({ name: 'front', width: side * 0.8, height: side * 0.8, pin: centre }, content);
    // The lock is built in any case and starts inactive unless `locked`, so that it can be shown
    // later.
    const whole = box({ name: 'medallion', width: side, height: side, stretches: false, tone: 'dark' }, [
      state,
      // The shadow below does not count.
      hasRim &&
        plain(
          'rim',
          {
            mark: 'rim',
            width: rimWidth,
            height: (rimWidth * 142) / 136,
            pin: pin('middle', 'center', 0, 3),
          },
          [sprite('')],
        ),
      plain('plate', { mark: 'plate', width: plate, height: plate, pin: centre }, [sprite('')]),
      !hasRim && image('scene/gloss', plate, { pin: centre }),
      image(icon, side * 0.56, {
        name: 'icon',
        mark: 'icon',
        width: side * 0.56,
        height: side * 0.56,
        pin: centre,
      }),
      label(text, 'name', {
        mark: 'label',
        pin: pin('bottom', 'center', 0, -10),
        width: side,
        align: 'center',
      }),
      image('kit/lock', 38, {
        name: 'lock',
        mark: 'lock',
        pin: pin('top', 'right', 2, 2),
        node: locked ? {} : { active: false },
      }),
      corner,
    ]);
    // Content already lies in this inner box; naming it as `corner` makes it known on the finished
    // part too.
    return { ...whole, corner };
  },
});

/** The arch and the chart are drawn for these. */
const ARCH = 268;
const CHART = 178;

export const ring = element({
  about:
    'Its content on a circle around the middle, clockwise from the top, or from one angle to another. An `arch` leaves ' +
    'room for a figure, a `chart` shows the stars. What has a `pin` stands apart from the circle.',
  attributes: { style: oneOf('plain', 'arch', 'chart'), radius: number, from: number, to: number },
  holds: true,
  build({ style, ...given }, content) {
    const isArch = style === 'arch';
    // An undefined `to` means the full circle, which is what `plain` and `chart` get unless an end
    // is given. An arch runs from -99 to 99 degrees.
    const { radius = isArch ? ARCH : CHART, from = isArch ? -99 : 0, to = isArch ? 99 : undefined } = given;
    // Must be chosen before the loop below, which gives a pin to every seat.
    const seats = content.filter(({ pin }) => !pin);
    // On a full circle the last seat must not meet the first, so six seats stand 60 degrees apart.
    // Between two angles both ends are taken: four seats on an arch are 198 / 3 = 66 apart, at
    // -99, -33, 33 and 99. A single seat stands at `from`, and `Math.max` keeps its divisor from
    // being 0.
    const step = to === undefined ? 360 / seats.length : (to - from) / Math.max(1, seats.length - 1);
    // Half of the highest seat, since seats reach that far beyond the circle. The leading 0 keeps
    // an empty ring from ending up with minus infinity.
    const margin = Math.max(0, ...seats.map(({ height = 0 }) => height)) / 2;
    const below = isArch ? 180 : radius + margin;
    // With a radius of 268 and seats 124 high, an arch is 268 + 62 + 180 = 510 high. Its circle
    // then has its middle 75 below that of the part, so `rise` is -75, and a seat at the top just
    // touches the upper edge.
    const height = style === 'chart' ? 664 : radius + margin + below;
    // Points are counted from the middle of the part, which is not that of an arch.
    const rise = isArch ? height / 2 - radius - margin : 0;
    for (const [i, seat] of seats.entries()) {
      // Sine gives the way across and cosine the way up, so that 0 degrees is the top and 90 the
      // right.
      const angle = ((from + i * step) * Math.PI) / 180;
      seat.point = [Math.round(radius * Math.sin(angle)), Math.round(radius * Math.cos(angle) + rise)];
      seat.pin = pin('middle', 'center');
      seat.roams = true;
    }
    const scale = radius / ARCH;
    // The seats were changed in place, so spreading `content` brings them in with their new
    // points, beside the pinned parts and in the order of the markup.
    return box(
      {
        name: 'ring',
        width: style === 'chart' ? 660 : 2 * (radius + margin),
        height,
        stretches: false,
        tone: 'dark',
      },
      [
        style === 'chart' && image('scene/chart', undefined, { pin: pin('middle', 'center') }),
        isArch && image('scene/arch', 332 * scale, { pin: pin('top', 'center', 0, margin - 9 * scale) }),
        ...content,
      ],
    );
  },
});
