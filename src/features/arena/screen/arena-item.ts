/*
 * Shows entries of the ladder, either as a row with rank and fight score or as a figure with its
 * model. Both classes keep the entry given to `init`, and a tap hands it to `showDetails`, which
 * asks for that player's details. Entries may lack fields, so defaults stand in for them.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ArenaEntry } from '#messages/records/arena';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { PlayerData, playerData } from '#state/player-data';
import { loadUIRoleModel, scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

function showDetails({ showInfo }: ArenaEntry): void {
  // Without `showInfo` there is no id, and the tap does nothing; the same goes for the player's
  // own entry.
  const { id, serverId = 0 } = showInfo ?? {};
  if (id && id !== playerData.getPlayerId()) gameApi.setApi.getPlayerDetailInfo(id, serverId);
}

/** A place on the ladder. */
export class ArenaItem extends Component {
  ranklabel = ref(Label);
  namelabel = ref(Label);
  /** Fight score. */
  cplabel = ref(Label);
  pointslabel = ref(Label);
  head = ref(CommonHead);
  /**
   * Empty until `init`, so an early tap finds no id and is ignored.
   */
  data: ArenaEntry = {};

  init(entry: ArenaEntry): void {
    this.data = entry;
    const { rank = 0, score = 0, showInfo = {} } = entry;
    const { id, name = '', head, skins, role_type, serverId, fightScore } = showInfo;
    // A missing rank counts as 0 and reads as not being on the ladder.
    this.ranklabel.text = rank > 0 ? String(rank) : '未上榜';
    this.namelabel.text = plainText(name);
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.cplabel.text = scoreText(fightScore);
    this.pointslabel.text = String(score);
  }

  onclickButton(): void {
    showDetails(this.data);
  }
}

/** Somebody of the ladder as he stands there. */
export class ArenaTopItem extends Component {
  namelabel = ref(Label);
  pointslabel = ref(Label);
  head = ref(CommonHead);
  modelNode = ref(Node);
  data: ArenaEntry | undefined;

  init(entry?: ArenaEntry): void {
    this.data = entry;
    // A place nobody holds is hidden, and the rest of the method is skipped.
    this.node.active = !!entry;
    if (!entry) return;
    const { score = 0, showInfo = {} } = entry;
    const { id, name = '', head, skins, role_type = 1 } = showInfo;
    this.namelabel.text = plainText(name);
    this.pointslabel.text = String(score);
    this.head.init(id, head, playerData.getHeadF(skins), role_type);
    // A seat can be filled again, and the former figure would otherwise stay beside the new one.
    this.modelNode.destroyAllChildren();
    const { model, weapon } = PlayerData.getOtherPlayerModel(role_type, skins);
    void loadUIRoleModel(DRD.model.role + model, weapon, null, this.modelNode);
  }

  onclickButton(): void {
    if (this.data) showDetails(this.data);
  }
}
