/*
 * Draws the players of a tournament, either as a head with a name and one more detail, or as a
 * standing figure. The head has one filler for each shape of record, and each of them sets the
 * style that decides which labels matter. The figure is costly to load, so it remembers whom it
 * shows and is rebuilt only when the player or his look changes.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import type { GuessPlayer } from '#messages/records/tournament';
import { plainText } from '#state/chat-cards';
import { PlayerData, playerData } from '#state/player-data';
import { loadUIRole, scoreText } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { CommonHead } from '#ui/common/players/common-head';

/** What a card shows beside the head: the fight score, the name alone, or the server. */
export const HeadStyle = { power: 0, bracket: 1, server: 2 } as const;
/**
 * The union 0 | 1 | 2, taken from the object above, so a new style needs adding there only.
 */
export type HeadStyle = (typeof HeadStyle)[keyof typeof HeadStyle];

/** A player of a tournament as a head. */
export class OccupationPVPHead extends Component {
  comStateStyle = ref(CommonStateSwitch);
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtFight = ref(Label);
  txtName2 = ref(Label);
  txtName3 = ref(Label);
  txtServer = ref(Label);

  setData(player: PlayerShow, style: HeadStyle = HeadStyle.power, isClickable = true, serverId = 0): void {
    const { id, name = '', head, role_type, fightScore } = player;
    this.comHead.init(id, head, 0, role_type, isClickable, serverId);
    this.comHead.iconbg.node.active = false;
    // The name goes into all three labels, because the caller picks the style and each may show
    // another one. The other two fillers have a fixed style and write fewer.
    for (const label of [this.txtName, this.txtName2, this.txtName3]) label.text = plainText(name);
    this.txtFight.text = scoreText(fightScore);
    this.comStateStyle.state = style;
  }

  /**
   * Takes a guess record, whose fields have other names than those of PlayerShow.
   */
  setData4Guess({
    playerId,
    playerHead,
    roleType,
    serverId,
    playerName = '',
    playerPower,
  }: GuessPlayer): void {
    this.comStateStyle.state = HeadStyle.power;
    this.comHead.init(playerId, playerHead, 0, roleType, true, serverId);
    this.txtName.text = plainText(playerName);
    this.txtFight.text = scoreText(playerPower);
  }

  setData4CrossFinal({ id, name = '', head, role_type, serverId, serverName }: PlayerShow): void {
    this.comStateStyle.state = HeadStyle.server;
    this.comHead.init(id, head, 0, role_type, true, serverId);
    this.comHead.iconbg.node.active = false;
    this.txtName3.text = plainText(name);
    this.txtServer.text = `【${serverName ?? ''}】`;
  }
}

/** A player as he stands there, or a free place. */
export class OccupationPVPPlayer extends Component {
  comState = ref(CommonStateSwitch);
  nodeModel = ref(Node);
  txtName = ref(Label);
  txtFight = ref(Label);
  faceToRight = true;
  /** Whose figure stands there, and how he looks: it is not loaded again for him. */
  #shown = '';

  setData(player: PlayerShow | undefined, isOwn = false): void {
    this.comState.state = player ? 1 : 0;
    // A free place returns early and leaves the figure and `#shown` as they are, so the same
    // player can come back without a reload.
    if (!player) return;
    const { id, name = '', role_type = 1, skins, fightScore } = player;
    this.txtName.text = plainText(name);
    this.txtFight.text = `战力：${scoreText(fightScore)}`;
    // Player, role and skins as one text, to compare by value and not by reference. Name and score
    // are not part of it; they are written above on each call.
    const shown = JSON.stringify([id, role_type, skins]);
    if (shown === this.#shown) return;
    this.#shown = shown;
    // The old figure has to go first, or the new one would stand in the same node beside it.
    this.nodeModel.destroyAllChildren();
    const look = isOwn
      ? playerData.getNewModel(role_type, skins)
      : PlayerData.getOtherPlayerModel(role_type, skins);
    void loadUIRole(look, this.nodeModel);
  }

  setDirection(isRight: boolean): void {
    this.faceToRight = isRight;
    // The absolute value makes repeated calls harmless: from a scale of -0.8, right gives 0.8 and
    // left gives -0.8 again.
    const size = Math.abs(this.nodeModel.scaleX);
    this.nodeModel.setScale(isRight ? size : -size, this.nodeModel.scaleY);
  }
}
