/*
 * Builds a prize card and the grid that deals such cards. A card is a stack of shadow, front and
 * back of one size, with measures scaled from a single drawing, and `PrizeCard` gets the quality
 * and whether it is closed. A deal either keeps the cards written in the markup or, given a
 * prefab, is prepared for the game to fill.
 */
import { element } from '../element';
import { number, oneOf, picture, prefab, text, yesNo } from '../kinds';
import { box, component, grid, ground, image, label, type Part, pin, plain, row, sprite } from '../part';

const heights = { medium: 202, small: 168, large: 334 };

export const prize = element({
  about:
    'A card with something to be won, in the colour of its quality: its name, how many, and a short word in the corner. ' +
    '`PrizeCard` changes it; `closed` it lies face down until `turn` is called.',
  attributes: {
    icon: picture,
    quality: number,
    text,
    count: text,
    mark: text,
    size: oneOf('medium', 'small', 'large'),
    closed: yesNo,
  },
  holds: true,
  build({ icon, quality = 1, text, count, mark, size, closed }, content) {
    const height = heights[size];
    // The numbers below are meant for a card 172 wide and 214 high. A small card is 168 high, so
    // the scale is about 0.785 and the width about 135.
    const scale = height / 214;
    const width = 172 * scale;
    // Shared by the front, its paper and the shadow, so that they keep the same size and middle.
    const whole = { pin: pin('middle', 'center'), width, height };
    const under = (name: string, color?: string): Part =>
      plain(name, { ...whole, mark: name }, [sprite('scene/card', color ? { color } : undefined)]);
    const side = 92 * scale;
    // The corner mark is built even without a word and merely starts inactive, so that it can be
    // shown later. Its row is marked `markNode` and its label `mark`, which lets the one be
    // switched and the other be written.
    const front = box({ name: 'front', mark: 'front', ...whole, tone: 'panel' }, [
      under('paper'),
      image('scene/card_light', height, { pin: pin('middle', 'center') }),
      image(icon, side, {
        name: 'icon',
        mark: 'icon',
        width: side,
        height: side,
        pin: pin('top', 'center', 0, 34 * scale),
      }),
      label(text, size === 'large' ? 'heading' : 'value', {
        mark: 'label',
        quality,
        align: 'center',
        width: 146 * scale,
        pin: pin('bottom', 'center', 0, 19 * scale),
      }),
      label(count, 'name', {
        name: 'count',
        mark: 'count',
        align: 'right',
        width: 150 * scale,
        pin: pin('bottom', 'right', 14 * scale, 60 * scale),
      }),
      row(
        {
          name: 'mark',
          mark: 'markNode',
          height: 34,
          padding: [10, 0],
          stretches: false,
          tone: 'dark',
          pin: pin('top', 'left', 10 * scale, 10 * scale),
          node: mark ? {} : { active: false },
        },
        [ground('kit/badge_red'), label(mark, 'badge', { mark: 'mark' })],
      ),
    ]);
    // The shadow's own `pin` must follow the spread of `whole`, or the centred one would win and
    // the shadow would lose its shift. The back comes after the front and so lies over it, and the
    // content comes last.
    return box({ name: 'prize', width, height, stretches: false }, [
      component('PrizeCard', { quality, closed }),
      plain(
        'shadow',
        { ...whole, mark: 'shadow', pin: pin('middle', 'center', 0, 7 * scale), node: { opacity: 90 } },
        [sprite('scene/card', { color: '#0b1030' })],
      ),
      front,
      image('scene/card_back', height, { name: 'back', mark: 'back', pin: pin('middle', 'center') }),
      ...content,
    ]);
  },
});

export const deal = element({
  about:
    'Cards in lines of three, or of `columns`, that `CardDeal.turn` turns over one after the other. With `row` the game ' +
    'makes them, as in a `list`.',
  attributes: { row: prefab, columns: number },
  holds: true,
  build({ row: path, columns = 3 }, content, around) {
    const cards = grid({ name: 'deal', columns, gap: 24, align: 'center' }, [
      component('CardDeal'),
      ...content,
    ]);
    // Without a prefab the deal is finished here: a plain grid with `CardDeal` and whatever the
    // markup holds.
    if (!path) return cards;
    cards.flow!.isOpen = true;
    // The list refers to the very grid it sits on as its `content`, so the rows it makes become
    // cells beside those from the markup. The prefab's path goes through `around.asset` first.
    cards.components.push({
      ...component('RowList'),
      refs: { content: cards },
      assets: { row: around.asset('prefab', path) },
    });
    return cards;
  },
});
