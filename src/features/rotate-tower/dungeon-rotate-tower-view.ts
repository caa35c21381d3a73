/*
 * Shows the boss of the current period with rewards, rank, tries and countdown, and carries a
 * challenge through from tap to result. Everything on the page is drawn from
 * `playerData.rotateTowerData` by `#refresh`, which runs on opening, after a fetch and when the
 * watched dots call it. A challenge sets a flag that holds `#refresh` back; the reply is stored
 * first, then replayed, then shown in the result view, and `init` lifts the flag. The ranking view
 * borrows functions of this page, so they are arrow fields bound to it.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { BossPortrait } from '#features/copies/bosses/boss-portrait';
import { DungeonPage } from '#features/copies/hub/dungeon-page';
import { showMatchServers } from '#features/copies/match-servers';
import type { RankEntry } from '#messages/records/player-show';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { CrossSystemType } from '#state/public-def/cross-server';
import type { ItemPair } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt, showRedPoint } from '#state/utils';
import type { TopList } from '#ui/common/ranks/common-d-rank-view';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { recordFF } from './replay';
import type { RotateTowerBossRow } from './rows';

/** Kind of its ranking among those across servers. */
const RANKING = 1;

/** How large its bosses stand there. */
const BOSS_SCALE = 120;

/** Seconds after the end of a period in which the next one has begun for sure. */
const LATE = 2;

const FRESH = '#4B4639';
const USED = '#e92d2d';

type FightReply = ReplyOf<'connector.pataHandler.onPataFight'>;

/** The page of the rotate tower: the boss of this period, and how far the player has come with him. */
export class DungeonRotateTowerView extends DungeonPage {
  portrait = ref(BossPortrait);
  bossName = ref(RichText);
  trait = ref(Label);
  countTxt = ref(RichText);
  rankTxt = ref(Label);
  endTxt = ref(Label);
  rewardTitle = ref(Label);
  rewards = ref(Node);
  item = ref(Prefab);
  challengeBtn = ref(Node);
  /**
   * The row on display, which is also the one that a challenge is taken to be against.
   */
  _config: RotateTowerBossRow | null = null;
  /**
   * Own entry from the latest answer of `getTopList`; until then `getSelfScore` gives 0.
   */
  _selfRankData: RankEntry | null = null;
  /**
   * True from the moment a challenge is sent until `init` runs again. Meanwhile a second tap does
   * nothing and the page keeps its old state.
   */
  _isClickChanllenge = false;

