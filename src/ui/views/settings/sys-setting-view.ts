/*
 * Fills the settings page from a fixed list of rows and lets the player choose the quality of the
 * models. Enabling the page draws the rows, the version and the toggle of the present level.
 * Choosing a level stores it first and then asks whether to restart, so a refusal doesn't undo the
 * stored choice.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { storage } from '#engine/storage';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { cvSdk } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { RowList } from '../../kit/row-list';
import { confirmByTips } from '../../widgets/confirm';
import { type SettingRow, SysSetItem } from './sys-set-item';

const QUALITY_CHANGE = 5;
const STANDARD = '_JZ';
/** Tells the maker's platform that the player leaves this run of the game. */
const RESTARTED = 7;

/** The page of system settings. */
export class SysSettingView extends Component {
  content = ref(RowList);
  txt_version = ref(Label);
  model_level_tgl = ref(Toggle);
  model_level_mini_tgl = ref(Toggle);
  model_level_jj_tgl = ref(Toggle);
  /**
   * Rows appear in this order. Each setId is also the storage key and is compared by name in
   * SysSetItem, so renaming one here loses what players have kept under it.
   */
  readonly conf: readonly SettingRow[] = [
    { setId: 'set_music', icon: 'icon01', name: '音乐' },
    { setId: 'set_sound', icon: 'icon02', name: '音效' },
    { setId: 'set_perform', icon: 'icon03', name: '省电模式' },
    { setId: 'set_effect', icon: 'icon04', name: '精简模式' },
    { setId: 'set_shake_screen', icon: 'icon05', name: '震屏' },
    { setId: 'set_shield_friend', icon: 'icon06', name: '接收好友组队邀请' },
  ];

  override onEnable(): void {
    this.initView();
  }

  initView(): void {
    // The row for invitations is hidden while private chat is locked, but it is filled like the
    // others.
    this.content.showRows(this.conf, SysSetItem, (item, row, index) => {
      item.node.active =
        row.setId !== 'set_shield_friend' || sysData.sysFuncOpen.IsOpenFunction(Functions.PRIVATE_CHAT);
      item.setData(index, row);
    });
    this.txt_version.text = cvSdk.gameVersion;
    this.#checkLevel();
  }

  /** The choice holds from the next start of the game, which the player may have at once. */
  onModelLevelToggleHandler(_event: unknown, level: string): void {
    storage.set('modelLevel', level || STANDARD);
    const restart = () => {
      cvSdk.upploadRoleData(RESTARTED);
      void playerData.restart();
    };
    // Once the question is closed, the toggle is set from playerData.modelLevel again, provided
    // the page still exists.
    const closed = () => {
      if (this.valid) this.#checkLevel();
    };
    confirmByTips(QUALITY_CHANGE, restart, { closed });
  }

  #checkLevel(): void {
    const toggles: Record<string, Toggle> = {
      _JJ: this.model_level_mini_tgl,
      _MN: this.model_level_jj_tgl,
    };
    // A level without an entry above, such as "_JZ", falls to the standard toggle.
    (toggles[playerData.modelLevel] ?? this.model_level_tgl).checked = true;
  }
}
