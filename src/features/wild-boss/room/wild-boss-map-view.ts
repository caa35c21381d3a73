/*
 * Runs the screen on which many players fight one boss, from entering to the rewards or an early
 * exit. WildBossData keeps the room as the server reports it and calls the handlers set in onLoad,
 * which pass changes on to the map, ranking, life bar and timer. When the boss's life reaches 0,
 * the reward is claimed at once but held until the map controller's goOn finds no fight running
 * and asks for it. Exit, a kick and the closing of the rewards meet in #leave, which takes effect
 * once.
 */
import { BossHpView } from '#battle/ui/boss-hp-view';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { gameApi, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, openHelpWindow, setLocalStorage } from '#state/utils';
import { CommonMiniRank } from '#ui/common/ranks/common-mini-rank';
import { FullScreenView } from '#ui/views/full-screen-view';
import { ViewEvent } from '#ui/views/view-object';
import type { BossAward } from '../boss-api';
import { miniRankOf } from '../fights/wild-boss-pvb';
import type { WildBossRow } from '../rows';
import { awardCounts } from '../wild-boss-state-data';
import { DropControl } from './drop-control';
import { IN_ROOM } from './in-room';
import { askToLeave } from './leaving';
import { type BossRoom, WildBossData } from './wild-boss-data';
import { WildBossMapController } from './wild-boss-map-controller';
import { WildBossPlayerInfoItem } from './wild-boss-player-info-item';
import { WildBossTimerUpdate } from './wild-boss-timer-update';

const NONE = '#e46056';
const SOME = '#aced66';
const OF = '#E9DCBA';

/** The timer of who has fallen. */
const GET_UP = 'wild boss revival';

/**
 * Only a count of exactly 0 takes the NONE colour: 0 of 3 shows "0" in NONE and "/3" in OF, while
 * 2 of 3 shows "2" in SOME.
 */
const countText = (title: string, count: number, most: number): string =>
  `${title}<color=${count === 0 ? NONE : SOME}>${count}</color><color=${OF}>/${most}</color>`;

/** Where many fight one boss. */
export class WildBossMapView extends FullScreenView {
  wildBossTimer = ref(WildBossTimerUpdate);
  rankView = ref(CommonMiniRank);
  ownerAwardCount = ref(RichText);
  damageAwardCount = ref(RichText);
  selfInfo = ref(WildBossPlayerInfoItem);
  ownerInfo = ref(WildBossPlayerInfoItem);
  bossHpView = ref(BossHpView);
  bossPercent = ref(Label);
  bossDieEffect = ref(Node);
  row!: WildBossRow;
  /** The boss has fallen. */
  isOver = false;
  /**
   * Filled by claim and emptied by showBossDieAward, so a reward waiting for a fight to end is
   * shown once.
   */
  wildBossAward: BossAward | null = null;
  #isRanked = false;
  #hasEnded = false;
  /**
   * Set when a reward has arrived, not when it is asked for, so a failed request can be repeated.
   */
  #hasClaimed = false;
  /** Takes back the question whether the player wants to leave. */
  #stopAsking: () => void = () => {};
  #reborn: { close(): void } | null = null;

  get mapController(): WildBossMapController {
    return this.getComponent(WildBossMapController)!;
  }

  get wildBossData(): WildBossData {
    return this.getComponent(WildBossData)!;
  }

  get dropControl(): DropControl {
    return this.getComponent(DropControl)!;
  }

  get bossData(): BossRoom | null {
    return this.wildBossData.data;
  }

  override getViewName(): string {
    return 'WildBossMapView';
  }

  override onLoad(): void {
    const room = this.wildBossData;
    // The handlers must be in place before init: WildBossData calls them with "?.", so one set too
    // late would miss the first news without an error.
    room.onPlayerEnter = player => this.mapController.enter(player);
    room.onPlayerQuit = playerId => this.mapController.leave(playerId);
    room.onPlayerInfoUpdate = this.onPlayerInfoUpdateHandler;
    room.onBossHpUpdate = this.onBossHpUpdateHandler;
    room.onInitialisation = this.#begun;
    room.onBlow = (playerId, damage) => this.mapController.showBlow(playerId, damage);
    const on = overallEventTarget.onFor(this);
    on('BagItemChange', this.updateWildBossAwardCount);
    on('ChatUpdate', message => this.mapController.hear(message));
    on('onWildBossKick', this.#kicked);
  }

  /** However the player leaves, others hear of him again. */
  override onDestroy(): void {
    const { wildBossData } = playerData;
    // Another view may have taken over as the current room by now; its entries must then stay.
    if (wildBossData.room !== this) return;
    wildBossData.room = null;
    wildBossData.isInBossMap = false;
  }

  init(row: WildBossRow, room: BossRoom): void {
    // Comes before mapController.init, which reads the map and the monster from it.
    this.row = row;
    const { wildBossData } = playerData;
    wildBossData.room = this;
    wildBossData.isInBossMap = true;
    setLocalStorage(IN_ROOM, String(row.id));
    const monster = sysData.sysMonster.findMonsterById(row.monsterId) ?? null;
    const { bossLife = 0, bossLifeTot = 1 } = room;
    this.bossHpView.initx(monster, bossLife, bossLifeTot, row.level, 1);
    this.bossHpView.count.node.active = false;
    // The total is passed along because bossData is still null on entering. With the default of 1,
    // a life of 500 out of 1000 would read 50000.0%.
    this.#showLife(bossLife, bossLifeTot);
    // Goes before wildBossData.init: it places the heroes before its first await, and the data's
    // first update then looks them up to set health and crown.
    void this.mapController.init(this, room);
    void this.wildBossData.init(room);
    this.updateWildBossAwardCount();
  }

  /** Whoever comes back lying on the ground gets up when it is time. */
  #begun = (): void => {
    // Called one frame after the room data is set, on entering and after rejoin. No killer is
    // known here, so the name stays empty.
    if (this.mapController.isDown) this.mapController.lieDown('');
  };

