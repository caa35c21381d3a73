import { GameRoute } from '#messages/game-route';
import { CCLog } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeZero } from '#state/utils';
import type { BonusGroupRow } from '../rows';
import { DungeonAttrType } from './dungeon-attr-type';

declare module '#state/player-data' {
  interface PlayerData {
    dungenAttrData: DungeonAttrData;
  }
}

const { Basic } = DungeonAttrType;

const tellChange = (): void => {
  overallEventTarget.emit('DungeonAttrRedChange');
};

/** The bonuses that the player takes into the fights of the trial. */
export class DungeonAttrData {
  /** By kind, the chosen bonus; null until the server has told. */
  addAttr: Record<number, number> | null = null;
  /** Not yet confirmed. */
  selectBasicId = 0;
  selectPowerId = 0;
  /** Videos that have been watched for the basic bonus. */
  adCount = 0;
  /** When the last one put it in force, in server seconds. */
  effectTime = 0;

  // Requests; they resolve with nothing when the server has refused

  async requestAttrInfo() {
    const info = await gameApi.ask(GameRoute.connector_copyHandler_copyAddAttrInfo, {});
    if (!info) return undefined;
    const { addAttr = {}, adCount = 0, effectTime = 0 } = info;
    this.addAttr = addAttr;
    this.adCount = adCount;
    this.effectTime = effectTime;
    this.forgetSelection();
    CCLog('requestAttrInfo 试炼属性请求数据:', info);
    return info;
  }

  /** What was tapped and never confirmed. */
  forgetSelection(): void {
    this.selectBasicId = this.addAttr?.[DungeonAttrType.Basic] ?? 0;
    this.selectPowerId = this.addAttr?.[DungeonAttrType.Power] ?? 0;
  }

  /** Confirms the choice of that kind. */
  async requestSelectAttr(kind: DungeonAttrType) {
    const buffId = kind === Basic ? this.selectBasicId : this.selectPowerId;
    const reply = await gameApi.askOnce(GameRoute.connector_copyHandler_copyAddAttrSelect, {
      type: kind,
      buffId,
    });
    if (reply) this.addAttr = { ...this.addAttr, [reply.type ?? 0]: reply.buffId ?? 0 };
    return reply;
  }

  /** A video has been watched. */
  async requestLookAd() {
    const reply = await gameApi.ask(GameRoute.connector_copyHandler_copyAttrAd, {});
    if (!reply) return undefined;
    this.adCount = reply.adCount ?? 0;
    this.effectTime = reply.effectTime ?? 0;
    return reply;
  }

  // What is in force

  get hasMonthCard(): boolean {
    return playerData.activityRechargeData.hasCard(PRIVILEGE_CARD_ID.MONTH_CARD);
  }

  get monthCardLeft(): number {
    return Math.max(0, monthCardEnd() - getSecond());
  }

  /** Seconds for which the last video still keeps the bonus. */
  timeLeft({ time }: BonusGroupRow): number {
    return Math.max(0, this.effectTime + time - getSecond());
  }

  /** Enough videos have been watched. */
  isForGood({ activeMax }: BonusGroupRow): boolean {
    return this.adCount >= activeMax;
  }

  /** What the hero gains in the trial, by attribute. */
  getAttrs(): Record<number, number> {
    const gains: Record<number, number> = {};
    for (const id of this.#bonusesInForce) {
      const [attribute, value] = sysData.sysDungeonAttr.getAttrConf(id)?.attr[0] ?? [0, 0];
      gains[attribute] = (gains[attribute] ?? 0) + value;
    }
    return gains;
  }

  get #bonusesInForce(): number[] {
    const chosen = this.addAttr ?? {};
    if (this.hasMonthCard) return Object.values(chosen);
    const row = sysData.sysDungeonAttr.confAttrSelectRef.find(
      row => row.active === Basic && (this.isForGood(row) || this.timeLeft(row) > 0),
    );
    return row ? [chosen[row.id] ?? 0] : [];
  }

  // Red point

  /** A video would bring the bonus back. */
  getRed(): boolean {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.TRIAL_BONUSES)) return false;
    if (this.hasMonthCard) {
      this.#tellIn(this.monthCardLeft);
      return false;
    }
    const row = sysData.sysDungeonAttr.confAttrSelectRef.find(({ active }) => active === Basic);
    if (!row || this.isForGood(row)) return false;
    const left = this.timeLeft(row);
    if (this.adCount + 1 < row.activeMax) this.#tellIn(left);
    return left === 0;
  }

  /** The answer changes then. A later call takes the place of this one. */
  #tellIn(seconds: number): void {
    runAt(seconds > 0 ? getSecond() + seconds : 0, 'trial bonus', tellChange);
  }
}

/** In server seconds: it counts by whole days. */
function monthCardEnd(): number {
  const card = PRIVILEGE_CARD_ID.MONTH_CARD;
  const { buyTime = 0 } = playerData.activityRechargeData.getCardInfo(card) ?? {};
  const { effectTime = 0 } = sysData.sysActRechargeGift?.powerCardConfDic.get(card) ?? {};
  return getTimeZero(buyTime) + effectTime * DAY;
}
