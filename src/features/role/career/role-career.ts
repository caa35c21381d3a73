/*
 * Shows the player's career on the hero screen and leads him on to the next one or back to the
 * first. initView redraws everything from playerData, both when the page is enabled and when a
 * career change or a new level is announced. The way on is decided in careerEvolve, which opens
 * the choice, the awakening page or a tip. The way back asks first, then lets the server reset the
 * career and brings the local state in line with its answer.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setNodeGray, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { pointAt } from '../../guide/guide-mask';
import { HeroPage, isPageOpen } from '../hero/hero-pages';
import { HeroView } from '../hero/hero-view';
import { RoleModuleView } from '../hero/role-module-view';
import { nextCareers } from '../sys-hero';
import { ActivityTitlesGuide, titleGuide } from '../title-guide';
import { becomeCareer, explainStay, forgetTalents } from './become-career';
import { ALL_STAMPS } from './career-data';
import { CareerView } from './career-view';

/** Rows of the window tips: for the free reset, and for those that cost something. */
const FREE_RESET = 1;
const PAID_RESET = 2;

/**
 * Key of this guide in guideData, where 1 means that it is due here.
 */
const GUIDE = 22;

const careerRow = (id: number) => sysData.sysHero.findByIdList(id);
const ownCareer = () => careerRow(playerData.getRoleId());
const ownLevel = () => playerData.role._roleData.level ?? 1;

/** The career has come to its end, and the player is old enough for the next one. */
export function canLeaveCareer(): boolean {
  // Stamps are not looked at here; careerEvolve asks for them separately when the next step is the
  // awakening.
  const row = ownCareer();
  return row !== undefined && ownLevel() >= row.lvMAX && nextCareers(row).length > 0;
}

/** The player's career, and the ways on and back. */
export class RoleCareer extends RoleModuleView {
  lvl_desc = ref(RichText);
  btn_rest = ref(Node);
  btn_up = ref(Node);
  btn_title = ref(Label);
  career_view = ref(CareerView);

  override onLoad(): void {
    overallEventTarget.on('CareerChangeSuccessCallBack', this.initView, this);
    overallEventTarget.on('LevelUp', this.initView, this);
  }

  override onEnable(): void {
    // Drawn first, so that the button is in its final state when a guide points at it.
    this.initView();
    this.setGuide();
    this.initGuide();
  }

  initView = (): void => {
    const career = playerData.getRoleId();
    const row = careerRow(career);
    if (!row) return;
    this.career_view.setData(career, ownLevel(), this.petView, false);
    // Career 1 is the beginning, so there is nothing to go back from.
    this.btn_rest.active = career > 1;
    const isNextAwakening = this.isCanAwakenState() && playerData.awakenData.isAllStampActive();
    this.btn_up.active = row.awakening !== 1;
    this.btn_title.text = row.awakening === 0 && isNextAwakening ? '前往觉醒' : '前往转职';
    this.lvl_desc.text = this.#wayOn();
    // Grey is only a look: a tap still reaches careerEvolve, which then tells the player what is
    // missing.
    setNodeGray(this.btn_up, !canLeaveCareer());
    this.updateRedPoint();
  };

