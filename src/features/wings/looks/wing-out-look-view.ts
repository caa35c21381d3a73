/*
 * Lets the player try the usual wing looks on his hero and put one on or take it off. One method
 * draws the whole screen for a chosen index: hero, name, unlocking suit, button and list. Opening,
 * clicking a cell and the skin event all end there, so the remembered index is the only state of
 * the view's own.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { WingSuitPanel } from '../cells/suit-panel';
import { LookType, type WingLookRow } from '../rows';
import { WingSkinItem } from './wing-skin-item';

/** The looks that worn pieces unlock, on the hero. */
export class WingOutLookView extends HalfFullScreenView {
  hero_node = ref(Node);
  txt_name = ref(Label);
  txt_open = ref(Label);
  btn_on = ref(Node);
  txt_on = ref(Label);
  content = ref(RowList);
  /** The pieces that unlock the look. */
  suit = ref(WingSuitPanel);
  #chosen = 0;

  get #looks(): WingLookRow[] {
    return sysData.sysWing.getWingSkinByType(LookType.normal);
  }

  override onLoad(): void {
    overallEventTarget.on('SkinSetChange', this.#refresh, this);
  }

  #refresh = (): void => this.#choose(this.#chosen);

  override start(): void {
    // When no usual look is worn the search gives -1, which becomes 0, the first look.
    const worn = this.#looks.findIndex(({ id }) => id === playerData.wingData.useNormalId);
    this.#choose(Math.max(0, worn));
  }

  #choose(index: number): void {
    this.#chosen = index;
    const look = this.#looks[index];
    if (!look) return;
    const { wingData, role } = playerData;
    const { roleType, equipSkinSet } = role._roleData;
    const hero = playerData.getNewModel(roleType ?? 0, equipSkinSet);
    // Only the wings are replaced in the hero's own model, so a look can be tried before it is
    // unlocked.
    void loadUIRole({ ...hero, wing: look.modle }, this.hero_node);
    const isOpen = wingData.isWingSkinActived(look.id);
    this.txt_name.text = look.name;
    // A look without unlocking pieces asks for id 0; when no piece is found the suit panel is
    // hidden.
    const piece = sysData.sysWing.getWingEquipCfg(look.newUnlock?.[0] ?? 0);
    this.suit.node.active = piece !== undefined;
    if (piece) this.suit.setData(piece.suitId, piece.quality);
    this.txt_open.node.active = !isOpen;
    this.btn_on.active = isOpen;
    this.txt_on.text = wingData.useNormalId === look.id ? '卸下' : '穿戴';
    this.content.showRows(this.#looks, WingSkinItem, (cell, row, i) => {
      cell.setData(i, row);
      // Must follow setData, which gives the cell its look. The true counts the selected look as
      // seen, even when the screen has just opened.
      cell.setSelect(i === index, true);
      cell.clickCallback = chosen => this.#choose(chosen);
    });
  }

  async onClickPutOn(): Promise<void> {
    const look = this.#looks[this.#chosen];
    if (!look) return;
    const skin = playerData.wingData.useNormalId === look.id ? 0 : look.id;
    const reply = await gameApi.ask(GameRoute.connector_wingHandler_onUseWingSkin, { skin });
    if (!reply) return;
    // What the server answers decides, not what was asked; 0 means taken off.
    const worn = reply.skin ?? 0;
    this.viewManage.showTips(worn === 0 ? '卸下成功' : '穿戴成功');
    playerData.wingData.updateNormalWingSkin(worn);
  }
}
