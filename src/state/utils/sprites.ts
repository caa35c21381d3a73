import type { SpriteFrame } from '#engine/asset';
import { loadRemotePicture, resources } from '#engine/bundles';
import type { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import type { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { DRD } from '../drd';
import { beginLoad } from '../latest-load';

/** Tables name pictures by paths of their own; the directory that the caller puts before them adds nothing. */
const OWN_PATH = /^.*\/(?=(?:emoji|big|skill|part|scene|kit)\/)/;

/** Name of the child that shows an animated picture in place of a sprite. */
const ANIMATED = '__ani_tempNode';

const frameName = (path: string) => path.replace(OWN_PATH, '');

export async function getSpriteFrame(path: string): Promise<SpriteFrame | undefined> {
  const frame = await resources.load('frame', frameName(path));
  if (!(frame instanceof Error)) return frame;
  CCError(frame.message, path);
  return undefined;
}

export const loadSprite = getSpriteFrame;

/**
 * What is loaded shows at once, so that no earlier picture flashes. Rows of lists pass themselves as owner: a picture for
 * data that the row no longer shows is dropped.
 */
export async function setSprite(
  sprite: Sprite | null | undefined,
  path: string,
  owner?: { data?: unknown } | null,
  sweep = false,
): Promise<void> {
  if (!sprite?.valid || !path) return;
  const data = owner?.data;
  const isWanted = beginLoad(sprite.node);
  const frame = resources.frameAtHand(frameName(path)) ?? (await getSpriteFrame(path));
  if (!frame || !sprite.valid || !isWanted() || owner?.data !== data) return;
  sprite.frame = frame;
  if (sweep) addSweepingEffect(sprite);
  else sprite.material = '';
}

/** A look as its table describes it. */
export interface PictureLook {
  icon: string;
  /** "0" for the picture, "1" for the picture with a passing light, else the name of an animated one. */
  effects?: string;
}

export function setSpriteAni({ icon, effects = '' }: PictureLook, sprite: Sprite): void {
  if (!sprite.valid) return;
  sprite.node.child(ANIMATED)?.destroy();
  if (effects === '' || effects === '0' || effects === '1') {
    void setSprite(sprite, DRD.icon.aspect + icon, null, effects === '1');
    return;
  }
  sprite.frame = null;
  void setPrefab(sprite.node, DRD.icon.aspect + effects);
}

/** Puts an animated picture under the node, in place of an earlier one. */
export async function setPrefab(node: Node, path: string): Promise<void> {
  const isWanted = beginLoad(node);
  const prefab = await resources.load('prefab', path);
  if (prefab instanceof Error) {
    CCError(prefab.message, path);
    return;
  }
  if (node.ending || !isWanted()) return;
  node.child(ANIMATED)?.destroy();
  const picture = instantiate(prefab);
  picture.name = ANIMATED;
  node.addChild(picture);
  setLayer(picture, node);
}

/** The style of a text in up to three colours, from top to bottom, which tables join by commas. */
export const getV4 = (colours: string) => ({ rgba: colours.split(',') });

const KNOWN_PICTURE = /\.png|\.jpg|\.jfif/;

export async function onLoadRemoteImg(sprite: Sprite | null | undefined, address: string): Promise<void> {
  if (!sprite?.valid || !address) return;
  const isWanted = beginLoad(sprite.node);
  const frame = await loadRemotePicture(address, KNOWN_PICTURE.test(address) ? undefined : '.png');
  if (!(frame instanceof Error) && sprite.valid && isWanted()) sprite.frame = frame;
}

export function addSweepingEffect(sprite: Sprite): void {
  sprite.material = 'sweep';
}

/** Notes on a node and all below it that they belong to the picture of another. */
export function setLayer(node: Node, like: Node): void {
  node.walk(each => {
    each.layer = like.layer;
  });
}
