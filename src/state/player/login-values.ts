import type { PlayerInfo } from '#messages/records/player-info';
import type { LoginReply } from '#startup/game-api';
import { decoded } from '../utils/json-texts';

type ById<T> = Record<number, T>;

/** A gift id and when its offer began, in server seconds. */
type Offer = number[];

interface Growth {
  task?: ById<number>;
  progress?: ById<number>;
  rewards?: number[];
}

/** The part of the player's state that is plain values of the login reply. */
export class LoginValues {
  /** First charge: gift id, time of purchase, whether bought, then the claimed days. */
  shouchong: number[] | null = null;
  /** Limited offers. */
  xianshi: Offer[] = [];
  onlineData: { rewardNum?: number; rewardTime?: number } = {};
  /** State of each of the seven days; 2 is claimed. */
  sevenSign: ById<number> = {};
  /** Claimed gifts of the growth path. */
  kaifuGiftPack: ById<number> = {};
  /** Tasks of the growth path; 1 can be claimed. */
  chongchiGiftPack: ById<number> = {};
  taskProgress: ById<number> = {};
  chongchiRewards: number[] = [];
  /** Direct-buy offers. */
  zhigou: Offer[] = [];
  soloBossMax: number | undefined;
  soloBossUseTimes: ById<number> = {};
  foreverAttr = '';
  /** Ids of claimed function previews. */
  systemForecast = '';
  /** Guide type to step. */
  guideData: ById<number> = {};

  /** All but the steps of guides, in which the client may be ahead. */
  takeValues({ playerInfo = {}, systemForecast }: LoginReply): void {
    this.shouchong = playerInfo.shouchong ?? null;
    this.xianshi = decoded(playerInfo.xianshi, []);
    this.onlineData = decoded(playerInfo.onlineReward, {});
    this.sevenSign = decoded(playerInfo.sevenSign, {});
    this.takeGrowth(playerInfo);
    this.zhigou = decoded(playerInfo.zhigou, []);
    this.soloBossMax = playerInfo.soloBossMax;
    this.soloBossUseTimes = decoded(playerInfo.soloBossUseTimes, {});
    this.foreverAttr = playerInfo.foreverAttr ?? '';
    this.systemForecast = systemForecast ?? '';
  }

  takeGrowth({ kaifu, chongchi }: Pick<PlayerInfo, 'kaifu' | 'chongchi'>): void {
    this.kaifuGiftPack = decoded(kaifu, {});
    const growth = decoded<Growth>(chongchi, {});
    this.chongchiGiftPack = growth.task ?? {};
    this.taskProgress = growth.progress ?? {};
    this.chongchiRewards = growth.rewards ?? [];
  }
}
