import type { TiledMapData, TiledObject } from '#engine/field/tiled-map';
import type { Problems } from './problems';
import type { SourceElement } from './source';

/**
 * `<map picture="scene/meadow" tile="50" width="15" height="12">` with `<group name="...">` elements, in which each
 * `<object>` has a place, maybe a name and a size, and properties of its own. Sizes of the map are in tiles.
 */
export function readMap(map: SourceElement, problems: Problems): TiledMapData {
  const tile = number(map, 'tile', problems);
  const groups = map.children.map(group => {
    const objects = group.children.map(object => readObject(object, problems));
    return [text(group, 'name', problems), objects] as const;
  });
  return {
    width: number(map, 'width', problems),
    height: number(map, 'height', problems),
    tileWidth: tile,
    tileHeight: tile,
    image: text(map, 'picture', problems),
    groups: Object.fromEntries(groups),
  };
}

function readObject(element: SourceElement, problems: Problems): TiledObject {
  const {
    name,
    x: _x,
    y: _y,
    width,
    height,
    ...more
  } = Object.fromEntries(Array.from(element.attributes, ([key, { value }]) => [key, readValue(value)]));
  return {
    x: number(element, 'x', problems),
    y: number(element, 'y', problems),
    ...(name !== undefined && { name: `${name}` }),
    ...(width !== undefined && { width: number(element, 'width', problems) }),
    ...(height !== undefined && { height: number(element, 'height', problems) }),
    ...(Object.keys(more).length > 0 && { properties: more }),
  };
}

/** Properties that look like numbers are numbers. */
const readValue = (value: string) => (/^-?\d+(\.\d+)?$/.test(value) ? Number(value) : value);

function text(element: SourceElement, name: string, problems: Problems): string {
  const found = element.attributes.get(name);
  if (!found) problems.add(element.at, `<${element.tag}> needs the attribute ${name}`);
  return found?.value ?? '';
}

function number(element: SourceElement, name: string, problems: Problems): number {
  const value = Number(text(element, name, problems));
  if (Number.isNaN(value)) problems.add(element.attributes.get(name)!.at, `${name} is no number`);
  return value;
}
