/*
 * Shows the solo ladder as a scrolling list with the boss of the first rung at the gate, and
 * starts fights and sweeps. Opening, the daily clock event, the callback of a fight and a
 * successful sweep all redraw through `flushWildBossSV`, which builds the rungs anew. A cell
 * starts a fight by calling back `chanllengeManter` with its rung.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { showBoss } from '#features/wild-boss/boss-model';
import { SoloBossPanel } from '#features/wild-boss/hub/solo-boss-panel';
import { gameApi, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { decoded, showCommonReward } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { checkSweepIsOpen, type Rung, sortingSoloBossInfo, toSweep } from './rungs';
import { fightSoloBoss } from './solo-fight';
import { WildBossSoloItem } from './wild-boss-solo-item';

/** The ladder for those who fight alone, with the strongest boss that the player can challenge at the gate. */
export class WildBossSoloView extends SoloBossPanel {
  soloBossSV = ref(ScrollView);
  soloItemPrefab = ref(Prefab);
  soloSweepBtn = ref(Label);
  soloSweepBtnOpenTips = ref(Label);
  bossNode = ref(Node);
  bossName = ref(Label);
  #list: XScrollView | null = null;
  /** The boss at the gate, with whom the ladder begins. */
  #first = 0;

  override onLoad(): void {
    overallEventTarget.on('updateDayAlarmClock', this.flushWildBossSV, this);
    // One of the cards lets him sweep.
    overallEventTarget.on('UpdateActivityRecharge', this.#showSweep, this);
  }

  init(): void {
    this.flushWildBossSV();
  }

  flushWildBossSV = (): void => {
    const rungs = sortingSoloBossInfo();
    // Made on the first draw and kept; later draws only hand it new rows.
    this.#list ??= new XScrollView(this.soloBossSV);
    this.#list.showRows(rungs, this.soloItemPrefab, WildBossSoloItem, (item, rung) =>
      item.init(rung, this.chanllengeManter),
    );
    // Scrolls up and reloads the boss only when another boss leads the ladder, so an ordinary
    // redraw doesn't throw the player back to the top. `#first` starts at 0, so the first draw
    // counts as a change; an empty ladder leaves the gate as it is.
    if (rungs[0] && rungs[0].bossId !== this.#first) {
      this.#first = rungs[0].bossId;
      this.soloBossSV.scrollToTop();
      this.#showFirst(rungs[0]);
    }
    this.#showSweep();
    tellRed(RedPointType.wildBoss);
  };

  /**
   * Apart from the redraw, because a recharge changes only the button and its tip, not the rungs.
   */
  #showSweep = (): void => {
    const isOpen = this.checkSweepIsOpen();
    this.soloSweepBtn.text = isOpen ? '一键扫荡' : '解锁终身卡';
    this.soloSweepBtnOpenTips.node.active = !isOpen;
    this.soloSweepBtnOpenTips.text = `(${sysData.sysWildBoss.wildBossMainConfig.manBossSweepUnlockText})`;
  };

  #showFirst({ bossId }: Rung): void {
    // Without a row the id parses to NaN, and the name falls back to an empty text when no monster
    // is found.
    const { monsterId = '' } = sysData.sysWildBoss.getSoloBossConfigById(bossId) ?? {};
    const id = Number.parseInt(monsterId, 10);
    this.bossName.text = sysData.sysMonster.findMonsterById(id)?.name ?? '';
    void showBoss(id, this.bossNode);
  }

  checkSweepIsOpen(): boolean {
    return checkSweepIsOpen();
  }

  chanllengeManter = async ({ bossId }: Rung): Promise<void> => {
    // The view may be gone when the fight calls back, so it's asked whether it is still valid
    // before it redraws.
    await fightSoloBoss(bossId, () => this.valid && this.flushWildBossSV());
  };

  async onclickSweep(): Promise<void> {
    // The same button has two uses: as long as sweeping is closed it leads to the page of the card
    // that opens it.
    if (!this.checkSweepIsOpen()) {
      sysData.sysFuncOpen.goHome(Functions.LIFE_CARD);
      return;
    }
    // With nothing to sweep the player gets a tip and no request is sent.
    if (toSweep().length === 0) {
      viewManage.showTips('暂无关卡可扫荡');
      return;
    }
    const reply = replyOf(await gameApi.bossApi.requestSweepSoloBoss());
    if (!reply) return;
    // The use times are stored and the rewards shown even if the view was closed during the
    // request; only the redraw depends on it.
    playerData.soloBossUseTimes = decoded(reply.useTimes, {});
    if (this.valid) this.flushWildBossSV();
    showCommonReward(reply.rewards ?? []);
  }
}
