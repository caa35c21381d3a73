/*
 * Draws one floor of the tower and the player shown on it. The two parts are set apart: setFloor
 * derives the look from the row, the floor's index and the number of floors cleared, while
 * setPlayer swaps the figure and keeps the record that onclickPlayer later reads. Neither relies
 * on the other having run first.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { CopyLevelRow } from '#features/copies/rows';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { PlayerData, playerData } from '#state/player-data';
import { loadUIRole, scoreText, setNodeGray } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { Stone } from '#ui/kit/stone';
import { PropItem } from '#ui/widgets/prop-item';

/** A floor of the tower: who stands there, and what it brings. */
export class PataFloor extends Component {
  /** Grounds: of the floor that comes next, and of all others. */
  currentBg = ref(Node);
  plainBg = ref(Node);
  title = ref(Label);
  greyTitle = ref(Label);
  rewards = ref(Node);
  item = ref(Prefab);
  player = ref(Node);
  txt_name = ref(Label);
  Label = ref(Label);
  stone = ref(Stone);
  model = ref(Node);
  show: PlayerShow | undefined;

  /** Floors count from 0. Nothing is built yet above the last one. */
  setFloor(row: CopyLevelRow | undefined, floor: number, cleared: number): void {
    // With 9 floors cleared, index 8 is done, index 9 is current and index 10 is locked. Without a
    // row the floor counts as locked, even if everything below it is cleared.
    const isLocked = !row || cleared < floor;
    const isCurrent = !!row && cleared === floor;
    this.title.node.active = !isLocked;
    this.greyTitle.node.active = isLocked;
    // Set even while hidden, since the grey title borrows this text for a locked floor that has a
    // row.
    this.title.text = `第${floor + 1}层`;
    this.stone.state = isCurrent ? 'ready' : isLocked ? 'free' : 'waiting';
    this.greyTitle.text = row ? this.title.text : '敬请期待';
    this.currentBg.active = isCurrent;
    this.plainBg.active = !isCurrent;
    setNodeGray(this.plainBg, isLocked);
    showRows(this.rewards, this.item, row?.award ?? [], PropItem, (cell, reward) => {
      cell.setData(reward);
      cell.setGetIcon(cleared > floor);
      cell.setLockIcon(cleared < floor);
    });
  }

  setPlayer(show: PlayerShow | undefined): void {
    // Compare before show is overwritten. For the same player only name and score are renewed,
    // which spares loading the model again.
    const isSame = show?.id === this.show?.id;
    this.show = show;
    this.player.active = !!show;
    this.txt_name.text = plainText(show?.name ?? '');
    this.Label.text = scoreText(show?.fightScore);
    if (isSame) return;
    this.model.destroyAllChildren();
    if (show) void loadUIRole(PlayerData.getOtherPlayerModel(show.role_type ?? 1, show.skins), this.model);
  }

  onclickPlayer(): void {
    const { id, serverId = 0 } = this.show ?? {};
    // A tap on an empty place or on the player's own figure asks for nothing.
    if (id && id !== playerData.getPlayerId()) gameApi.setApi.getPlayerDetailInfo(id, serverId);
  }
}
