/*
 * Shows the floors around the player's progress and runs the climb, by fight or by crushing. The
 * number of cleared floors decides which floors show, which button is active and what comes next.
 * A fight goes through visits, which calls getReward; a crush gives its reply straight back. Both
 * end in the window for a passed floor, whose next button starts the following climb, so the loop
 * goes on from there. Events about finished copies cause a fresh drawing of the floors.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { Vec3 } from '#engine/vec3';
import type { CopyEndReply } from '#features/copies/copy-api';
import type { CopyHelper } from '#features/copies/fight/copy-fight';
import { CopyVisits } from '#features/copies/fight/copy-visits';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { setNodeGray, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { clearedFloors, firstShown, hasNextFloor, markSeen, towerRow } from './floors';
import { PataFloor } from './pata-floor';
import { towerRules } from './tower-fight';

const { CopyTypeTower } = CopyType;

/** The climb of the tower, floor by floor. */
export class CopyPataView extends FullScreenView {
  /** The lowest first. */
  floors = refs(PataFloor);
  autoToggle = ref(Toggle);
  autoLock = ref(Label);
  btn_challenge = ref(Node);
  btn_crush = ref(Node);
  btn_fund = ref(Node);
  readonly fid = CopyTypeTower;
  readonly fundId = 10_003;
  /** One floor follows the other. */
  isAutoChallenge = false;
  /**
   * The arrow function keeps this view as the owner of getReward when visits calls it.
   */
  readonly visits = new CopyVisits(
    CopyTypeTower,
    (reply, fight, from) => this.getReward(reply, fight, from),
    true,
  );

  override onLoad(): void {
    // Comes before the red dot is told to update, so that the update can take it into account.
    markSeen();
    tellRed(RedPointType.arena);
    watchDots(this, this.refreshFundRed);
    overallEventTarget.on('CopyEndEvent', this.#changed, this);
    // The player follows the call to a wild boss.
    overallEventTarget.on('WildBossSubscribeClick', this.close, this);
    this.#refresh();
  }

  /**
   * The redraw is put off by the scheduler and does not run within the event itself.
   */
  #changed = (): void => this.scheduleOnce(this.#refresh);

  #refresh = (): void => {
    this.refreshLevel();
    void this.refreshPlayers();
    this.refreshFundRed();
  };

  refreshLevel(): void {
    const { copyLevelRefs: rows } = towerRow();
    const cleared = clearedFloors();
    const first = firstShown(cleared, rows.length);
    // The list of floors ends at the top of the tower; a place beyond it gets no row.
    for (const [i, floor] of this.floors.entries()) floor.setFloor(rows[first + i], first + i, cleared);
    this.refreshButton();
  }

  refreshButton(): void {
    const { EternalTowerAuto } = sysData.sysCopy.copyParamRef;
    // The floor named by the parameter is enough: with 50, the switch opens at 50 cleared floors.
    const isOpen = clearedFloors() >= EternalTowerAuto;
    this.autoLock.node.active = !isOpen;
    this.autoLock.text = `通关第${EternalTowerAuto}关解锁`;
    setNodeGray(this.autoToggle.node, !isOpen);
    this.btn_crush.active = this.visits.checkCurrLevelCanCursh(clearedFloors() + 1);
    // Exactly one of the two buttons shows, depending on whether the next floor can be crushed.
    this.btn_challenge.active = !this.btn_crush.active;
  }