  #wayOn(): string {
    const row = ownCareer();
    const next = nextCareers(row);
    if (!row || next.length === 0) return '';
    const word = next.some(id => this.isCanAwaken(id)) ? '觉醒' : '转职';
    // Green once the level is reached, red before: at level 79 of 80 the 79 is red.
    const color = ownLevel() >= row.lvMAX ? '#2f9e44' : '#dc3d33';
    return `等级到达${row.lvMAX}级即可${word}（<color=${color}>${ownLevel()}</color>/${row.lvMAX})`;
  }

  updateRedPoint(): void {
    showRedPoint(this.btn_up, playerData.awakenData.getCareerEvolveRedPoint());
  }

  /** It is the last of its family. */
  isCanAwaken(career: number): boolean {
    const row = careerRow(career);
    // Holds when nextCareers gives fewer careers than roleId lists, so an entry has been left out.
    return row !== undefined && nextCareers(row).length < row.roleId.length;
  }

  /** The next step is the awakening. */
  isCanAwakenState(): boolean {
    const row = ownCareer();
    const [next] = nextCareers(row);
    // Wants a single way on that leads to an awakened career; where the way branches this is
    // false.
    return row?.roleId.length === 1 && next !== undefined && careerRow(next)?.awakening === 1;
  }

  onClickButton(_event: unknown, action: string): void {
    if (action === 'reset') this.#askReset();
    else if (action === 'up') this.careerEvolve();
    else if (action === 'level')
      viewManage.open(DRD.viewObject.evolvePreview, view =>
        view.initData(playerData.getRoleId(), this.petView),
      );
  }

  careerEvolve(): void {
    if (canLeaveCareer()) {
      // An ordinary step needs the level alone. Before the awakening all stamps must be active
      // too; if they are not, the player is taken to the awakening page.
      if (!this.isCanAwakenState() || playerData.awakenData.isAllStampActive()) {
        viewManage.open(DRD.viewObject.careerEvolve, view =>
          view.initData(nextCareers(ownCareer()), this.petView),
        );
      } else if (this.petView instanceof HeroView && this.petView.showPagebyIndex(HeroPage.awaken)) {
        // The tip comes only if the page could be shown, since it speaks of the stamps to be seen
        // there.
        const level = ownCareer()?.lvMAX;
        viewManage.showTips(`角色升级${level}级，${ALL_STAMPS}个印记全部觉醒即可完成职业觉醒`);
      }
    } else if (this.isCanAwakenState()) {
      // Says so while the awakening is closed; later the grey button speaks for itself.
      isPageOpen(HeroPage.awaken, true);
    } else viewManage.showTips('未到达进阶等级');
  }

  // Back to the beginning

  #askReset(): void {
    const name = ownCareer()?.name ?? '';
    const [itemId, amount] = sysData.sysCareer.roleCfgRef.resetOccupation;
    // A status of 0 or less means that the next reset costs nothing, so the bag is checked only
    // above that.
    const isFree = playerData.role.resetStauts <= 0;
    if (!isFree && playerData.bag.getAmount(itemId) < amount) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(itemId)?.name}道具不足，无法进行重置！`);
      return;
    }
    // The values fill the text of the chosen row in order: the free one names the career only, the
    // paid one puts the amount before it.
    const values = isFree ? [name] : [amount, name];
    confirmByTips(isFree ? FREE_RESET : PAID_RESET, () => void this.resetCareer(), { values });
  }

  async resetCareer(): Promise<void> {
    const result = await gameApi.careerApi.resetCareer();
    // On failure nothing local has been touched yet, so the player stays what he was.
    if (result.code !== MsgCode.OK) {
      CCError('重置职业失败:', result);
      explainStay(result.data?.errorCode);
      return;
    }
    // Without a career in the answer he falls back to the first one.
    const { iCareer = 1, iResetStauts = 0, costList = [] } = result.data;
    void playerData.bag.resultData(costList);
    playerData.initCareerResetStatus(iResetStauts);
    // A new beginning has no careers behind it; takeHero takes an empty history as the sign of
    // one.
    playerData.initCareerZhuanZhi([]);
    becomeCareer(iCareer);
    viewManage.showTips('重置职业成功');
    await forgetTalents();
  }

  // Guides

  /** A task of the titles has led here. */
  setGuide(): void {
    if (titleGuide.guideId !== ActivityTitlesGuide.changeJob) return;
    // Cleared before pointing, so that enabling the page again does not repeat the hint.
    titleGuide.guideId = 0;
    pointAt(this.btn_up, { view: this.petView, force: false });
  }

  /** After the home screen has pointed out the hero, for the first time. */
  initGuide(): void {
    // Runs only from state 1. The 3 written below makes later calls stop at this line.
    if (playerData.guideData[GUIDE] !== 1) return;
    playerData.setGuideData(GUIDE, 2);
    playerData.guideData[GUIDE] = 3;
    pointAt(this.btn_up, { view: this.petView });
  }
}
