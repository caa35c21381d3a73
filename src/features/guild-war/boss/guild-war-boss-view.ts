/*
 * Shows the boss of the day, the damage of both guilds and a ranking, and leads into the fight.
 * Opening the view starts the countdown and the loading of the model, and `refresh` fetches the
 * figures. A fight goes from `onClickFight` through `fightWarBoss` to `#report`, which sends the
 * damage, shows the reward and refreshes. Tries and best damage are kept from the last reply that
 * told them.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { changeNumToK, showCommonReward, timeConvert } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { GuildBuildRankItem } from '../building/guild-war-build-rank-view';
import { loadBossOfToday } from './boss-of-today';
import { fightWarBoss } from './guild-war-boss-new-fight-view';

const SIZE = 140;

/** The boss of a war day: whose guild has dealt more damage fights with higher spirits in the evening. */
export class GuildWarBossView extends FullScreenView {
  model = ref(Node);
  time = ref(Label);
  tries = ref(Label);
  best = ref(Label);
  ownHurt = ref(Label);
  theirHurt = ref(Label);
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  empty = ref(Node);
  btnFight = ref(Node);
  #list: XScrollView | null = null;
  #count = 0;
  #maxHurt = 0;

  async initView(): Promise<void> {
    sysData.sysGuildWar.setBossInfoTips(1);
    const left = () => playerData.guildWar.getChallengeBossLeftTime();
    countDown(this.time, left, seconds => (seconds > 0 ? `${timeConvert(seconds)}后消失` : '首领已经离开'));
    // Not awaited, so the figures don't have to wait for the model.
    void this.#loadModel();
    await this.refresh();
  }

  async #loadModel(): Promise<void> {
    const model = await loadBossOfToday();
    // If the view was closed during the load, nobody else holds the model, so it is destroyed
    // here.
    if (!this.valid) model?.destroy();
    else if (model) {
      model.setScale(SIZE);
      this.model.addChild(model);
    }
  }

  override async refresh(): Promise<void> {
    // Asked together, but each reply is used by itself: where one is missing, the others still
    // show and its old figures stay.
    const [info, hurt, rank] = await Promise.all([
      gameApi.ask(GameRoute.area_guildWarHandler_onBossInfo, {}),
      gameApi.ask(GameRoute.cross_crossGuildWarHandler_onHurtInfo, {}),
      gameApi.ask(GameRoute.area_guildWarHandler_onHurtRank, {}),
    ]);
    if (!this.valid) return;
    if (info) this.#take(info);
    if (hurt) {
      this.ownHurt.text = changeNumToK(hurt.l_hurt ?? 0, 1);
      this.theirHurt.text = changeNumToK(hurt.r_hurt ?? 0, 1);
    }
    if (!rank) return;
    const { list = [] } = rank;
    this.empty.active = list.length === 0;
    // Made at the first ranking and used again by later refreshes, which only change the rows.
    this.#list ??= new XScrollView(this.scrView);
    this.#list.showRows(list, this.prefItem, GuildBuildRankItem, (row, entry, i) =>
      row.setData(i + 1, entry, '伤害：'),
    );
  }

  #take({ count = 0, maxHurt = 0 }: { count?: number; maxHurt?: number }): void {
    this.#count = count;
    this.#maxHurt = maxHurt;
    // Reads `#left`, so the count has to be stored first.
    this.tries.text = `今日次数：${this.#left}/${this.#most}`;
    this.best.text = `最高伤害：${changeNumToK(maxHurt, 1)}`;
  }

  get #most(): number {
    return sysData.sysGuildWar.guilWardParameter.BossTimes;
  }

  get #left(): number {
    // Never below 0: with 3 tries allowed and 4 counted it is 0, not -1.
    return Math.max(0, this.#most - this.#count);
  }

  async onClickFight(): Promise<void> {
    // Checked at the click, since the boss can leave while the view stays open.
    const isThere = playerData.guildWar.getChallengeBossLeftTime() > 0;
    if (!isThere || this.#left === 0) {
      viewManage.showTips(isThere ? '今天的挑战次数已用完' : '首领已经离开，明天再来吧');
      return;
    }
    const info = await gameApi.ask(GameRoute.area_guildWarHandler_onBossFight, {});
    if (!info) return;
    // Must come before the fight, which shows the best damage from this very reply.
    this.#take(info);
    await fightWarBoss(this.#maxHurt, hurt => void this.#report(hurt));
  }

  async #report(hurt: number): Promise<void> {
    const route = GameRoute.area_guildWarHandler_onWarBossFight;
    // `request` and not `ask`, because the outcome matters: only a refusal gets the message about
    // a broken fight.
    const result = await gameApi.request(route, { hurt: Math.floor(hurt) });
    const reply = replyOf(result);
    if (reply) {
      // Paid out even if the view has been closed meanwhile; only the refresh at the end needs it.
      void playerData.bag.resultData(reply.rewards);
      showCommonReward(reply.rewards ?? []);
      // He may have taken a call in between.
    } else if (outcomeOf(result) === 'refused')
      showErrorTips(result.data?.errorCode, '战斗中断太久，本次伤害未计入');
    if (this.valid) await this.refresh();
  }

  onClose(): void {
    this.close();
    tellRed(RedPointType.guild);
  }
}
