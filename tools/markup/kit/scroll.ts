/*
 * Makes areas that show a part of what they hold. `scroll` and `list` each prepare one content
 * part and hand it to `window`, which sets it under a `ScrollView` and a `Mask`. A scroll has its
 * content at build time, whereas a list starts empty and gives its `RowList` the prefab of a row.
 */
import { element } from '../element';
import { gap, needed, number, oneOf, prefab, yesNo } from '../kinds';
import { box, column, component, grid, type Part, pin, row } from '../part';

/** As far as a red dot stands out over the edge of a cell. */
const MARGIN = 6;

type Ways = 'down' | 'sideways' | 'both';

/** What is larger than the window that it is seen through. */
function window(
  name: string,
  content: Part,
  { ways, most }: { ways: Ways; most: number | undefined },
  more: Part['components'] = [],
): Part {
  // Changes the given part itself, even a child that `scroll` passes through, so a pin it had
  // before is lost. For `both` neither side is filled, and a map keeps its own width and height.
  content.pin = ways === 'sideways' ? pin('middle', 'left') : pin('top', 'left');
  if (ways === 'sideways') content.fillHeight = true;
  if (ways === 'down') content.fillWidth = true;
  content.roams = true;
  content.mark = 'content';
  const directions = ways === 'down' ? undefined : { horizontal: true, vertical: ways === 'both' };
  return box({ name, fillWidth: true, height: most, comesAndGoes: most !== undefined }, [
    component('ScrollView', directions),
    component('Mask', { margin: MARGIN }),
    most !== undefined && component('FitsContent', { most }),
    ...more,
    content,
  ]);
}

export const scroll = element({
  about:
    'Content that the player can move, up and down, `sideways` or, as maps, `both` ways. Give it `grow`, a height, or ' +
    'the `most` that it may be high.',
  attributes: { sideways: oneOf('no', 'yes', 'both'), most: number, gap },
  holds: true,
  build({ gap, sideways, most }, content) {
    const [only] = content;
    // A lone child with a flow other than `box` becomes the content itself, and `gap` is then not
    // applied. Two children, or a single box, are wrapped in a new row or column.
    const isReady = content.length === 1 && only?.flow && only.flow.type !== 'box';
    const ways = { no: 'down', yes: 'sideways', both: 'both' } as const;
    const line = sideways === 'yes' ? row : column;
    const inside = isReady ? only : line({ name: 'content', gap }, content);
    return window('scroll', inside, { ways: ways[sideways], most });
  },
});

export const list = element({
  about:
    'Rows that the game makes from a prefab, in one or more `columns` or `sideways`. It needs `grow`, a height or ' +
    '`most`, as a `scroll` does.',
  attributes: {
    row: needed(prefab),
    columns: number,
    sideways: yesNo,
    most: number,
    gap,
    align: oneOf('center', 'left'),
  },
  build({ row: path, columns = 1, gap = 14, align, sideways, most }, _, around) {
    const line = sideways ? row : column;
    const content =
      columns > 1
        ? grid({ name: 'content', gap, align, columns }, [])
        : line({ name: 'content', gap, align }, []);
    // There are no children yet, since the rows are made from the prefab while the game runs; the
    // flow is marked open for that.
    content.flow!.isOpen = true;
    const rows = { ...component('RowList'), assets: { row: around.asset('prefab', path) } };
    return window('list', content, { ways: sideways ? 'sideways' : 'down', most }, [rows]);
  },
});

export const mask = element({
  about: 'Cuts its content to its own area.',
  attributes: {},
  holds: true,
  build: (_, content) => box({ name: 'mask' }, [component('Mask'), ...content]),
});
