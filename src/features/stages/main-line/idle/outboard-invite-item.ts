import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { cvSdk } from '#startup/platform/cv-sdk';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { onLoadRemoteImg, setPrefab, setSprite } from '#state/utils';

/** A friend who came by an invitation. */
export interface InvitedFriend {
  id: number;
  /** Address of a picture, empty for the usual one. */
  head: string;
}

/** The head of those who have no picture of their own. */
const USUAL_HEAD = 2;
const ANIMATED = 1;
const SHARE = 999_999;

/** A friend, or the place for one, and what he adds to the time for which income is kept. */
export class OutboardInviteItem extends Component {
  sName = ref(Label);
  addTime = ref(Label);
  btnAdd = ref(Node);
  head = ref(Sprite);

  initView(index: number, friend?: InvitedFriend): void {
    this.sName.text = `第${index + 1}位好友`;
    this.addTime.text = `+${sysData.sysLevel.lordLevelConfigRef.helpAwardTime / 3600}小时`;
    this.head.node.active = !!friend?.id;
    if (!friend?.id) return;
    if (friend.head) void onLoadRemoteImg(this.head, friend.head);
    else this.#showUsualHead();
  }

  #showUsualHead(): void {
    const row = sysData.sysSet.getHeadRefById(USUAL_HEAD, 0);
    if (!row) return;
    const path = DRD.icon.headIcon + row.picture;
    this.head.node.destroyAllChildren();
    if (row.hType === ANIMATED) {
      this.head.frame = null;
      void setPrefab(this.head.node, path);
    } else void setSprite(this.head, path);
  }

  onClickBnt(): void {
    cvSdk.showShareMenu('邀请好友', '', SHARE);
  }
}
