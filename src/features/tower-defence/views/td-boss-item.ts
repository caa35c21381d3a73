import { Component } from '#engine/component';
import { FIELD_UNIT } from '#engine/field/projection';
import { ModelView } from '#engine/motion/model';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { beginLoad } from '#state/latest-load';
import { sysData } from '#state/sys-data';
import { loadMonsterModel, setLayer } from '#state/utils';
import type { TDWaveRow } from '../rows';

/** The last boss of a chapter. */
export class TDBossItem extends Component {
  model = ref(Node);
  bossName = ref(Label);
  buffText = ref(Label);

  async init({ minMonster: [monsterId], bossbuff }: TDWaveRow): Promise<void> {
    const { sysTowerDefend } = sysData;
    const monster = sysTowerDefend.getTDMonsterConfig(monsterId);
    this.bossName.text = monster?.name ?? '';
    this.buffText.text = sysTowerDefend.getTDTextConfig(bossbuff)?.text ?? '';
    this.buffText.node.active = this.buffText.text !== '';
    const isWanted = beginLoad(this.model);
    const node = monster ? await loadMonsterModel(monster.modle) : null;
    if (!this.valid || !isWanted()) {
      node?.destroy();
      return;
    }
    this.model.destroyAllChildren();
    if (!node) return;
    this.model.addChild(node);
    setLayer(node, this.model);
    // Made for the field of a fight.
    node.setScale(FIELD_UNIT);
    node.getComponentInChildren(ModelView)?.clips.play('idle');
  }
}
