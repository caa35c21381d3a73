import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { cvSdk } from '#startup/platform/cv-sdk';
import { sysData } from '#state/sys-data';
import { onLoadRemoteImg } from '#state/utils';
import { drawHead } from '#ui/common/players/common-head';

/** A friend who came by an invitation. */
interface InvitedFriend {
  id: number;
  /** Address of a picture, empty for the usual one. */
  head: string;
}

/** The head of those who have no picture of their own. */
const USUAL_HEAD = 2;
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
    else drawHead(this.head, USUAL_HEAD, 0);
  }

  onClickBnt(): void {
    cvSdk.showShareMenu('邀请好友', '', SHARE);
  }
}
