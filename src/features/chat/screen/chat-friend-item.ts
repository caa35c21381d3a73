/*
 * Shows one friend with head, name, strength and whether he is online, and reports a tap through
 * the callback given to init. The red dot is set apart from init, because the list works it out
 * from the conversations.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import type { FriendEntry } from '#messages/records/friend';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { getOfflineTime, scoreText, showRedPoint } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/** A friend to talk to. */
export class ChatFriendItem extends Component {
  stateImg = ref(Sprite);
  onlineImg = ref(SpriteFrame);
  offlineImg = ref(SpriteFrame);
  nameLab = ref(Label);
  zdlLab = ref(RichText);
  timeLab = ref(Label);
  commonHead = ref(CommonHead);
  bubble = ref(Node);
  data: FriendEntry = {};
  #choose: (playerId: number) => void = () => {};

  init(friend: FriendEntry, choose: (playerId: number) => void): void {
    // A friend without showInfo still gets a row, with id 0 and an empty name.
    const { showInfo: { id = 0, name = '', head, skins, role_type, fightScore } = {}, offlineDt } = friend;
    this.data = friend;
    this.#choose = choose;
    this.nameLab.text = plainText(name);
    this.zdlLab.text = `<color=#312013>战力值：</color><color=#ad2900>${scoreText(fightScore)}</color>`;
    // No offlineDt, or 0, means that the friend is online; otherwise the text is made from it.
    this.stateImg.frame = offlineDt ? this.offlineImg : this.onlineImg;
    this.timeLab.text = offlineDt ? `${getOfflineTime(offlineDt)}登陆` : '在线';
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type);
  }

  setRedPoint(isShown: boolean): void {
    showRedPoint(this.bubble, isShown);
  }

  /**
   * Hands over the id, though the callbacks from PrivateTalks ignore it and use the friend they
   * were made with.
   */
  onClickChat(): void {
    this.#choose(this.data.showInfo?.id ?? 0);
  }
}
