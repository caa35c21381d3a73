import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { Mask } from '#engine/ui/mask';
import { Pressable } from '#engine/ui/pressable';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Visual } from '#engine/ui/visual';
import type { Rect } from '#engine/vec3';
import { isWithin } from '#features/guide/reach';
import { WalkGround } from '#ui/walk/walk-ground';

/** Design units that a finger needs in both directions. */
const FINGER = 72;
/** Below this part of its size a text is hard to read. */
const READABLE = 0.7;
/** Outlines and roundings may reach over an edge. */
const SLACK = 3;

interface Shown {
  node: Node;
  /** What can be seen of it, in world units. */
  box: Rect;
  /** What it is cut to by lists and masks around it. */
  window: Rect;
}

/**
 * What a player would find wrong with a view at the screen's present size. A prefab that nothing has filled shows all its
 * states on top of each other.
 */
export function layoutFaults(root: Node, isFilled = true): string[] {
  const texts: Shown[] = [];
  const targets: Shown[] = [];
  const faults: string[] = [];
  const all: Rect = { x: 0, y: 0, width: screen.visibleWidth, height: screen.visibleHeight };

  const visit = (node: Node, window: Rect): void => {
    if (!node.active || node.opacity === 0) return;
    const seen = { node, window, box: node.worldBox };
    const text = node.getComponent(Label) ?? node.getComponent(RichText);
    if (text && text.text !== '') {
      if (text instanceof Label) faults.push(...textFaults(text));
      texts.push({ ...seen, box: text instanceof Label ? inkOf(text) : seen.box });
    }
    const isTarget = node
      .getComponents(Pressable)
      .some(({ enabled, interactable }) => enabled && interactable);
    // A tap anywhere else goes to the ground.
    const isGround = seen.box.width >= all.width && seen.box.height >= all.height;
    if ((isTarget && !isGround) || node.getComponent(EditBox)) targets.push(seen);
    const isCut = node.getComponent(Mask) || node.getComponent(ScrollView) || node.getComponent(WalkGround);
    const inner = isCut ? common(window, seen.box) : window;
    if (inner) for (const child of node.drawOrder) visit(child, inner);
  };
  visit(root, all);

  for (const { node, box, window } of texts) {
    if (window === all && leaves(box, all)) faults.push(`${nameOf(node)} leaves the screen`);
  }
  for (const { node, box, window } of targets) {
    const { width, height } = node.getComponent(EditBox) ? node.parent!.worldBox : box;
    if (Math.min(width, height) < FINGER - 0.5)
      faults.push(`${nameOf(node)} is ${Math.round(width)} x ${Math.round(height)} for a finger`);
    if (window === all && leaves(box, all)) faults.push(`${nameOf(node)} leaves the screen`);
  }
  if (isFilled) faults.push(...overlaps(texts, 'covers'), ...overlaps(targets, 'takes touches of'));
  return [...new Set(faults)];
}

/** Part of the screen's height from which on nothing at all looks like a mistake. */
const VOID = 0.25;

/** Where a screen leaves its dark ground empty, as happens on tall phones. Scenery fills it. */
export function voidIn(root: Node): string[] {
  const { visibleWidth, visibleHeight } = screen;
  const spans: [from: number, to: number][] = [];
  let isScreen = false;
  const visit = (node: Node): void => {
    if (!node.active || node.opacity === 0) return;
    const { x, y, width, height } = node.worldBox;
    const isShown = node.getComponents(Visual).length > 0 && x < visibleWidth && x + width > 0;
    if (isShown && node.name === 'ground' && height >= visibleHeight) isScreen = true;
    else if (isShown && height > 0) spans.push([y, y + height]);
    for (const child of node.children) visit(child);
  };
  visit(root);
  if (!isScreen) return [];
  let end = 0;
  let widest = 0;
  for (const [from, to] of [...spans.sort(([a], [b]) => a - b), [visibleHeight, visibleHeight] as const]) {
    widest = Math.max(widest, from - end);
    end = Math.max(end, to);
  }
  const share = widest / visibleHeight;
  return share > VOID ? [`${Math.round(100 * share)} % of the screen's height are empty`] : [];
}

function textFaults(label: Label): string[] {
  const { scale, lines } = label.fitted;
  const name = nameOf(label.node);
  if (scale < READABLE) return [`${name} shrinks to ${Math.round(scale * 100)} %`];
  return label.overflow === 'clip' && lines.at(-1)?.endsWith('…') ? [`${name} is cut off`] : [];
}

/** A label's node can be larger than its text. */
function inkOf(label: Label): Rect {
  const { node, align } = label;
  const { width, height, scale } = label.fitted;
  const box = node.worldBox;
  const zoom = node.width > 0 ? box.width / node.width : 1;
  const ink = { width: width * scale * zoom, height: height * scale * zoom };
  const x = { left: 0, center: 0.5, right: 1 }[align] * (box.width - ink.width);
  const y = { bottom: 0, middle: 0.5, top: 1 }[label.valign] * (box.height - ink.height);
  return { x: box.x + x, y: box.y + y, ...ink };
}

/** Things inside each other belong together. */
function overlaps(shown: readonly Shown[], does: string): string[] {
  return shown.flatMap((lower, i) =>
    shown.slice(i + 1).flatMap(upper => {
      if (isWithin(upper.node, lower.node)) return [];
      const a = common(lower.box, lower.window);
      const b = common(upper.box, upper.window);
      const shared = a && b && common(a, b);
      if (!shared || Math.min(shared.width, shared.height) <= 2 * SLACK) return [];
      return `${nameOf(upper.node)} ${does} ${nameOf(lower.node)}`;
    }),
  );
}

function common(a: Rect, b: Rect): Rect | null {
  const x = Math.max(a.x, b.x);
  const y = Math.max(a.y, b.y);
  const width = Math.min(a.x + a.width, b.x + b.width) - x;
  const height = Math.min(a.y + a.height, b.y + b.height) - y;
  return width > 0 && height > 0 ? { x, y, width, height } : null;
}

/** What lies outside altogether waits there. */
const leaves = (box: Rect, all: Rect): boolean =>
  common(box, all) !== null &&
  (box.x < all.x - SLACK ||
    box.y < all.y - SLACK ||
    box.x + box.width > all.x + all.width + SLACK ||
    box.y + box.height > all.y + all.height + SLACK);

/** By its text, or by what stands inside. */
function nameOf(node: Node): string {
  const text = node.getComponentsInChildren(Label)[0]?.text ?? node.getComponent(RichText)?.text ?? '';
  const path = node.parent ? `${node.parent.name}/${node.name}` : node.name;
  return text ? `${path} "${text.slice(0, 20)}"` : path;
}
