/*
 * Shows tournament winners in the chat, either one per place for the own server or a single one
 * across servers. Both panels take the list from the card, fall back to an empty one, and share
 * the way a head is drawn. Missing fields become empty texts or defaults, so a card without data
 * can still be drawn.
 */
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { CardData, CardOf } from '#state/chat-cards';
import type { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { CardPanel } from './card-panel';

type Champions = CardData<typeof ChatMsgType.AREA_OCC_PVP>;

/** Each family of careers has its own tournament; heads are drawn by the career. */
function careerOf(family: number): number {
  // Takes the first hero whose roleCareerRfid matches. If none does, the family number itself
  // serves as the career.
  return sysData.sysHero.list.find(({ roleCareerRfid }) => roleCareerRfid === family)?.id ?? family;
}

/**
 * A champion without a career is drawn as one of family 1.
 */
const showHead = (head: CommonHead, { id, head: picture, career = 1 }: Champions[number]) =>
  head.init(id, picture, 0, careerOf(career));

/** The place of one of them. */
export class ChampionPlace extends Component {
  common_head = ref(CommonHead);
  txt_name = ref(Label);
  txt_career = ref(Label);
}

/** Who has won the tournaments of the own server. */
export class ChatOccupationPVPItem extends CardPanel<typeof ChatMsgType.AREA_OCC_PVP> {
  nodePlayers = refs(ChampionPlace);

  draw({ data = [] }: CardOf<typeof ChatMsgType.AREA_OCC_PVP>): void {
    this.init(data);
  }

  init(champions: Champions): void {
    // Goes by the places, not by the champions. With three places and two champions the third
    // place is hidden, and champions beyond the last place are not shown.
    for (const [i, place] of this.nodePlayers.entries()) this.setPlayer(champions[i], place);
  }

  setPlayer(champion: Champions[number] | undefined, place: ChampionPlace): void {
    // Set before the early return and in both directions, so that a place hidden by an earlier
    // card comes back.
    place.node.active = champion !== undefined;
    if (!champion) return;
    showHead(place.common_head, champion);
    place.txt_name.text = champion.name ?? '';
    place.txt_career.text = sysData.sysHero.getRoleCareer(champion.career ?? 0)?.name ?? '';
  }
}

/** Who has won across the servers. */
export class ChatOccupationPVPCrossItem extends CardPanel<typeof ChatMsgType.CROSS_OCC_PVP> {
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtFight = ref(Label);
  txtServer = ref(Label);

  draw({ data = [] }: CardOf<typeof ChatMsgType.CROSS_OCC_PVP>): void {
    this.init(data);
  }

  /**
   * Takes the first champion alone. An empty list gives an empty record, which draws a blank name
   * and a power of 0.
   */
  init([champion = {}]: Champions): void {
    showHead(this.comHead, champion);
    this.txtName.text = champion.name ?? '';
    this.txtFight.text = `战力：${changeNumToK(champion.power ?? 0, 1)}`;
    this.txtServer.text = `【${champion.server ?? ''}】`;
  }
}
