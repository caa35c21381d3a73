/*
 * Draws one place of a mine, taken or free, and starts the march to it. The mine view makes the
 * slot and passes itself along, so the item can look through the whole mine's list before it lets
 * the player go. Both buttons end in the same step, which sends the troop by mine and place and
 * closes the mine view.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import type { PlayerShow } from '#messages/records/player-show';
import { DRD } from '#state/drd';
import { PlayerData, playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole, setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { GvgMineView } from './gvg-mine-view';

type Miner = Pick<PlayerShow, 'id' | 'name' | 'guildName' | 'role_type' | 'skins'> & { guildId?: number };

interface MinePlace {
  settledIn: boolean;
  /**
   * Undefined while the place is free.
   */
  player: Miner | undefined;
  /** How far he has dug. */
  currEff: number;
  mineId: number;
  /**
   * Counts from 1, and goes to gotoMine just as it is.
   */
  pos: number;
}

/** A place in a mine. */
export class GvgMineItem extends Component {
  modelNode = ref(Node);
  settledNameNode = ref(Node);
  txt_guildname = ref(Label);
  txt_name = ref(Label);
  attckBtn = ref(Node);
  settledInBtn = ref(Node);
  exploProgress = ref(ProgressBar);
  exploProgressTips = ref(Label);
  emptyTips = ref(Label);
  mineIcon = ref(Sprite);
  #slot!: MinePlace;
  #view!: GvgMineView;

  init(slot: MinePlace, view: GvgMineView): void {
    this.#slot = slot;
    this.#view = view;
    const { settledIn, player, currEff, mineId } = slot;
    for (const node of [this.modelNode, this.settledNameNode, this.exploProgress.node])
      node.active = settledIn;
    for (const node of [this.settledInBtn, this.emptyTips.node]) node.active = !settledIn;
    // Neither a free place nor one held by the player's own guild can be attacked. Allies still
    // get the button; the tap turns them down with a tip.
    this.attckBtn.active = !!player && player.guildId !== playerData.guild.guilddata?.gid;
    void setSprite(
      this.mineIcon,
      DRD.icon.gvgArch + (sysData.sysCrossGVG.getBuilderById(mineId)?.model ?? ''),
    );
    // A free place is done here; names, progress and model are for a miner only.
    if (!player) return;
    const whole = sysData.sysCrossGVG.crossGVGMainConfg.initialMilitaryStrength;
    this.txt_guildname.text = player.guildName ?? '';
    this.txt_name.text = player.name ?? '';
    this.exploProgressTips.text = `${currEff} / ${whole}`;
    // The starting strength from the table serves as the whole: 250 of 1000 fills a quarter of the
    // bar.
    this.exploProgress.progress = currEff / whole;
    this.loadRoleModel(this.modelNode, player);
  }

  loadRoleModel(node: Node, { id, role_type = 1, skins }: Miner): void {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    const isOwn = id === playerData.getPlayerId();
    // The old model goes first, otherwise a second init on the same item would stack another
    // figure on it.
    node.destroyAllChildren();
    // The own figure is taken from the player's present role and skins, not from what the mine's
    // list says.
    void loadUIRole(
      isOwn
        ? playerData.getNewModel(roleType, equipSkinSet)
        : PlayerData.getOtherPlayerModel(role_type, skins),
      node,
    );
  }

  get #isInside(): boolean {
    // Looks at all places of this mine, as the last answer gave them, not just at this slot.
    return this.#view.mineList.some(({ showInfo }) => showInfo?.id === playerData.getPlayerId());
  }

  onclickAttack(): void {
    // Being inside the mine is checked before the alliance, so a player who digs here gets that
    // tip even when he taps an ally. A missing guild is looked up as 0.
    const { friends = [] } = this.#view.gvgMainView.gvgData.guild;
    if (this.#isInside) viewManage.showTips('无法在晶矿互相攻击');
    else if (friends.includes(this.#slot.player?.guildId ?? 0)) viewManage.showTips('无法攻击盟友公会成员');
    else this.#go();
  }

  onclickSettledIn(): void {
    if (this.#isInside) viewManage.showTips('已在矿厂内');
    else this.#go();
  }

  #go(): void {
    this.#view.gvgMainView.gotoMine(this.#slot.mineId, this.#slot.pos);
    this.#view.close();
  }
}
