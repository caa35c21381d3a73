import type { Income } from '#features/stages/main-line/rows';
import type { ItemChange } from '#messages/records/item-change';
import { contextOf } from '#server/context';
import { bonusOn, type Context, type Feature, refuse, serve } from '#server/feature';
import { keepBest } from '#server/features/equipment/index';
import { type Cost, giveAll, pay } from '#server/items';
import type { Player } from '#server/players';
import { hasCard, privilege } from '#server/privilege-cards';
import { tables } from '#server/tables';
import { HOUR } from '#startup/game-calendar';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT, rechargeType } from '#state/public-def/recharge';
import { WHOLE } from '#state/utils/number-texts';
import { passStage, stageOf } from './main-line';

declare module '#server/players' {
  interface Player {
    idle: {
      /** Seconds whose income waits: of visits, and of the times between them. */
      here: number;
      away: number;
      /** Since when more of the first kind comes. */
      since: number;
      /** Seconds in which the hero may have passed stages. */
      alone: number;
      hasAd: boolean;
      /** The larger store that can be bought, for good. */
      hasPaid?: boolean;
      /** Friends who have come by his invitations. */
      invited?: number;
    };
  }
}

const config = tables.lordLevelConfigRef;
/** Whoever is back sooner has missed nothing: what came meanwhile waits with the rest of his idle rewards. */
const ABSENCE = 600;
/** One stage in so many seconds is passed while the player is away, up to the most. */
const STAGE_TIME = HOUR;
const MOST_STAGES = 3;
/** Seconds between two advertisements. */
const COLD = 600;

/** What the client names to collect: what came while the player was away, all there is, or the time that a video adds. */
const Collected = { away: 1, all: 2, video: 3 } as const;

const SPEED_UP_TIME = 2 * HOUR;

interface SpeedUp {
  /** Where those of today are counted. */
  counter: CycleOperType;
  /** What each of them costs, for this player; nothing after the last one. */
  costs(player: Player): readonly (Cost | 'free')[];
}

/** By the kinds that the client names: one for everybody, those of the month card, bought ones, those of other cards. */
const speedUps: Readonly<Record<number, SpeedUp>> = {
  1: { counter: CycleOperType.Day0_free_guaji_reward, costs: () => ['free'] },
  2: {
    counter: CycleOperType.Day0_month_guaji_reward,
    costs: player =>
      hasCard(player, PRIVILEGE_CARD_ID.MONTH_CARD) ? ['free', ...config.privilegeSpeedConsume] : [],
  },
  3: { counter: CycleOperType.Day0_buy_guaji_reward, costs: () => config.speedConsume },
  4: {
    counter: CycleOperType.Day0_life_guaji_reward,
    costs: player => config.privilegeSpeedConsume1.slice(0, privilege(player, PRIVILEGE_EFFECT.GUAJI_COUNT)),
  },
};

/** As many as there are places for. */
const friendsOf = ({ idle }: Player) => Math.min(idle.invited ?? 0, config.helpNum);

const capacity = (player: Player) =>
  config.maxTime +
  config.helpAwardTime * friendsOf(player) +
  (player.idle.hasAd ? config.adAwardTime : 0) +
  (player.idle.hasPaid ? config.payAwardTime : 0);

/** Never more than the store holds. */
function secondsOf(player: Player, now: number): { here: number; away: number } {
  const { here, away, since } = player.idle;
  const most = capacity(player);
  const kept = Math.min(away, most);
  return { away: kept, here: Math.min(here + now - since, most - kept) };
}

const chapterOf = (player: Player) => {
  const index = Math.floor((stageOf(player).id - tables.lordLevelRef[0]!.id) / 10);
  return tables.lordLevelChapterRef[index]!;
};

/** Coins, boxes and experience. Only the first rate is in whole pieces a minute. */
function incomeOf(player: Player, { here, away }: { here: number; away: number }): Cost[] {
  const row = chapterOf(player);
  const byFriends = friendsOf(player) >= config.helpNum ? config.helpAwardAdd : 0;
  const [present, absent] = (['idle', 'away'] as const).map(
    what => 1 + (bonusOn(player, what, contextOf(player)) + byFriends) / WHOLE,
  );
  const amount = (seconds: number, [, rate]: Income, i: number) =>
    ((seconds / 60) * rate) / (i === 0 ? 1 : WHOLE);
  const online = [row.idleDrop!, row.idleDrop1!, row.idleDrop2!];
  const offline = [row.offlineDrop!, row.offlineDrop1!, row.offlineDrop2!];
  return online.map((income, i): Cost => {
    const all = amount(here * present!, income, i) + amount(away * absent!, offline[i]!, i);
    return [income[0], Math.floor(all)];
  });
}

/** One thing for each whole hour. */
function extrasOf(player: Player, seconds: number): Cost[] {
  const { awardShow } = chapterOf(player);
  return awardShow.flatMap((itemId, i): Cost[] => {
    const hours = Math.floor(seconds / HOUR + (awardShow.length - 1 - i)) / awardShow.length;
    return hours >= 1 ? [[itemId, Math.floor(hours)]] : [];
  });
}