  override onLoad(): void {
    this.node.active = !!playerData.rotateTowerData.rotateTowerInfo;
    this.portrait.modelScale = BOSS_SCALE;
    watchDots(this, this.#refresh);
    this.schedule(this.#tick, 1);
  }

  /** What is known shows at once; since then the ranking, or all of it, may be another one. */
  initView(): void {
    this.init();
    void playerData.rotateTowerData.fetch().then(() => this.valid && this.#refresh());
  }

  /**
   * The flag has to fall first, or `#refresh` would return at once.
   */
  init(): void {
    this._isClickChanllenge = false;
    this.#refresh();
  }

  #refresh = (): void => {
    // What has come of the challenge shows after its fight.
    if (this._isClickChanllenge) return;
    // Without a row for the area, type and difficulty the whole page stays hidden.
    const { config } = playerData.rotateTowerData;
    this.node.active = !!config;
    if (config) this.refreshBossInfo(config);
  };

  refreshBossInfo(row: RotateTowerBossRow): void {
    const { rotateTowerData } = playerData;
    // 0 stands for no rank. No section begins that low, so at the top an unranked player sees an
    // empty list of rewards.
    const { selfRank = 0 } = rotateTowerData.rotateTowerInfo ?? {};
    this._config = row;
    this.bossName.text = `${row.name}<size=34><color=#d9721f>(${row.difficultyName})</color></size>`;
    this.trait.text = row.trait;
    this.rewardTitle.text = rotateTowerData.isAtTop ? '排行奖励' : '击杀奖励';
    const rewards = rotateTowerData.isAtTop ? this.getRankRewardRef(RANKING, selfRank) : row.rewards;
    showRows(this.rewards, this.item, rewards, PropItem, (cell, reward) => cell.setData(reward));
    this.rankTxt.text = selfRank > 0 ? `排名：${selfRank}` : '暂无排名';
    const { challengeNumbers } = sysData.sysRotateTower.rotateTowerConfigRef;
    const color = rotateTowerData.used === 0 ? FRESH : USED;
    this.countTxt.text = `挑战次数：<color=${color}>${rotateTowerData.left}</color>/${challengeNumbers}`;
    showRedPoint(this.challengeBtn, rotateTowerData.checkRotateTowerClgRed());
    // The first number of the first camp entry is the monster. If the camp is missing or empty,
    // both defaults lead to 0.
    const [[monster] = [0]] = sysData.sysMonster.findCampById(row.monster[0]!).Monstercamp ?? [];
    this.portrait.init(monster);
    // Called directly so that the countdown is right at once and not only with the next second.
    this.#tick();
  }

  #tick = (): void => {
    const { end = 0 } = playerData.rotateTowerData.rotateTowerInfo ?? {};
    const left = end - getSecond();
    this.endTxt.text = left > 0 ? `本期剩余：${getTimeTxt(left)}` : '本期已结束';
    // With an end at 1000 this passes at 1002. Equality, not "at most", keeps the later seconds
    // from fetching again; without any info `end` is 0 and the difference lies far below.
    if (left !== -LATE) return;
    void playerData.rotateTowerData.fetch().then(() => this.valid && this.#refresh());
  };

  // Fighting

  async onclickChallenge(): Promise<void> {
    const { rotateTowerData } = playerData;
    if (rotateTowerData.left <= 0) {
      viewManage.showTips('今日挑战次数已不足');
      return;
    }
    if (rotateTowerData.isSettling) {
      viewManage.showTips('在结算期间，五分钟后可进行挑战');
      return;
    }
    if (this._isClickChanllenge) return;
    // Set before the request goes out, since further taps can come while it is awaited.
    this._isClickChanllenge = true;
    const reply = await gameApi.copyApi.onPataFight();
    // Without a record there was no fight to show: nothing is stored or counted here, and the page
    // becomes usable again if it still exists.
    if (!reply?.record) {
      if (this.valid) this.init();
      return;
    }
    // Read before storing, because the new `diff` may turn `config` to another boss, while the
    // result has to name the one who was fought.
    const row = this._config!;
    // Stored ahead of the replay, so the try, the rewards and the progress count even if the
    // replay fails or the page is closed during it.
    this.#store(reply);
    try {
      await recordFF(reply.record, reply.award ?? []);
    } catch (error) {
      // It is decided, whether it can be shown or not.
      CCError('载入战斗失败', error);
    }
    overallEventTarget.emit('AbyssCopyEndFight');
    this.showResult(reply, row);
  }

  /**
   * Needs info that was fetched before. The order matters: `isAtTop` is asked after the new `diff`
   * is in place, and the dots are told last, when the count of fights has already gone up.
   */
  #store({ award = [], diff = 0, hurt = 0, selfRank = 0 }: FightReply): void {
    const { cycle, rotateTowerData } = playerData;
    const info = rotateTowerData.rotateTowerInfo!;
    cycle.updateData(CycleOperType.Day0_pata, rotateTowerData.used + 1);
    // The best damage is kept: after 500, a fight with 300 leaves 500. Rank and difficulty are
    // simply replaced.
    Object.assign(info, { diff, selfRank, hurt: Math.max(info.hurt ?? 0, hurt) });
    if (rotateTowerData.isAtTop) info.got = 1;
    void playerData.bag.resultData(award);
    tellRed(RedPointType.rotateTower);
  }

  showResult({ award = [], record }: FightReply, row: RotateTowerBossRow): void {
    // The best of the period, as `#store` has left it, not the damage of this fight alone.
    const { hurt = 0 } = playerData.rotateTowerData.rotateTowerInfo ?? {};
    viewManage.shortLoad(DRD.viewObject.dungeonRTResultView, view => {
      view.show();
      // Side 0 is the player's, and a record that names no winner counts as won by him.
      view.init(row, (record?.winSide ?? 0) === 0, hurt, award);
    });
    // Lifts the flag, so that the page now shows what the fight has changed.
    if (this.valid) this.init();
  }

  // Further views

  onclickBosses(): void {
    viewManage.shortLoad('view/rotate_tower/bosses', view => {
      void view.show();
      view.init();
    });
  }

  onclickRank(): void {
    viewManage.shortLoad(DRD.viewObject.commonDetailRankView, async view => {
      const { getRankRewardRef, getRewardRef, getSelfScore, getTopList, showRotateTowerServerList } = this;
      // Handed over before `show`, so that the view has its sources from the start. They are
      // called as members of that view, yet go on using this page's state.
      Object.assign(view, { getRankRewardRef, getRewardRef, getSelfScore, getTopList, unit: '伤害' });
      view.showServerList = showRotateTowerServerList;
      await view.show();
      view.title.text = '排行奖励';
      view.init(true);
    });
  }

  /** There are no guilds in it, whatever kind is asked for. */
  getTopList = async (_kind: number, first: number, last: number): Promise<TopList | undefined> => {
    const reply = await gameApi.copyApi.onRedisRank(RANKING, first, last);
    if (!reply) return undefined;
    const { list = [], selfInfo, selfRank, totalLen } = reply;
    this._selfRankData = selfInfo ?? null;
    // Scores arrive as text; one that is missing counts as 0.
    const entries = list.map(entry => ({ ...entry, value: Number.parseInt(entry.valueStr ?? '0', 10) }));
    return { list: entries, totalLen, selfRank };
  };

  getSelfScore = (): number => Number.parseInt(this._selfRankData?.valueStr ?? '0', 10);

  /**
   * Area 0 is asked for as long as nothing was fetched.
   */
  getRewardRef = () => {
    const { area = 0 } = playerData.rotateTowerData.rotateTowerInfo ?? {};
    return sysData.sysRotateTower.getRankRewardListByArea(area);
  };

  /**
   * Both ends of a section count, so rank 10 still falls into [4, 10]. A rank outside all sections
   * gets an empty list.
   */
  getRankRewardRef = (_kind: number, rank: number): readonly ItemPair[] =>
    this.getRewardRef().find(({ section: [first, last] }) => first <= rank && rank <= last)?.reward ?? [];

  showRotateTowerServerList = (): Promise<void> => showMatchServers(CrossSystemType.pata);
}