  /** After a broken connection: the same place as it is now. */
  rejoin(room: BossRoom): void {
    this.mapController.keep(room);
    void this.wildBossData.init(room);
    // Needed beside init, which reports no life of 0 and whose report reaches the bar only a
    // second later. The total already comes from the new room, which init stores before it first
    // waits.
    this.#showLife(room.bossLife ?? 0);
  }

  // What goes on

  onPlayerInfoUpdateHandler = (room: BossRoom): void => {
    const { own, owner } = this.wildBossData;
    this.mapController.flush(room);
    this.#showRanking();
    if (own) {
      this.selfInfo.updatePlayerInfo(own);
      // Redraws the countdown from the player's record, which is why the controller writes a new
      // fightBossCD into that record when a challenge begins.
      this.wildBossTimer.init(own);
    }
    this.ownerInfo.node.active = !!owner;
    if (owner) this.ownerInfo.updatePlayerInfo(owner);
  };

  #showRanking(): void {
    const ranks = miniRankOf(this.wildBossData);
    this.rankView.init(ranks);
    // It waits for further news, but shall not be empty until then.
    if (this.#isRanked) return;
    this.#isRanked = true;
    const own = this.rankView.getPlayerData(playerData.getPlayerId(), ranks.data);
    this.rankView.updateWildBossRank(ranks.data.players, own);
  }

  onBossHpUpdateHandler = (life: number): void => {
    // Only the display lags by a second; the end of the boss starts without delay.
    this.scheduleOnce(() => this.#showLife(life), 1);
    if (life <= 0) void this.#end();
  };

  #showLife(life: number, whole = this.bossData?.bossLifeTot ?? 1): void {
    this.bossHpView.flushx(life);
    // Life below 0 counts as 0 in the text: 250 of 1000 gives 25.0%, -5 gives 0.0%.
    this.bossPercent.text = `${((100 * Math.max(0, life)) / whole).toFixed(1)}%`;
  }

  updateWildBossAwardCount = (): void => {
    const { wildBossOwnership, wildBossDamage } = sysData.sysWildBoss.wildBossMainConfig;
    const { owner, damage } = awardCounts();
    this.ownerAwardCount.text = countText('归属次数：', owner, wildBossOwnership);
    this.damageAwardCount.text = countText('伤害奖励次数：', damage, wildBossDamage);
  };

  // The end of the boss

