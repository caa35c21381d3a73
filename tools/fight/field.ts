import type { ComponentData, NodeData, PrefabData, RefData } from '#engine/prefab-data';
import { textStyles } from '#ui/theme';
import { mapValues } from '../markup/write';

/** Height of the camera over the ground, where the screen is as high as usual. */
const EYE = 2.6;

/** The nodes of a field before its screen, in tree order: references count them. */
const nodes = [
  'field',
  'camera',
  'backdrop',
  'map',
  'scenery',
  'sky',
  'soil',
  'ground',
  'items',
  'dark',
  'units',
  'effects',
  'screen',
  'countDown',
  'startTips',
] as const;

const number = (name: (typeof nodes)[number]) => nodes.indexOf(name);

const notice = (name: string, text: string): NodeData => ({
  name,
  active: false,
  at: [0, 260],
  components: [{ type: 'Label', props: { text, ...textStyles.title, size: 96 } }],
});

/** Covers all that can be seen. */
const shade = (name: string, color: string): NodeData => ({
  name,
  size: [4000, 4000],
  components: [
    {
      type: 'Sprite',
      props: { color },
      assets: { frame: { kind: 'frame', path: 'kit/white', bundle: 'main' } },
    },
  ],
});

/** For fights that bring no map of their own. Its units stand a third of the way down the meadow. */
const scenery: NodeData = {
  name: 'scenery',
  components: [{ type: 'CMap' }],
  children: [
    shade('sky', '#7fd0ff'),
    // Goes on below the picture, which ends before a high screen does.
    { ...shade('soil', '#73c158'), at: [0, -2000] },
    {
      name: '1',
      size: [1275, 1054],
      components: [{ type: 'Sprite', assets: { frame: { kind: 'frame', path: 'scene/meadow' } } }],
    },
  ],
};

/** A place to fight on, and over it the screen that goes with the kind of fight. */
export function fieldAround(name: string, screen?: PrefabData): PrefabData {
  const field: ComponentData = {
    type: 'FF',
    refs: {
      mapCamera: [number('camera'), 0],
      cameras: [[number('camera'), 0]],
      mapNode: [number('map')],
      map: [number('scenery'), 0],
      itemNode: [number('items')],
      blockNode: [number('dark')],
      sprineNode: [number('units')],
      effectNode: [number('effects')],
      countDown: [number('countDown'), 0],
      startTips: [number('startTips')],
    },
    assets: {
      statsPrefab: { kind: 'prefab', path: 'view/home/battle/stats_view' },
      mBubblePrefab: { kind: 'prefab', path: 'view/home/battle/monster_bubble' },
    },
  };
  const layer = (name: string, type: string, children: NodeData[] = []): NodeData => ({
    name,
    components: [{ type }],
    ...(children.length > 0 && { children }),
  });
  const root: NodeData = {
    name,
    components: [field],
    children: [
      { name: 'camera', at: [0, EYE], components: [{ type: 'Camera' }] },
      layer('backdrop', 'ScreenLayer', [
        { name: 'map', children: [scenery] },
        { name: 'items' },
        { ...shade('dark', '#10142ab0'), active: false },
      ]),
      { name: 'units', childOrder: 'depth' },
      layer('effects', 'ScreenLayer'),
      layer('screen', 'FightLayer', [
        notice('countDown', '3'),
        notice('startTips', '战斗开始'),
        ...(screen ? [moved(screen.root, nodes.length)] : []),
      ]),
    ],
  };
  return { name, root };
}

/** The same nodes with their numbers that much higher. */
function moved(node: NodeData, by: number): NodeData {
  const shift = ([target, ...rest]: RefData) => [target + by, ...rest] as RefData;
  const isList = (refs: RefData | RefData[]): refs is RefData[] => Array.isArray(refs[0]);
  const components = node.components?.map(component => ({
    ...component,
    ...(component.refs && {
      refs: mapValues(component.refs, refs => (isList(refs) ? refs.map(shift) : shift(refs))),
    }),
    ...(component.clicks && {
      clicks: mapValues(component.clicks, clicks =>
        clicks.map(click => ({ ...click, node: click.node + by })),
      ),
    }),
  }));
  const children = node.children?.map(child => moved(child, by));
  return { ...node, ...(components && { components }), ...(children && { children }) };
}
