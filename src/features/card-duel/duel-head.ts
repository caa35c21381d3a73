import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { PlayerShow } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/** Seconds for which a face stays. */
const FACE = 3;

/** One of the two at the table, with the rounds that he has won and the face that he shows. */
export class DuelHead extends Component {
  head = ref(CommonHead);
  label_name = ref(Label);
  label_won = ref(Label);
  face = ref(Sprite);
  bubble = ref(Node);

  /** Without a record it is the player himself or, where that is not so, somebody whom the computer plays. */
  setData(player: PlayerShow | null | undefined, isSelf: boolean, entryType: number): void {
    const shown = isSelf ? playerData.getPlayerShow() : player;
    this.bubble.active = false;
    this.label_name.text = shown?.name ? plainText(shown.name) : sysData.sysCard.randomName(entryType);
    if (!shown?.id) {
      this.head.initSpecialHead('emoji/robot');
      return;
    }
    const frame = playerData.getHeadF(shown.skins);
    this.head.init(shown.id, shown.head, frame, shown.role_type, false, shown.serverId);
  }

  setWon(rounds = 0): void {
    this.label_won.text = `胜${rounds}`;
  }

  showFace(faceId: number): void {
    const face = [1, 2].flatMap(type => sysData.sysChat.getFaceRefs(type)).find(({ id }) => id === faceId);
    if (!face) return;
    void setSprite(this.face, DRD.icon.faceIcon + face.picture);
    this.bubble.active = true;
    this.unscheduleAll();
    this.scheduleOnce(() => {
      this.bubble.active = false;
    }, FACE);
  }
}
