import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { PlayerShow } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { PlayerData, playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole, setSprite } from '#state/utils';

/** Seconds for which a face stays. */
const FACE = 3;
const SIZE = 1.8;

/** One of the two at the table, with the rounds that he has won and the face that he shows. */
export class DuelHead extends Component {
  figure = ref(Node);
  robot = ref(Node);
  label_name = ref(Label);
  label_won = ref(Label);
  face = ref(Sprite);
  bubble = ref(Node);
  #id = 0;

  /** Without a record it is the player himself or, where that is not so, somebody whom the computer plays. */
  setData(player: PlayerShow | null | undefined, isSelf: boolean, entryType: number): void {
    const shown = isSelf ? playerData.getPlayerShow() : player;
    this.bubble.active = false;
    this.label_name.text = shown?.name ? plainText(shown.name) : sysData.sysCard.randomName(entryType);
    this.robot.active = !shown?.id;
    this.figure.active = !!shown?.id;
    if (!shown?.id || shown.id === this.#id) return;
    this.#id = shown.id;
    // They look at each other.
    this.figure.setScale(isSelf ? SIZE : -SIZE, SIZE);
    void loadUIRole(PlayerData.getOtherPlayerModel(shown.role_type ?? 0, shown.skins), this.figure);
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
