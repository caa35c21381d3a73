import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import type { RowList } from '#ui/kit/row-list';

const OWN = '#669837';
const OTHERS = '#533e23';

/** The damage of a player. */
export interface Dealt {
  /** Player id. */
  id: number;
  name: string;
  hp: number;
}

export class DamageRankItem extends Component {
  txt_name = ref(Label);
  txt_hurt = ref(Label);
}

/** Lists beside a fight who has dealt how much; the most comes first. */
export function showDealt(rows: RowList, list: readonly Dealt[], decimals = 0): void {
  const own = playerData.getPlayerId();
  rows.showRows(list, DamageRankItem, ({ txt_name, txt_hurt }, { id, name, hp }, index) => {
    txt_name.text = `${index + 1}.${plainText(name)}`;
    txt_hurt.text = changeNumToK(hp, decimals);
    for (const label of [txt_name, txt_hurt]) label.color = id === own ? OWN : OTHERS;
  });
}
