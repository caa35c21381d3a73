/*
 * Builds a calendar page, the leaves that stand on it, and a banner of scenery. The page puts a
 * sliced paper before its content and a binding or top picture after it, both chosen by `style`. A
 * leaf hands its starting state and the frames for all four states to the `Leaf` component, and
 * marks the pieces that may change later.
 */
import { element } from '../element';
import { needed, number, oneOf, picture, text } from '../kinds';
import { box, column, component, everywhere, ground, image, label, pin, plain, row, sprite } from '../part';

const CLASPS = 7;

const clasps = () =>
  row({ name: 'binding', gap: 68, pin: pin('top', 'center', 0, -30) }, [
    ...Array.from({ length: CLASPS }, () => image('scene/clasp')),
  ]);

export const calendar = element({
  about:
    'A page of rows: a pad of paper that hangs on a binding, for `leaf` after leaf in a `grid`; a notice `board` for ' +
    'tasks, a `stall` for goods, a `stage` for films, a `treasury` for privileges.',
  attributes: { style: oneOf('pad', 'board', 'stall', 'stage', 'treasury') },
  holds: true,
  // Only `pad` has clasps and a deeper paper, 26 below instead of 16. A `stall`, for instance,
  // takes scene/page_stall and the single picture scene/top_stall.
  build: ({ style }, content) =>
    column({ name: 'calendar', padding: [28, 30], gap: 22, tone: 'panel', valign: 'top' }, [
      plain(
        'paper',
        { ...everywhere, pin: pin('middle', 'center', -4, 0), below: style === 'pad' ? 26 : 16 },
        [
          sprite(style === 'pad' ? 'scene/sheaf' : `scene/page_${style}`, { mode: 'sliced' }),
          component('PaperEnd'),
        ],
      ),
      ...content,
      style === 'pad'
        ? clasps()
        : image(`scene/top_${style}`, undefined, { pin: pin('top', 'center', 0, -32) }),
    ]),
});

/**
 * Has the same states in the same order as the `style` options of `leaf`. A new state needs an
 * entry in both lists.
 */
const leaves = ['next', 'done', 'today', 'last'].map(state => ({
  kind: 'frame' as const,
  path: `scene/leaf_${state}`,
}));

export const leaf = element({
  about:
    'A day of a calendar with its title and what it holds. `Leaf.state` changes its `style`: `today` stands out, what is ' +
    '`done` is stamped.',
  attributes: { text, style: oneOf('next', 'done', 'today', 'last') },
  holds: true,
  // The foot is built for every style but starts inactive unless the leaf is `done`, so the piece
  // exists when the state changes. The stamp's node gets an angle and no such switch.
  build: ({ text, style }, content) =>
    column({ name: 'leaf', minWidth: 194, padding: [10, 0], gap: 0, tone: 'panel', valign: 'top' }, [
      { ...component('Leaf', { state: style }), assets: { looks: leaves } },
      plain('paper', { ...everywhere, mark: 'paper', below: 5 }, [sprite('', { mode: 'sliced' })]),
      row({ name: 'head', height: 48, tone: 'dark' }, [
        label(text, 'tab', { mark: 'label', align: 'center', grow: true }),
      ]),
      column({ name: 'body', mark: 'body', padding: [0, 14], gap: 12, align: 'center' }, [
        ...content,
        plain('foot', {
          mark: 'foot',
          height: 24,
          comesAndGoes: true,
          node: style === 'done' ? {} : { active: false },
        }),
      ]),
      box(
        {
          name: 'stamp',
          mark: 'stamp',
          width: 92,
          height: 92,
          pin: pin('bottom', 'center', 0, -10),
          node: { angle: 12 },
        },
        [ground('scene/stamp'), label('已领取', 'loss', { align: 'center' })],
      ),
    ]),
});

export const banner = element({
  about: 'A strip of scenery with a large title; what stands inside lies over it.',
  attributes: { src: needed(picture), text, high: number },
  holds: true,
  // The default of 240 applies when `high` is left out. The mask stands on the box itself, because
  // the picture keeps its own size and may be larger than the strip.
  build: ({ src, text, high = 240 }, content) =>
    box({ name: 'banner', height: high, fillWidth: true, tone: 'dark' }, [
      component('Mask'),
      image(src, undefined, { pin: pin('middle', 'center', 0, 30) }),
      text && label(text, 'banner', { mark: 'label', pin: pin('top', 'left', 26, 24), stretches: false }),
      ...content,
    ]),
});
