import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { drawWorn } from '#features/advanced-looks/draw';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { swell } from '#ui/kit/swell';

const draw = drawWorn('mount');

/** A page of the halo screen with the hero on one of his halos. It follows what he has. */
export abstract class HaloPage extends Component {
  hero_node = ref(Node);
  /** What he stands on. */
  stage = ref(Node);

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('BagItemChange', () => this.scheduleOnce(this.#refresh));
    on('UpdateFuncEntranceRed', () => this.scheduleOnce(this.#refresh));
  }

  #refresh = (): void => {
    if (this.node.activeInScene) this.refresh();
  };

  abstract refresh(): void;

  protected drawHalo(lookId: number): void {
    const look = sysData.sysHalo.getHaloAppearanceById(lookId);
    const { equipSkinSet } = playerData.role._roleData;
    if (look) draw(this.hero_node, look, playerData.getNewModel(playerData.getRoleId(), equipSkinSet));
  }

  /** The hero has grown by so much fight power. */
  protected grown(power: number): void {
    playerData.attr.addOrreduce(power);
    void audioManage.playOneShot('sound/sound_12');
    if (this.valid) swell(this.stage);
    overallEventTarget.emit('AttrChange');
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Halo);
  }
}
