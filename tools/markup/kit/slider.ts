/*
 * Builds a track with a handle over it and gives the starting value, 0 if there is none, to the
 * `Slider` component.
 */
import { element } from '../element';
import { number } from '../kinds';
import { box, component, FINGER, image, pin, plain, sprite } from '../part';

const HANDLE = 52;

export const slider = element({
  about: 'A handle that the player moves along a track, from 0 to 1; `click` runs with each movement.',
  attributes: { value: number },
  // The box is `FINGER` high although the track is drawn only 24 high, which leaves room to touch
  // beside it.
  build: ({ value = 0 }) =>
    box({ name: 'slider', height: FINGER, minWidth: 160, tone: 'dark' }, [
      component('Slider', { progress: value }),
      plain('track', { height: 24, fillWidth: true, pin: pin('middle', 'left') }, [
        sprite('kit/bar_panel', { mode: 'sliced' }),
      ]),
      image('kit/slider_knob', HANDLE, {
        name: 'handle',
        mark: 'handle',
        width: HANDLE,
        height: HANDLE,
        pin: pin('middle', 'center'),
        roams: true,
      }),
    ]),
});
