/*
 * Turns one log entry into a row: who it was, what happened in words, and a mark if it is newer
 * than the player's last look. The sentence is chosen by the entry's type, and the shares in it go
 * through one shared conversion.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { WildBossLogEntry } from '#messages/records/wild-boss';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/**
 * The share comes in thousandths of a percent: 12500 becomes "12.50".
 */
const percent = (share: number): string => (share / 1000).toFixed(2);

/**
 * A missing type is treated like 0, a hit on the boss. lifePerc2 is used only for type 1, and
 * result only for type 2, where 1 adds the kill. Other types leave the text empty.
 */
const textOf = ({ type, lifePerc = 0, lifePerc2 = 0, result }: WildBossLogEntry): string => {
  const [lost, own] = [percent(lifePerc), percent(lifePerc2)];
  if (!type) return `对BOSS造成了${lost}%的伤害`;
  if (type === 1) return `我对TA造成了${lost}%的伤害,自己减少了${own}%血量`;
  if (type === 2) return `对我造成了${lost}%的伤害${result === 1 ? ',并击杀了我' : ''}`;
  return '';
};

/** What somebody has done at the boss. */
export class WildBossRecordItem extends Component {
  commonHead = ref(CommonHead);
  nick = ref(Label);
  level = ref(Label);
  fight = ref(Label);
  detail = ref(Label);
  isNew = ref(Node);

  /** `seenAt`: when the player has looked last. */
  init(entry: WildBossLogEntry, seenAt: number): void {
    const { id, head, skins, role_type, name = '', level = 1, fightScore } = entry.showInfo ?? {};
    this.nick.text = plainText(name);
    this.level.text = String(level);
    this.fight.text = scoreText(fightScore);
    this.commonHead.cutBattle = true;
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type);
    this.detail.text = textOf(entry);
    // An entry without a time counts as 0. If seenAt is 0, each entry with a positive time is
    // marked.
    this.isNew.active = (entry.dt ?? 0) > seenAt;
  }
}
