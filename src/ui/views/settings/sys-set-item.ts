/*
 * Draws one row of the settings and carries out its switch. Most settings live in local storage
 * under their setId; the one for invitations lives in the role's detailExtend and is sent to the
 * server. A tap first writes the new value, then reads it back through changeState to draw it,
 * then applies what has to happen at once.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { PlayerDetailExtendKey } from '#state/public-def/players';
import { getLocalStorage, setLocalStorage, setSprite } from '#state/utils';
import { showSwitch } from './switch-looks';

export interface SettingRow {
  /** The key that it is stored under on this device; "set_shield_friend" is kept by the server. */
  setId: string;
  icon: string;
  name: string;
}

const { teamReject } = PlayerDetailExtendKey;

/** A setting that is on or off. */
export class SysSetItem extends Component {
  txt_name = ref(Label);
  icon = ref(Sprite);
  img_kai = ref(Node);
  img_guan = ref(Node);
  btn_swap = ref(Node);
  data: SettingRow | null = null;
  isOpen = false;

  setData(_index: number, row: SettingRow): void {
    this.data = row;
    this.txt_name.text = row.name;
    void setSprite(this.icon, DRD.icon.setting + row.icon);
    this.changeState();
  }

  /** Shows what is kept. The server hears of its setting each time. */
  changeState(): void {
    if (!this.data) return;
    const { setId } = this.data;
    if (setId === 'set_shield_friend') {
      const extend = playerData.role?.detailExtend;
      // The kept value says "reject" while the switch says "receive", so the two are opposite: 0
      // or nothing kept shows on, 1 shows off. Text that is no number counts as 0.
      const rejects = Number.parseInt(String(extend?.[teamReject] ?? 0), 10) ? 1 : 0;
      this.#show(!!extend && rejects === 0);
      this.onSetOutOption(teamReject, rejects);
      return;
    }
    const kept = getLocalStorage(setId);
    // "1" is on and "0" is off; the text "0" is truthy, so it isn't taken for a missing value.
    // With nothing kept, a setting starts on, except set_effect.
    this.#show(kept ? Number(kept) === 1 : setId !== 'set_effect');
  }

  /** What a switch does at once. */
  changeSetting(isOn: boolean): void {
    const setId = this.data?.setId;
    if (setId === 'set_music') audioManage.isBackground = isOn;
    else if (setId === 'set_sound') audioManage.isEffect = isOn;
    else if (setId === 'set_effect') overallEventTarget.emit('Check_JinJian_Moshi');
  }

  onSwapSet(): void {
    if (!this.data) return;
    const isOn = !this.isOpen;
    const { role } = playerData;
    if (this.data.setId !== 'set_shield_friend') setLocalStorage(this.data.setId, isOn ? '1' : '0');
    else if (role) role.detailExtend = { ...role.detailExtend, [teamReject]: isOn ? 0 : 1 };
    // Must follow the write above, because changeState draws what is kept and not isOn.
    this.changeState();
    this.changeSetting(isOn);
    playerData.flushIsEffect();
  }

  onSetOutOption(type: number, value: number): void {
    gameApi.setApi.playerSetOutOption(type, value, ({ code }) => {
      // Read again when the answer comes, since onSwapSet puts a new object in place of
      // detailExtend.
      const extend = playerData.role?.detailExtend;
      if (code === MsgCode.OK && extend) extend[type] = value;
    });
  }

  #show(isOn: boolean): void {
    this.isOpen = isOn;
    showSwitch(this.img_kai, this.img_guan, this.btn_swap, isOn);
  }
}
