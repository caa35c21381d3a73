/*
 * Turns labels and rich texts into PixiJS objects, laid out in the node's area with y growing
 * downwards. A label keeps one `Text` and changes it with each update; a rich text throws its
 * children away and builds them anew. Both take styles from `pixiStyle`, which shares them between
 * equal looks, so they must not be altered here.
 */
import { Container, Sprite as Picture, Text } from 'pixi.js';
import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { EditBox } from '#engine/ui/edit-box';
import type { Label } from '#engine/ui/label';
import type { RichText } from '#engine/ui/rich-text';
import { areaOf, type Look } from './look';
import { pixiStyle } from './text-styles';
import type { Textures } from './textures';

/** More pixels for each design unit than this nobody sees. */
const SHARPEST = 2;
/**
 * A scale of 1.5 gives 1.5, a scale of 3 gives 2. It is read only during an update, so a new scale
 * needs a redraw.
 */
const sharpness = () => Math.min(screen.scale, SHARPEST);

const SHARES = { left: 0, center: 0.5, right: 1, top: 0, middle: 0.5, bottom: 1 };

export class LabelLook implements Look<Label> {
  readonly object = new Text();

  update(label: Label, node: Node): void {
    const { object } = this;
    const { lines, width, height, scale } = label.fitted;
    const area = areaOf(node);
    const text = lines.join('\n');
    object.visible = text !== '' && !(label instanceof EditBox && label.editing);
    object.style = pixiStyle(label.style, label.align);
    object.text = text;
    object.resolution = sharpness();
    object.scale.set(scale);
    // The share of the free space that goes before the text: 50 units centred in 200 start at 75.
    // Text larger than the area sticks out evenly when centred.
    const share = SHARES[label.align];
    const left = area.left + (area.width - width * scale) * share;
    const top = area.top + (area.height - height * scale) * SHARES[label.valign];
    // The outline lies around the letters.
    const outline = label.style.outlineWidth * scale;
    object.position.set(left - outline, top - outline);
  }
}

/** Texts and pictures side by side. */
export class RichTextLook implements Look<RichText> {
  readonly object = new Container();

  constructor(readonly textures: Textures) {}

  update(text: RichText, node: Node): void {
    const { left, top, height: nodeHeight } = areaOf(node);
    // Called without options, so shared styles and page textures survive.
    for (const old of this.object.removeChildren()) old.destroy();
    for (const run of text.runs) {
      const x = left + run.x;
      // `run.y` counts upwards from the lower edge: in a node 100 high, a run 30 high at 10 starts
      // 60 below the top.
      const y = top + nodeHeight - run.y - run.height;
      if ('text' in run) {
        const outline = run.style.outlineWidth;
        const object = new Text({ text: run.text, style: pixiStyle(run.style, 'left') });
        object.resolution = sharpness();
        object.position.set(x - outline, y - outline);
        this.object.addChild(object);
      } else {
        // Empty until its page has loaded; the node is then marked as changed, and the next update
        // puts the real picture here.
        const object = new Picture(this.textures.of(run.frame, node));
        object.position.set(x, y);
        object.scale.set(run.width / object.texture.width, run.height / object.texture.height);
        this.object.addChild(object);
      }
    }
  }
}