  /** The rewards are claimed at once, and shown when no fight goes on any more. */
  async #end(): Promise<void> {
    if (this.isOver) return;
    // Set before anything is awaited: repeated reports of 0 life stop at the check above, the
    // controller begins no new fight, and goOn turns to the rewards.
    this.isOver = true;
    this.#stopAsking();
    this.#reborn?.close();
    await this.claim();
  }

  /**
   * Without an answer, the next connection tells whether there is something left to claim. After a refusal the player can
   * ask again. Who has nothing to claim leaves when he likes.
   */
  async claim(): Promise<void> {
    if (this.#hasClaimed) return;
    const award = replyOf(await gameApi.bossApi.crosswildBossHandlerGetReward());
    // Checked again after the wait, since the fall, a kick and the player's click can have
    // requests under way together; only the first reward counts.
    if (!award || !this.valid || this.#hasClaimed) return;
    this.wildBossAward = award;
    this.#hasClaimed = true;
    // Does nothing while a fight goes on; the end of that fight calls goOn again. It shows rewards
    // only if isOver is set, so callers see to that before claiming.
    this.mapController.goOn();
  }

  async showBossDieAward(): Promise<void> {
    const award = this.wildBossAward;
    // Emptied before the first wait, so a second goOn during the drop effect finds nothing to
    // show.
    this.wildBossAward = null;
    if (!award) return;
    const { firstRewards = [], rankRewards = [], killRewards = [] } = award;
    // The order matters because dropAward shows only the first ten: with 4 first, 5 rank and 6
    // kill rewards, one kill reward is seen falling.
    await this.#showDropEffect([...firstRewards, ...rankRewards, ...killRewards]);
    if (this.valid) this.#showReward(award);
  }

  async #showDropEffect(items: Parameters<DropControl['dropAward']>[0]): Promise<void> {
    this.mapController.die();
    this.bossDieEffect.active = true;
    this.bossDieEffect.opacity = 170;
    tween(this.bossDieEffect).to(1, { opacity: 0 }).start();
    // Outlasts the one-second fade: with ten drops the last starts after 0.54 seconds, leaps for
    // 0.45 and lies for 1.2 before it flies. Without a hero it returns at once.
    await this.dropControl.dropAward(items, this.mapController.bossNode, this.mapController.ground);
    if (this.valid) this.bossDieEffect.active = false;
  }

  #showReward(award: BossAward): void {
    this.viewManage.open(DRD.viewObject.wildBossAwardView, view => {
      view.init(award, this.wildBossData.getPlayerData(playerData.getPlayerId()).rank);
      view.setEventCallback(event => event === ViewEvent.close && this.#leave());
    });
  }

  // Defeats

  showReborn(killer: string): void {
    this.viewManage.shortLoad(DRD.viewObject.WildBossRebornView, view => {
      const { own } = this.wildBossData;
      // Loading takes time, in which the boss may have fallen or this screen may have gone.
      if (!this.valid || this.isOver || !own) {
        view.node.destroy();
        return;
      }
      const [, step] = sysData.sysWildBoss.wildBossMainConfig.wildBossExpend;
      // After a broken connection the last one may still be there.
      this.#reborn?.close();
      runAt(0, GET_UP, this.#getUp);
      this.#reborn = view;
      view.rebornCb = () => this.valid && this.mapController.getUp();
      view.quitCb = () => this.valid && this.exit();
      // Should the boss still stand, he gets up when his time is over.
      view.refusedCb = () => runAt(own.reviveEnd || getSecond(), GET_UP, this.#getUp);
      // Reads the record anew, because a WildBossUpdate can replace the object held in own.
      view.isUp = () => (this.wildBossData.own?.reviveEnd ?? 0) <= getSecond();
      // The second value grows with the revivals so far: with a step of 20 and two of them, it is
      // 60.
      view.init(killer, ((own.reviveTimes ?? 0) + 1) * step, own.reviveEnd ?? 0);
      view.show();
    });
  }

  #getUp = (): void => {
    if (this.valid && !this.isOver) this.mapController.getUp();
  };

  // Leaving

  /** The player asks for it; whoever closes all views does not. */
  override close(_event?: unknown, force: unknown = true): void {
    // A call without arguments counts as forced and leaves at once. After the boss's fall there is
    // no question either.
    if (force || this.isOver) this.exit();
    else this.#stopAsking = askToLeave(() => this.valid && this.exit());
  }

  exit(): void {
    // Must run before #leave only tells the rest of the game; the server hears of leaving here,
    // and only while the boss stands.
    if (!this.isOver) void gameApi.bossApi.crosswildBossHandlerquit();
    playerData.wildBossData.setBossChallengeTimeCache(this.row.id, this.isOver ? 0 : getSecond());
    this.#leave();
  }

  /** The place is no longer there for the player. Whether the boss has fallen, the server says. */
  #kicked = (hasFallen: boolean, wasAway: boolean): void => {
    // The rewards lead out.
    if (this.#hasClaimed || (this.isOver && !wasAway)) return;
    if (hasFallen) {
      // Set before claim, or goOn would not show the reward. A player who was away gets here even
      // if the fall was already known, and so asks again.
      this.isOver = true;
      void this.claim();
      return;
    }
    this.viewManage.showTips(`${wasAway ? '离开太久，' : ''}已退出首领战场`);
    // Skips exit, so no quit is sent for a place the player has already lost.
    this.#leave();
  };

  #leave(): void {
    if (this.#hasEnded) return;
    this.#hasEnded = true;
    setLocalStorage(IN_ROOM, '0');
    this.#reborn?.close();
    playerData.wildBossData.isInBossMap = false;
    // The inherited close is called because the one here would ask or exit again.
    super.close();
  }

  // Buttons

  onclickRecord(): void {
    this.viewManage.open('view/wild_boss/record', view => view.init());
  }

  onclickPreview(): void {
    this.viewManage.open('view/wild_boss/preview', view => view.init(this.row.id, this.bossData?.players));
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.wild_boss_map);
  }
}
