/*
 * Draws one point of a yard, free or taken, and hands taps to the callback that the yard sets. The
 * yard reuses these items from room to room, so setData rewrites each part on every call, for a
 * free point too.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import type { PraticePointVo } from '#messages/records/practice';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { getSecond, setSprite, showRedPoint } from '#state/utils';
import { isOver } from '../rules';
import { showFigure } from './figure';

/** A point where a halo practises, or could. */
export class PraticeMapZhenItem extends Component {
  bg = ref(Sprite);
  figure = ref(Node);
  /** Of a free one. */
  free = ref(Node);
  taken = ref(Node);
  nameLb = ref(Label);
  bar = ref(ProgressBar);
  pos = 0;
  vo: PraticePointVo | undefined;
  clickCallback: (item: PraticeMapZhenItem) => void = () => {};

  setData(vo: PraticePointVo | undefined, pos: number): void {
    this.vo = vo;
    this.pos = pos;
    this.free.active = !vo;
    this.taken.active = !!vo;
    // A free point falls back on these defaults. The total of 1 makes the bar 0 / 1 = 0 instead of
    // dividing by nothing.
    const { name = '', mid = 0, roleType, curHp = 0, totalHp = 1, pid, time = 0 } = vo ?? {};
    const isOwn = pid === playerData.getPlayerId();
    showFigure(this.figure, mid, roleType, isOwn ? playerData.getPlayerShow().skins : undefined);
    this.nameLb.text = plainText(name);
    this.bar.progress = curHp / totalHp;
    // Marks the player's own halo once its 8 hours are over; a start time of 0 doesn't count as
    // over.
    showRedPoint(this.taken, isOwn && isOver(time, getSecond()));
  }

  setBgSkin(picture: string): void {
    void setSprite(this.bg, picture);
  }

  onClick(): void {
    this.clickCallback(this);
  }
}
