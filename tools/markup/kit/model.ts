/*
 * Puts a model or skeleton into a box as large as the figure after scaling, so that a layout can
 * count with its size.
 */
import { element } from '../element';
import { needed, number, text, yesNo } from '../kinds';
import { box, component, pin, plain } from '../part';

export const model = element({
  about:
    'A figure that moves, as large as its model or `high` units from feet to head; it looks to the right or `left`. ' +
    'Skeletons (`spine/...`) rest until code plays their clips.',
  attributes: { src: needed(text), high: number, left: yesNo },
  build({ src, high, left }, _, around) {
    const { asset, size } = around.model(src);
    // Only the height decides: a model 200 high with `high` 100 gets the scale 0.5, and its width
    // is halved too.
    const scale = high === undefined ? 1 : high / size[1];
    // Figures stand on the origin of their node.
    const figure = plain(
      'figure',
      { width: 0, height: 0, pin: pin('bottom', 'center'), node: { scale: left ? [-scale, scale] : scale } },
      [
        asset.kind === 'spine'
          ? { ...component('SpineView'), assets: { spine: asset } }
          : { ...component('ModelView'), assets: { model: asset } },
      ],
    );
    // Uses the scale without the minus sign of `left`, as a width must stay positive.
    return box({ name: 'model', width: size[0] * scale, height: size[1] * scale }, [figure]);
  },
});