const shown = (items: readonly Cost[]): ItemChange[] => items.map(([itemId, amount]) => ({ itemId, amount }));

const stateOf = (player: Player, seconds: { here: number; away: number }, now: number) => ({
  begindt: now - seconds.here - seconds.away,
  invite: friendsOf(player),
  ad: player.idle.hasAd ? 1 : 0,
  pay: player.idle.hasPaid ? 1 : 0,
  fixedReward: shown(incomeOf(player, seconds)),
  randomReward: shown(extrasOf(player, seconds.here + seconds.away)),
});

/** The hero has gone on by himself as far as his strength allows. */
function passWhileAway(player: Player, context: Context): void {
  const stages = Math.min(Math.floor(player.idle.alone / STAGE_TIME), MOST_STAGES);
  player.idle.alone = 0;
  const { fightScore } = context.totals();
  const won: Cost[] = [];
  const equips = [];
  for (let i = 0; i < stages; i++) {
    if (player.mainLine.isDone || fightScore < stageOf(player).score) break;
    const spoils = passStage(player, context);
    won.push(...spoils.rewards);
    equips.push(...spoils.equips);
  }
  if (equips.length === 0) return;
  const { kept: equipDrops, rewards } = keepBest(player, equips);
  const newStageId = player.info.stageId;
  context.push('onStageOfflinePass', {
    newStageId,
    rewards: [...rewards, ...giveAll(player, won)],
    equipDrops,
  });
}

/** A video has been watched for a larger store, which holds until all is collected. */
function enlarge({ idle, cycles }: Player, now: number): void {
  if (idle.hasAd) refuse('it is larger already');
  const watched = cycles[CycleOperType.Day0_guajiAd] ?? 0;
  if (watched >= config.adCount || (cycles[CycleOperType.GuajiAdCD] ?? 0) > now) refuse('too early');
  cycles[CycleOperType.Day0_guajiAd] = watched + 1;
  cycles[CycleOperType.GuajiAdCD] = now + COLD;
  idle.hasAd = true;
}

/** The steady income of the main line. */
export default {
  begin(player, { now }) {
    player.idle ??= { here: 0, away: 0, since: now, alone: 0, hasAd: false };
    const { idle, leftTime } = player;
    const left = Math.floor(leftTime / 1000);
    if (now - left < ABSENCE || left < idle.since) return;
    idle.here += left - idle.since;
    idle.away += now - left;
    idle.alone = now - left;
    idle.since = now;
  },
  invited({ idle }) {
    // Only who has not been here since there is a store has none.
    if (idle) idle.invited = (idle.invited ?? 0) + 1;
  },
  goods: {
    [rechargeType.guajiGift]: {
      price({ idle }) {
        if (idle.hasPaid) refuse('bought already');
        return tables.recharge.find(({ id }) => id === config.payRecharge) ?? refuse('no price');
      },
      deliver({ idle }) {
        idle.hasPaid = true;
        return [];
      },
    },
  },
  needs: Functions.IDLE_REWARDS,
  otherNeeds: {
    'connector.stageHandler.getOfflineReward': null,
  },
  services: [
    serve('connector.stageHandler.checkGuajiReward', (player, _, { now }) =>
      stateOf(player, secondsOf(player, now), now),
    ),
    serve('connector.stageHandler.getOfflineReward', (player, _, context) => {
      const { away } = secondsOf(player, context.now);
      if (away < ABSENCE) return {};
      passWhileAway(player, context);
      return { ...stateOf(player, { here: 0, away }, context.now), totalTime: away };
    }),
    serve('connector.stageHandler.getGuajiReward', (player, { iType }, { now }) => {
      if (iType === Collected.video) {
        enlarge(player, now);
        return {};
      }
      const { here, away } = secondsOf(player, now);
      const taken = { here: iType === Collected.all ? here : 0, away };
      const items = [...incomeOf(player, taken), ...extrasOf(player, taken.here + taken.away)];
      const won = items.filter(([, amount]) => amount > 0);
      if (won.length === 0) refuse('nothing to collect');
      // What the store could not hold beside the time away has not waited elsewhere.
      Object.assign(player.idle, { here: here - taken.here, away: 0, since: now });
      if (iType === Collected.all) player.idle.hasAd = false;
      return { rewards: giveAll(player, won) };
    }),
    serve('connector.stageHandler.getTypeReward', (player, { iType }) => {
      const { counter: adCode, costs } = speedUps[iType] ?? refuse('no such speed-up');
      const before = player.cycles[adCode] ?? 0;
      const cost = costs(player)[before] ?? refuse('no more today');
      const consumeItems = pay(player, ...(cost === 'free' ? [] : [cost]));
      player.cycles[adCode] = before + 1;
      const reward = giveAll(player, incomeOf(player, { here: SPEED_UP_TIME, away: 0 }));
      return { reward, consumeItems, adCode, adCount: before + 1 };
    }),
    // Only a report: who shows a video gives what it brings himself.
    serve('connector.stageHandler.getAdReward', () => ({})),
  ],
} satisfies Feature;
