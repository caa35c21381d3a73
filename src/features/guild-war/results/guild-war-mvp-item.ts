/*
 * Shows one fighter with his name, his count of defeated opponents and his model. The texts are
 * set at once, while the model and the artifact beside it load on their own and are not waited
 * for.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { WarHero } from '#messages/records/guild-war';
import { DRD } from '#state/drd';
import { PlayerData } from '#state/player-data';
import { loadUIRoleModel, setModel } from '#state/utils';

const DEPTH = 667;
const ARTIFACT_SIZE = 74;

/** One of the best fighters of a day; places count from 0. */
export class GuildWarMvpItem extends Component {
  txt_name = ref(Label);
  txt_count = ref(Label);
  model_node = ref(Node);
  godEff_node = ref(Node);
  mvp = ref(Node);

  setData(place: number, hero?: WarHero): void {
    // Without a hero the method ends before the node is switched on, so the cell keeps the state
    // it had.
    if (!hero) return;
    this.node.active = true;
    const { name = '', value = 0, role_type, skins } = hero;
    this.mvp.active = place === 0;
    this.txt_name.text = name;
    this.txt_count.text = `击败数：${value}`;
    // Without a role type no model can be looked up; name and count are shown all the same.
    if (!role_type) return;
    const look = PlayerData.getOtherPlayerModel(role_type, skins);
    void loadUIRoleModel(DRD.model.role + look.model, look.weapon, look.mount, this.model_node, DEPTH);
    if (look.god) void setModel(`model/godequip/${look.god}`, this.godEff_node, true, ARTIFACT_SIZE);
  }
}
