import { element } from '../element';
import { needed, number, pair, yesNo } from '../kinds';
import { box, component, image, pin, plain } from '../part';

export const tree = element({
  about: 'A tree whose seats and branches stand inside, placed by `at`; 750 units wide and 800 high.',
  attributes: {},
  holds: true,
  build: (_, content) =>
    box({ name: 'tree', width: 750, height: 800, stretches: false, tone: 'dark' }, [
      image('scene/tree', undefined, { pin: pin('middle', 'center') }),
      ...content,
    ]),
});

export const altar = element({
  about:
    'A stage of stone out of which light rises around what stands inside; it belongs before `scene="scene/dusk"`.',
  attributes: {},
  holds: true,
  build: (_, content) =>
    box({ name: 'altar', width: 660, height: 690, stretches: false, tone: 'dark' }, [
      image('scene/altar', undefined, { pin: pin('bottom', 'center') }),
      ...content,
    ]),
});

export const branch = element({
  about:
    'A branch between two places, counted as `at` is, whose middle swings out by `bend`. Light runs along it while ' +
    '`Branch.lit` is set. It lies under what follows it.',
  attributes: { from: needed(pair), to: needed(pair), bend: number, thickness: number, lit: yesNo },
  build: ({ from, to, bend, thickness, lit }) =>
    plain('branch', { width: 0, height: 0, pin: pin('middle', 'center') }, [
      {
        ...component('Branch', {
          from,
          to,
          ...(bend !== undefined && { bend }),
          ...(thickness !== undefined && { thickness }),
          ...(lit && { lit }),
        }),
        assets: {
          piece: { kind: 'frame', path: 'scene/twig' },
          spark: { kind: 'frame', path: 'kit/particle' },
        },
      },
    ]),
});
