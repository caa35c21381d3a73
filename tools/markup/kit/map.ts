/*
 * Builds the land, the roads and the cities of a map. Islands and roads are parts without a size
 * whose component receives the frames to draw with, while a castle is put together here from
 * walls, roofs, flag and nameplate. The castle's pieces are scaled from its height, and the ones
 * that may change carry marks.
 */
import { type Owner, owners } from '#ui/theme';
import { element } from '../element';
import { number, oneOf, picture, text } from '../kinds';
import { box, component, ground, image, label, pin, plain, row, sounding, sprite } from '../part';

const twig = { kind: 'frame', path: 'scene/twig' } as const;

/** What grows where somebody rules. */
const trees: Record<Owner, string> = {
  none: 'tree_green',
  blue: 'pine',
  green: 'tree_green',
  red: 'tree_gold',
  violet: 'tree_pink',
  gold: 'tree_gold',
};

export const island = element({
  about:
    'Land around the places of a map, in the colours of those who hold them, with trees where it has room. `Island.show` draws it, `setOwner` colours it.',
  attributes: {},
  // `Object.values` keeps the order of the keys, so each owner's tree stands at that owner's place
  // in `trees`. Doubles such as scene/tree_green at 0 and 2 have to stay, or the later ones would
  // move up.
  build: () =>
    plain('island', { width: 0, height: 0, pin: pin('middle', 'center'), roams: true }, [
      {
        ...component('Island'),
        assets: {
          piece: twig,
          light: { kind: 'frame', path: 'kit/glow' },
          trees: Object.values(trees).map(name => ({ kind: 'frame' as const, path: `scene/${name}` })),
        },
      },
    ]),
});

export const road = element({
  about: 'A road between two places of a map: open, closed, or lit where somebody goes (`MapRoad`).',
  attributes: {},
  // Takes no end points from the markup; the component gets just the frames for the road's pieces
  // and its arrow.
  build: () =>
    plain('road', { width: 0, height: 0, pin: pin('middle', 'center'), roams: true }, [
      { ...component('MapRoad'), assets: { piece: twig, arrow: { kind: 'frame', path: 'scene/chevron' } } },
    ]),
});

/** What hangs below its wall. */
const PLATE = 44;

export const castle = element({
  about:
    'A city on a map, as high as `high`, over a plate with its name. `Castle.owner` colours its roofs and its flag.',
  attributes: {
    text,
    high: number,
    sign: picture,
    owner: oneOf(...(Object.keys(owners) as [Owner])),
  },
  holds: true,
  build({ text, high = 190, sign, owner }, content) {
    const walls = image('scene/castle', high, { name: 'walls', pin: pin('top', 'center') });
    // The width comes with the picture once its height is set, and is 0 if the picture brings
    // none.
    const { width = 0 } = walls;
    // The flag's measures belong to walls 304 high and are enlarged by 1.3. At the usual height of
    // 190 the factor is 0.625, so the flag is 71.5 by 81.25.
    const size = high / 304;
    // Its place is a share of the walls' width and height, so it stays at the same spot of the
    // picture at any size. Cloth and sign are marked apart, and without a `sign` the lion is
    // shown.
    const flag = box(
      {
        name: 'flag',
        mark: 'flag',
        width: 88 * size * 1.3,
        height: 100 * size * 1.3,
        pin: pin('top', 'center', width * 0.44, high * 0.34),
      },
      [
        image('scene/pennant', 100 * size * 1.3, { mark: 'cloth' }),
        image('scene/pennant_rod', 20 * size * 1.3, { pin: pin('top', 'center') }),
        image(sign || 'skill/lion', 46 * size * 1.3, {
          mark: 'sign',
          pin: pin('top', 'center', 0, 22 * size * 1.3),
        }),
      ],
    );
    const name = row(
      { name: 'plate', height: PLATE - 4, padding: [14, 0], stretches: false, pin: pin('bottom', 'center') },
      [ground('scene/nameplate'), label(text, 'body', { mark: 'label', stretches: false })],
    );
    // The roofs have the size and pin of the walls, so that the two pictures match while the roofs
    // can take a colour of their own. The plate's room is added below, and the plate is also the
    // `corner`.
    return {
      ...box({ name: 'castle', width, height: high + PLATE, stretches: false }, [
        component('Castle', { owner }),
        sounding(),
        walls,
        plain('roofs', { mark: 'roofs', width, height: high, pin: pin('top', 'center') }, [
          sprite('scene/castle_roof'),
        ]),
        flag,
        ...content,
        name,
      ]),
      corner: name,
    };
  },
});
