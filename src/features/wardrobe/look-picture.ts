/*
 * Shows a look that has no place on the hero's model. `show` switches between three displays by
 * type: the player's head for frames, a sample bubble for chat, and one sprite for the others.
 * Bubbles are put together from their table row, with two patterns whose effects load later. The
 * component can be reused for look after look, so what the last one left is hidden or cleared
 * first.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Widget } from '#engine/ui/widget';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import {
  getSecond,
  getTimeDayString,
  loadPrefab,
  type PictureLook,
  setSprite,
  setSpriteAni,
} from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/**
 * Stands in the bubble table for no pattern or no effect; it is compared as text.
 */
const NONE = '0';

export interface PicturedLook extends PictureLook {
  /** A `SkinType`. */
  type: number;
  id: number;
}

/** What a title, a frame or a chat bubble looks like: the name on its plate, the player's head, a sample text. */
export class LookPicture extends Component {
  model_icon = ref(Sprite);
  /** How long the player still has the title. */
  model_icon_label = ref(Label);
  head = ref(CommonHead);
  model_bubble = ref(Node);
  bubbleGround = ref(Sprite);
  bubbleText = ref(Label);
  patterns = refs(Sprite);

  show(look: PicturedLook): void {
    const { type, id } = look;
    this.model_icon.node.active = type !== SkinType.broder && type !== SkinType.chat;
    this.head.node.active = type === SkinType.broder;
    this.model_bubble.active = type === SkinType.chat;
    // Types other than titles pass 0. With no end time kept under that id, `left` falls below zero
    // and the label hides.
    this.#showTime(type === SkinType.title ? id : 0);
    if (type === SkinType.chat) this.#showBubble(id);
    else if (type === SkinType.broder) this.#showFrame(id);
    else setSpriteAni(look, this.model_icon);
  }

  #showTime(id: number): void {
    // Seconds: an end at 1000 and a clock at 940 leave 60. At 0 or less the label is hidden.
    const left = (playerData.role.getSkinTime(id) ?? 0) - getSecond();
    this.model_icon_label.node.active = left > 0;
    if (left > 0) this.model_icon_label.text = `剩余:${getTimeDayString(left)}`;
  }

  #showFrame(id: number): void {
    const { playerId, head, roleType } = playerData.role._roleData;
    this.head.init(playerId, head, id, roleType);
    this.head.showFrame(id);
  }

  #showBubble(id: number): void {
    const row = sysData.sysSet.bubbleConfigRef.find(bubble => bubble.id === id);
    for (const { node } of this.patterns) node.active = false;
    if (!row) return;
    void setSprite(this.bubbleGround, DRD.icon.aspect + row.pic2);
    this.bubbleText.text = row.txt;
    this.bubbleText.color = row.color1;
    const { pattern1, pattern2, pattern3, pattern4, effect3, effect4, pos2 } = row;
    // A `pos2` of [[10, 20], [30, 40]] puts the first pattern 10 from the left and 20 from the
    // bottom, the second 30 from the right and 40 from the bottom. Without it the widgets keep
    // their places.
    const [left, right] = pos2 ?? [];
    this.#decorate(0, pattern1, pattern3, effect3, left && { left: left[0], bottom: left[1] });
    this.#decorate(1, pattern2, pattern4, effect4, right && { right: right[0], bottom: right[1] });
  }

  #decorate(index: number, usual: string, own: string, effect: string, place?: Partial<Widget>): void {
    const pattern = this.patterns[index]!;
    const isWanted = beginLoad(pattern);
    pattern.node.destroyAllChildren();
    pattern.node.active = usual !== NONE;
    if (usual === NONE) return;
    // `own` replaces `usual` when it is given, but cannot stand alone: a `usual` of '0' has
    // already returned above.
    void setSprite(pattern, DRD.icon.aspect + (own === NONE ? usual : own));
    Object.assign(pattern.node.getComponent(Widget) ?? {}, place);
    if (effect !== NONE) void this.#animate(pattern.node, effect, isWanted);
  }

  async #animate(pattern: Node, effect: string, isWanted: () => boolean): Promise<void> {
    const node = await loadPrefab(DRD.spine.bubbleAni + effect);
    // The view may have closed or the pattern been hidden during the load. The new node then has
    // no parent to be destroyed with, so it is destroyed here.
    if (node && this.valid && isWanted() && pattern.active) pattern.addChild(node);
    else node?.destroy();
  }
}
