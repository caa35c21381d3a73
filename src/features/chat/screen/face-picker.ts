/*
 * Shows a grid of faces under two tabs and passes the id of the picked face to `choose`. Opening
 * the picker and pressing a tab both go through `updateFaceInfo`, which records the type, marks
 * its tab and builds the cells anew. The recorded type outlives the rebuild, so `open` returns to
 * the tab used last.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { ChatFaceItem } from '#ui/common/chat/chat-face-item';
import { FaceType } from '../rows';

const { sticker, small } = FaceType;
/** Of the small faces, the one that stands for all. */
const SIGN = 23;

/** All faces, in two tabs. */
export class FacePicker extends Component {
  /** One for each type, from 1 up. */
  faceBtnSelectBgNode = refs(Node);
  faceTag = refs(Sprite);
  scroll = ref(ScrollView);
  faceContent = ref(Node);
  faceItem = ref(Prefab);
  faceItem4 = ref(Prefab);
  currentFaceTagType: number = small;
  choose: (faceId: number) => void = () => {};

  initFaceTag(): void {
    const { sysChat } = sysData;
    // The order must match `faceTag`: sticker picture first, small one second. An index without a
    // face gives undefined, and that tab keeps the picture it has.
    const signs = [sysChat.getFaceRefs(sticker)[0], sysChat.getFaceRefs(small)[SIGN]];
    for (const [i, face] of signs.entries())
      if (face) void setSprite(this.faceTag[i], DRD.icon.faceIcon + face.picture);
  }

  open(): void {
    this.node.active = true;
    this.updateFaceInfo(this.currentFaceTagType);
  }

  updateFaceInfo(type: number): void {
    this.currentFaceTagType = type;
    for (const [i, ground] of this.faceBtnSelectBgNode.entries()) ground.active = i + 1 === type;
    this.faceContent.destroyAllChildren();
    for (const face of sysData.sysChat.getFaceRefs(type)) {
      const cell = instantiate(type === small ? this.faceItem4 : this.faceItem);
      const item = cell.getComponent(ChatFaceItem)!;
      item.init(face);
      // Looks up `choose` at the click, so a handler assigned after the cells were built still
      // gets the id.
      item.onClickItem = id => this.choose(id);
      this.faceContent.addChild(cell);
    }
  }

  onClickFaceType(_event: unknown, type: string): void {
    this.updateFaceInfo(Number(type));
    this.scroll.scrollToTop();
  }
}