  /** Who has come as far as the floors that show. */
  async refreshPlayers(): Promise<void> {
    const count = towerRow().copyLevelRefs.length;
    const first = firstShown(clearedFloors(), count);
    // Asks for up to three floors. Floor 0 has no players to ask for, and the third is left out
    // when it reaches the count. With 100 floors, a first of 0 asks for 1 and 2, and a first of 98
    // asks for 98 and 99.
    const ids = [first, first + 1, first + 2].filter((id, i) => id > 0 && (i < 2 || id < count));
    const reply = await gameApi.ask(GameRoute.area_areaHandler_getTownPlayers, { ids });
    // The view may have closed or moved on to other floors during the wait; the answer would then
    // put players on the wrong ones.
    if (!reply || !this.valid || first !== firstShown(clearedFloors(), count)) return;
    // Before the first floor the player himself stands.
    const standing = (floor: number) =>
      floor === 0 ? playerData.getPlayerShow() : reply.levelToPlayer?.[floor];
    for (const [i, floor] of this.floors.entries()) floor.setPlayer(standing(first + i));
  }

  // The fund for climbers

  refreshFundRed = (): void => {
    showRedPoint(this.btn_fund, playerData.activityRechargeData.checkFundRed(this.fundId));
  };

  onclickFund(): void {
    sysData.sysFuncOpen.goHome(Functions.GROWTH_FUND, this.fundId);
  }

  // Climbing

  onclickAuto(): void {
    const { EternalTowerAuto } = sysData.sysCopy.copyParamRef;
    if (clearedFloors() < EternalTowerAuto) {
      // The switch has already turned by itself, so it is turned back.
      this.autoToggle.checked = false;
      viewManage.showTips(this.autoLock.text);
    }
    // Read from the switch after the check above, so the field is false for a refused tap as well.
    this.isAutoChallenge = this.autoToggle.checked;
  }

  /**
   * Tells the player why he cannot climb. Both ways of climbing ask this first, so the floor after
   * the cleared ones is known to exist when they go on.
   */
  #mayClimb(): boolean {
    if (this.visits.isInWar) viewManage.showTips('正在挑战');
    else if (!hasNextFloor()) viewManage.showTips('敬请期待');
    else return true;
    return false;
  }

  async startFight(): Promise<void> {
    if (!this.#mayClimb()) return;
    // Taken once, so that the challenge and its rules are for the same floor.
    const floor = clearedFloors() + 1;
    await this.visits.challenge(floor, () => towerRules(floor));
  }

  async onClickCrushCB(): Promise<void> {
    if (!this.#mayClimb()) return;
    const reply = await this.visits.crush(clearedFloors() + 1);
    // Without a reply there is no window, and so no next climb.
    if (reply) this.#showPassed(reply);
  }

  async getReward(reply: CopyEndReply, fight: CopyHelper, from: Vec3): Promise<void> {
    // The rewards must have dropped before the fight ends and the window opens.
    await fight.dropRewards(reply.totalRewards ?? [], from);
    // The interface is hidden until then.
    fight.end();
    this.#showPassed(reply);
  }

  #showPassed({ maxLevel = 0, baseRewards = [] }: CopyEndReply): void {
    // The floors count from 1, so with 100 rows a maxLevel of 100 leaves no next one.
    const hasNext = maxLevel < towerRow().copyLevelRefs.length;
    // Decided for the floor after the one just passed. The text of the button and the action
    // behind it both use this value, so they agree.
    const isCrushed = this.visits.checkCurrLevelCanCursh(maxLevel + 1);
    const { EternalTowerAutoCD } = sysData.sysCopy.copyParamRef;
    // Above the last floor it leads to the tip that there is no further one.
    const totalTime = this.isAutoChallenge ? EternalTowerAutoCD : 0;
    // The fields of the reply may be missing, but the window gets them filled, with 0 in their
    // place.
    const rewards = baseRewards.map(({ itemId = 0, amount = 0 }) => ({ itemId, amount }));
    viewManage.open(DRD.viewObject.commonPassSuccess, view => {
      view.init({ maxLevel, rewards, totalTime }, () => {
        // The window can outlive this view, and then no further climb begins.
        if (this.valid) void (isCrushed ? this.onClickCrushCB() : this.startFight());
      });
      view.txtNextBtn.text = isCrushed ? '碾压下一层' : '下一层';
      if (!hasNext) view.hideNext();
    });
  }
}
