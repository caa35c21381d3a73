import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { readFightRecord, shareFight } from '#features/chat/cards/shared-fights';
import { playerData } from '#state/player-data';
import { ChannelType, type ChatBattleType } from '#state/public-def/chat';
import { getSecond, timeFormat } from '#state/utils';

/** A fight that the player's own log names. */
interface LoggedFight {
  kind: ChatBattleType;
  dtMill?: number | undefined;
  title: string;
}

/** What has happened in a place of the park. Fights can be seen again, and shown to others. */
export class ParkLogRow extends Component {
  text = ref(Label);
  time = ref(Label);
  fight = ref(Node);
  #fight!: LoggedFight;

  /** `time` in server seconds. */
  init(text: string, time: number, fight: LoggedFight): void {
    this.#fight = fight;
    this.text.text = text;
    this.time.text = timeFormat(getSecond() - time);
    this.fight.active = !!fight.dtMill;
  }

  async onclickWatch(): Promise<void> {
    const { kind, dtMill = 0, title } = this.#fight;
    const record = await readFightRecord(kind, dtMill, playerData.getPlayerId());
    if (record) await showDuel(record, title, () => {});
  }

  onclickShare(): void {
    const { kind, dtMill } = this.#fight;
    shareFight({ targetId: playerData.getPlayerId(), dtMill }, kind, ChannelType.WORLD);
  }
}
