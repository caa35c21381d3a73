/*
 * Builds a bar from a track picture, a fill over it and an optional text. `style` picks the two
 * pictures and the height together, and the `ProgressBar` component gets the value.
 */
import { element } from '../element';
import { number, oneOf, text } from '../kinds';
import { box, component, everywhere, ground, label, pin, plain, sprite } from '../part';

const bars = {
  green: { track: 'kit/bar', fill: 'kit/bar_green', height: 18 },
  panel: { track: 'kit/bar_panel', fill: 'kit/bar_panel_green', height: 24 },
  gold: { track: 'kit/bar_panel', fill: 'kit/bar_gold', height: 24 },
  blue: { track: 'kit/bar_panel', fill: 'kit/bar_blue', height: 24 },
  life: { track: 'kit/life', fill: 'kit/life_green', height: 14 },
  enemy: { track: 'kit/life', fill: 'kit/life_red', height: 14 },
  boss: { track: 'kit/boss', fill: 'kit/boss_red', height: 30 },
  sign: { track: 'scene/plate_dark', fill: 'scene/plate_fill', height: 40 },
};

export const progress = element({
  about: 'A bar that shows a part of the whole; `value` goes from 0 to 1. The text lies over it.',
  attributes: {
    style: oneOf('panel', 'green', 'gold', 'blue', 'life', 'enemy', 'boss', 'sign'),
    value: number,
    text,
  },
  build({ style, value = 0, text }) {
    // The names in `oneOf` have to be keys of `bars`; a style added to one needs its entry in the
    // other.
    const { track, fill, height } = bars[style];
    const bar = plain(
      'bar',
      { mark: 'bar', pin: pin('middle', 'left', 2, 2), fillWidth: true, fillHeight: true },
      [sprite(fill, { mode: 'sliced' })],
    );
    // The order matters: the fill follows the track and the text follows both. An empty text gives
    // no label at all, so there is no part marked `num` then; `niche` relies on that mark and
    // passes a space instead.
    return box({ name: 'progress', height, minWidth: 120, tone: 'dark' }, [
      component('ProgressBar', { mode: 'length', progress: value }),
      ground(track),
      bar,
      text && label(text, 'count', { ...everywhere, name: 'num', mark: 'num', align: 'center' }),
    ]);
  },
});
