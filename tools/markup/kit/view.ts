import { DESIGN_WIDTH } from '#engine/screen';
import { element } from '../element';
import { method, oneOf, text, usually } from '../kinds';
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
    'without any frame. `close` is the method behind its close button.',
  attributes: { style: oneOf('plain', 'dialog', 'screen'), title: text, close: usually(method, 'close') },
  holds: true,
  build({ style, title, close }, content, around) {
    if (style === 'plain') return column({ name: 'view', gap: 0, valign: 'top' }, content);
    const build = style === 'dialog' ? dialog : screen;
    return build(title, sounding({ clicks: around.click(close) }), content);
  },
});

const space = (height: number): Part => plain('space', { height });

function dialog(title: string, closing: PartComponent, content: Children): Part {
  const plate = row(
    { name: 'title', pin: pin('top', 'center', 0, -36), width: 320, height: 76, padding: [20, 0] },
    [ground('kit/title'), label(title, 'plate', { mark: 'title', align: 'center', grow: true })],
  );
  const window = column({ name: 'dialog', width: 660, padding: [46, 0], gap: 0, tone: 'panel' }, [
    component('TouchBlocker'),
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
  return box({ name: 'view' }, [shade, window]);
}

function screen(title: string, closing: PartComponent, content: Children): Part {
  const isTop = (child: Children[number]) => !!child && 'mark' in child && child.mark === 'top';
  const bar = row({ name: 'bar', height: 96, padding: [14, 0], gap: 10 }, [
    box({ name: 'back', ...finger }, [closing, image('kit/back')]),
    label(title, 'title', { mark: 'title', grow: true }),
    ...content.filter(isTop),
  ]);
  return box({ name: 'view' }, [
    component('TouchBlocker'),
    plain('ground', { ...everywhere }, [sprite('kit/ground')]),
    plain('top', { pin: pin('top', 'center'), fillWidth: true, height: 96 }, [sprite('kit/top_bar')]),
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
  build: (_, content) => row({ name: 'top', mark: 'top', gap: 10, stretches: false }, content),
});
