/*
 * Two result windows fill their labels from what the server has answered, one after a fight
 * against the boss and one after a fight with another player.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { FightRecord } from '#messages/records/fight-record';
import type { ReplyOf } from '#messages/routes';
import { changeNumToK } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';

/**
 * A missing value counts as 0.
 */
const short = (value = 0): string => changeNumToK(value, 1);

/** What a fight against the boss has brought. */
export class GuildExpeditionClearance extends HalfFullScreenView {
  maxDamage = ref(Label);
  damage = ref(Label);
  score = ref(Label);
  addScore = ref(Label);

  init({ maxHurt, hurt, score, addScore }: ReplyOf<'area.guildTaoFaHandler.onBossFight'>): void {
    this.maxDamage.text = `最高伤害：${short(maxHurt)}`;
    this.damage.text = `本次伤害：${short(hurt)}`;
    // A gain that is 0 or missing hides its label.
    this.addScore.node.active = !!addScore;
    this.addScore.text = `(+${short(addScore)})`;
    this.score.text = `本次积分：${short(score)}`;
  }
}

/** What a fight for the score of another player has brought. */
export class GuildExpeditionPvpResult extends HalfFullScreenView {
  outcome = ref(Label);
  rival = ref(Label);
  score = ref(Label);
  addScore = ref(Label);

  init({ winSide, rightFights = [] }: FightRecord, score: number, gained: number): void {
    // A missing winSide counts as 0, which is a win here.
    const hasWon = (winSide ?? 0) === 0;
    this.outcome.text = hasWon ? '抢夺成功' : '抢夺失败';
    this.rival.text = `${hasWon ? '战胜了' : '败给了'}${rightFights[0]?.name ?? ''}`;
    this.score.text = `当前积分：${short(score)}`;
    // The caller works out the gain as a difference, so it can be 0 or less; its label is hidden
    // then.
    this.addScore.node.active = gained > 0;
    this.addScore.text = `(+${short(gained)})`;
  }
}
