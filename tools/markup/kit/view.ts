/*
 * Builds the frame around what opens over the game. `view` chooses by `style`: a plain view is a
 * mere column, `dialog` lays a window over a shade, and `screen` sets a title bar above the
 * content. The last two get `closing`, the component that calls the close method. `scenery` serves
 * plain views and screens, and `top` marks a row that `screen` then moves into its bar.
 */
import { DESIGN_HEIGHT, DESIGN_WIDTH } from '#engine/screen';
import { resolveIcon } from '../../art/icons';
import { element } from '../element';
import { method, oneOf, picture, text, usually, yesNo } from '../kinds';
import {
  box,
  type Children,
  column,
  component,
  everywhere,
  ground,
  image,
  label,
  type Part,
  type PartComponent,
  pin,
  plain,
  row,
  sounding,
  sprite,
} from '../part';

/** Room for a finger around what is drawn smaller. */
const finger = { width: 76, height: 76 };

export const view = element({
  about:
    'The outermost element of what opens over the game: a `dialog`, a whole `screen` with a title bar, or `plain` ' +
    'without any frame. `close` is the method behind its close button and, unless `outside` is `no`, behind all that ' +
    'lies around a dialog. Behind the content of a screen or a plain view lies the `scene`: ' +
    '`scene/gate`, `dusk`, `heaven`, `hills`, `stars`, `burst`, `wall` or any other. With `ends` it does not go on to ' +
    'the lower edge of the screen, but leaves room for the dark ground where the buttons stand.',
  attributes: {
    style: oneOf('plain', 'dialog', 'screen'),
    title: text,
    close: usually(method, 'close'),
    outside: oneOf('yes', 'no'),
    scene: picture,
    ends: yesNo,
  },
  holds: true,
  build({ style, title, close, outside, scene, ends }, content, around) {
    // Returns before `closing` is made, so `title` and `close` have no effect on a plain view. Its
    // `TouchBlocker` comes only with a scene.
    if (style === 'plain')
      return column({ name: 'view', gap: 0, valign: 'top' }, [
        scene && component('TouchBlocker'),
        scene && scenery(scene, 0, ends),
        ...content,
      ]);
    const closing = sounding({ clicks: around.click(close) });
    // A dialog does not use `scene`. In a screen the scenery begins below the bar, hence `BAR` as
    // its top, where a plain view passes 0.
    return style === 'dialog'
      ? dialog(title, closing, content, outside)
      : screen(title, closing, content, scene && scenery(scene, BAR, ends));
  },
});

const BAR = 96;

const space = (height: number): Part => plain('space', { height });

function dialog(title: string, closing: PartComponent, content: Children, outside: 'yes' | 'no'): Part {
  // Built in any case, but placed only if there is a title. It begins 36 above the window and is
  // 76 high, so it reaches 40 into it; the first space of 70 leaves 30 below the plate, and
  // without a title 40 is enough.
  const plate = row(
    { name: 'title', pin: pin('top', 'center', 0, -36), width: 320, height: 76, padding: [32, 0] },
    [ground('kit/title'), label(title, 'plate', { mark: 'title', align: 'center', grow: true })],
  );
  const window = column({ name: 'dialog', width: 660, padding: [46, 0], gap: 0, tone: 'panel' }, [
    component('TouchBlocker'),
    component('WinPopUp'),
    component('KeepsTop'),
    ground('kit/panel'),
    space(title ? 70 : 40),
    column({ name: 'content', gap: 24 }, content),
    space(32),
    title && plate,
    box({ name: 'close', mark: 'btnClose', ...finger, pin: pin('top', 'right', -23, -28) }, [
      closing,
      image('kit/close'),
    ]),
  ]);
  const shade = plain('shade', { ...everywhere }, [component('TouchBlocker'), sprite('kit/shade')]);
  // The window comes last, so it lies over the area that closes the dialog. With `outside` set to
  // `no` that area is missing and only the button closes.
  return box({ name: 'view' }, [
    shade,
    outside === 'yes' && plain('outside', { ...everywhere }, [component('AroundWindow'), closing]),
    window,
  ]);
}

/**
 * Below the title bar, in the middle. Wide screens see the same scenery mirrored at both sides, so that what stands in
 * front keeps its place. Scenery that can stretch is as high as the screen; where it `ends`, what is left of the lowest
 * screen below it is left of all.
 */
function scenery(name: string, top: number, ends: boolean): Part {
  const found = resolveIcon(name);
  // An icon without a `picture` has no size to read, so the width of the design and a height of 0
  // stand in.
  const { width, height, slice } = 'picture' in found ? found.picture : { width: DESIGN_WIDTH, height: 0 };
  const look = sprite(name, slice && { mode: 'sliced' });
  // What the scenery leaves free below the bar at design height. If that were 1300 and the scenery
  // 1000 high, 1300 - 96 - 1000 = 204 would be left, and `below` would be 96 - 204 = -108 in a
  // screen.
  const foot = ends ? DESIGN_HEIGHT - BAR - height : 0;
  // Pieces beside the middle one are mirrored, so that equal edges meet and no seam shows. With a
  // width of 750 they stand at -750, 0 and 750.
  const piece = (x: number): Part =>
    plain(
      'piece',
      {
        ...(slice ? { fillHeight: true } : { height }),
        width,
        pin: pin('top', 'center', x, 0),
        node: x === 0 ? {} : { scale: [-1, 1] },
      },
      [look],
    );
  const whole = plain('scenery', {
    ...(slice ? { fillHeight: true, below: top - foot } : { height }),
    width,
    pin: pin('top', 'center', 0, top),
  });
  return { ...whole, children: [piece(-width), piece(0), piece(width)] };
}

function screen(title: string, closing: PartComponent, content: Children, scene: Children[number]): Part {
  // Children may be false values or things without a `mark`, so both are ruled out before the
  // comparison. Together the two filters below place each child once, in the bar or in the
  // content.
  const isTop = (child: Children[number]) => !!child && 'mark' in child && child.mark === 'top';
  const bar = row({ name: 'bar', height: BAR, padding: [14, 0], gap: 10 }, [
    box({ name: 'back', ...finger }, [closing, image('kit/back')]),
    label(title, 'title', { mark: 'title', grow: true }),
    ...content.filter(isTop),
  ]);
  // Ground, scene and bar picture come before the column, so the content lies over them. The bar
  // picture fills the whole width, while title and content keep to `DESIGN_WIDTH`.
  return box({ name: 'view' }, [
    component('TouchBlocker'),
    plain('ground', { ...everywhere }, [sprite('kit/ground')]),
    scene,
    plain('top', { pin: pin('top', 'center'), fillWidth: true, height: BAR }, [sprite('kit/top_bar')]),
    column({ name: 'content', width: DESIGN_WIDTH, fillHeight: true, gap: 0 }, [
      bar,
      column(
        { name: 'content', grow: true, padding: [20, 20], gap: 24, valign: 'top' },
        content.filter(child => !isTop(child)),
      ),
    ]),
  ]);
}

export const top = element({
  about: 'In a view of the style `screen`: stands at the right of the title bar.',
  attributes: {},
  holds: true,
  // `screen` finds this row by its mark, and only as a direct child of the view. In the other
  // styles it stays where it stands in the content.
  build: (_, content) => row({ name: 'top', mark: 'top', gap: 10, stretches: false }, content),
});
