/*
 * Shows the name, the trait and the model of the first monster of a wave. The texts are set at
 * once, while the model follows when its load is done, so init can be called again before an
 * earlier call has finished.
 */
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
import { traitOf } from '../run/boss-traits';

/** The last boss of a chapter. */
export class TDBossItem extends Component {
  model = ref(Node);
  bossName = ref(Label);
  buffText = ref(Label);

  async init(wave: TDWaveRow): Promise<void> {
    const monster = sysData.sysTowerDefend.getTDMonsterConfig(wave.minMonster[0]);
    this.bossName.text = monster?.name ?? '';
    this.buffText.text = traitOf(wave)?.text ?? '';
    this.buffText.node.active = this.buffText.text !== '';
    // Begun even when there is no monster, so that a load still under way for an earlier wave is
    // no longer wanted.
    const isWanted = beginLoad(this.model);
    const node = monster ? await loadMonsterModel(monster.modle) : null;
    if (!this.valid || !isWanted()) {
      // The loaded node has no parent yet, so nobody else would destroy it.
      node?.destroy();
      return;
    }
    // The former model stays until its successor is there, which avoids a gap.
    this.model.destroyAllChildren();
    if (!node) return;
    this.model.addChild(node);
    setLayer(node, this.model);
    // Made for the field of a fight.
    node.setScale(FIELD_UNIT);
    node.getComponentInChildren(ModelView)?.clips.play('idle');
  }
}
