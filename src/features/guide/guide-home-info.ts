import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { optional } from '#engine/refs';
import { CCError } from '#startup/cc-log';
import { localTime } from '#startup/clock';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { Greeting, greetings } from '#ui/home/greetings';
import { HomeView } from '#ui/home/home-view';
import { HomeInfo } from '#ui/home/info/home-info';
import { isSkipGuide, PET_POOL } from '#ui/home/info/weak-guides';
import { HomeGuide } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';
import { EquipView } from '../equipment/screen/equip-view';
import { FightType } from '../stages/main-line/driver/fight-type';
import type { LevelBattle } from '../stages/main-line/driver/level-battle';
import { guideMask, pointAt } from './guide-mask';
import { type Introduction, introductions, isOpen } from './introductions';
import { NewPlayerDialog } from './new-player-dialog';

/** Seconds without a touch after which a beginner is shown the way, and the task after which he is none. */
const IDLE = 8;
const LAST_BEGINNERS_TASK = 14;

const stepOf = (key: number) => playerData.guideData[key] ?? 0;

/** Decides what the player is shown on the home screen: the first guide of a chain that applies. */
export class GuideHomeInfo extends HomeGuide {
  /** Sends the hero out. */
  nodeTaoguan = optional(Node);
  nodeTask = optional(Node);
  /** Moves while the reward of the task can be taken. */
  iconAnima = optional(Node);
  nodeShop = optional(Node);
  nodeShilian = optional(Node);
  nodeJjc = optional(Node);
  nodeRole = optional(Node);
  nodePet = optional(Node);
  nodeAuto = optional(Node);
  nodeGuild = optional(Node);
  nodePark = optional(Node);
  skillNode = optional(Node);
  afkFarmingNode = optional(Node);
  titleNode = optional(Node);
  qhLvNode = optional(Node);
  homeView: HomeView | null = null;
  /** The last touch after which the way was shown, in seconds. */
  time = -1;
  /** The start of the home screen is over. */
  #hasBegun = false;
  /** Something covered the home screen. */
  #wasAway = false;

  override start(): void {
    this.homeView = this.getComponent(HomeView);
    this.#info!.guanzi_node = this.node.getComponentInChildren(EquipView)?.boxButton ?? null;
    this.schedule(this.#watch, 1);
    overallEventTarget.on('BackHome', this.#comeBack, this);
  }

  /** In the next frame, unless another view is on its way: drops that wait come after the guide. */
  #comeBack = (): void => {
    this.#wasAway = true;
    this.scheduleOnce(() => this.#watch());
  };

  get #isFree(): boolean {
    const mask = guideMask();
    // What is still loading will lie over the place, too.
    const isCovered =
      viewManage.getTopView() !== this.homeView ||
      viewManage.shortLoadView.node.active ||
      this.homeView?.equipView?._inOpenningBox ||
      this.#info?.menu.node.active;
    // It leads to what is new once the player knows of that.
    if (greetings.has(Greeting.opened)) return false;
    return !isCovered && !mask?.isGuide && mask?.canClick !== false;
  }

  get #info(): HomeInfo | null {
    return this.getComponent(HomeInfo);
  }

  get #soulNode(): Node | null {
    return this.node.getComponentInChildren(EquipView)?.showEntrance(Functions.SOUL_SPRITES) ?? null;
  }

  get #isBeginner(): boolean {
    return (playerData.role.getMainTask()?.taskid ?? Number.POSITIVE_INFINITY) <= LAST_BEGINNERS_TASK;
  }

  get isTeaching(): boolean {
    return this.#isBeginner && !isSkipGuide();
  }

  /** The first fight leads to the first drop, and that leads on. */
  get #isFirstFight(): boolean {
    return stepOf(GuideType.First) === 3 && this.#driver?.isFight === true;
  }

  get #driver(): LevelBattle | null {
    return (this.homeView?._levelBattle as LevelBattle | null | undefined) ?? null;
  }

  /** The player fights a boss, or is told that he has won. */
  get #isBossFight(): boolean {
    const driver = this.#driver;
    return driver?.isFight === true && (driver.ff.fType === FightType.boss || driver.bosses.isVictory);
  }

  /** Whoever comes back to the home screen is led on; beginners who rest are shown what there is to do. */
  #watch = (): void => {
    if (!this.#hasBegun || this.#isBossFight) return;
    const isBack = this.#wasAway;
    this.#wasAway = !this.#isFree;
    if (this.#wasAway) return;
    const { lastClickTime } = playerData;
    const isResting = localTime() / 1000 - lastClickTime >= IDLE;
    if (this.#isFirstFight) {
      if (isResting) this.#driver?.guide?.exGuide1_1();
      return;
    }
    if (isBack) this.exGuide();
    const hasReward = isBack && this.iconAnima?.activeInScene;
    if (!this.#isBeginner || this.time === lastClickTime || !(isResting || hasReward)) return;
    this.time = lastClickTime;
    this.exGuideTask();
  };

  exGuide(): void {
    this.#hasBegun = true;
    if (playerData.isReview || isSkipGuide() || !this.#isFree) return;
    const introduce = (key: keyof typeof introductions) => () => this.#introduce(key);
    const chain: (() => boolean)[] = [
      () => this.exGuide1(),
      introduce(GuideType.UpLevel),
      () => this.exGuide3(),
      () => this.exGuide4(),
      () => this.exGuide3_5(),
      () => this.exGuide4_5(),
      introduce(8),
      introduce(GuideType.Guanzifuben),
      introduce(GuideType.Zidong),
      introduce(GuideType.gonghui),
      introduce(GuideType.Park),
      introduce(19),
      introduce(20),
      introduce(GuideType.pata),
      introduce(22),
      introduce(GuideType.lhkj),
      introduce(GuideType.towerDefend),
      introduce(GuideType.TFGame),
      () => this.exGuide28(),
      introduce(GuideType.AFKFarming),
      introduce(GuideType.EternalNight),
      introduce(31),
      introduce(GuideType.Shilian),
    ];
    if (!chain.some(check => check())) overallEventTarget.emit('GuideStrengMsg');
  }

  setData(key: number, step: number): void {
    playerData.setGuideData(key, step);
  }

  #introduce(key: keyof typeof introductions): boolean {
    const { opens, node, desId, when, goesOn, step = 1 }: Introduction = introductions[key];
    const isKnown = stepOf(key) > (goesOn ? 1 : 0);
    if (isKnown || !opens.every(isOpen) || when?.() === false) return false;
    const tapped = () => {
      if (step > 0) this.setData(key, step);
    };
    return pointAt(this[node], { desId, tapped });
  }

  /** The first steps of all: out into the field, then the reward of the first task. */
  exGuide1(): boolean {
    const step = stepOf(GuideType.First);
    if (!this.nodeTaoguan || step > 3) return false;
    if (step === 3) {
      if (!this.iconAnima?.activeInScene) return false;
      return pointAt(this.nodeTask, { desId: 102, tapped: () => this.setData(GuideType.First, 4) });
    }
    this.setData(GuideType.First, 3);
    void this.#welcome();
    pointAt(this.nodeTaoguan, { desId: 139 });
    return true;
  }

  /** The dialogue lies over the guide, which has to wait. */
  async #welcome(): Promise<void> {
    const mask = guideMask();
    if (mask) mask.canClick = false;
    await this.loadNewPlayerDialog();
    if (mask) mask.canClick = true;
  }

  exGuide3(): boolean {
    if (stepOf(GuideType.Skill) >= 2 || !this.nodeShop?.active) return false;
    if (![Functions.SUMMON, Functions.SKILL_SUMMON, Functions.SKILLS].every(isOpen)) return false;
    playerData.guideData[GuideType.Skill] = 1;
    return pointAt(this.nodeShop, { desId: 104, tapped: () => this.setData(GuideType.Skill, 1) });
  }

  exGuide4(): boolean {
    if (stepOf(GuideType.Pet) >= 2 || !this.nodeShop?.active) return false;
    if (![Functions.SUMMON, Functions.PET_SUMMON].every(isOpen)) return false;
    if (playerData.pet.getIScheme().some(({ id }) => id > 0)) return this.#passOver(GuideType.Pet, 4);
    playerData.guideSummonType = PET_POOL;
    return pointAt(this.nodeShop, { desId: 109, tapped: () => this.setData(GuideType.Pet, 1) });
  }

  /** The drawn skills are deployed next; their own views lead on from step 4. */
  exGuide3_5(): boolean {
    const step = stepOf(GuideType.Skill);
    if (step < 2 || step > 3 || !isOpen(Functions.SKILLS)) return false;
    const { sysSkill } = sysData;
    const best = sysSkill.bestOwned(sysSkill.getSkillActive(playerData.getRoleId()));
    if (best.every(id => playerData.skill.isFightOn(id))) return this.#passOver(GuideType.Skill, 5);
    return pointAt(this.skillNode, { desId: 105, tapped: () => this.setData(GuideType.Skill, 4) });
  }

  exGuide4_5(): boolean {
    if (stepOf(GuideType.Pet) !== 2 || !isOpen(Functions.PETS)) return false;
    if (!sysData.sysPet.isRedTitle().used) return this.#passOver(GuideType.Pet, 4);
    return pointAt(this.nodePet, { desId: 110, tapped: () => this.setData(GuideType.Pet, 3) });
  }

  exGuide28(): boolean {
    if (!isOpen(Functions.SOUL_SPRITES) || stepOf(GuideType.SoulGame) !== 0) return false;
    const { extendcontent } = this.#info ?? {};
    for (const node of [extendcontent, this.homeView?.subscribeNode]) if (node) node.active = false;
    const tapped = () => {
      this.homeView?.initSubscribe();
      this.scheduleOnce(() => this.setData(GuideType.SoulGame, 1));
    };
    if (pointAt(this.#soulNode, { tapped })) return true;
    this.homeView?.initSubscribe();
    return false;
  }

  /** The player has found the way by himself. */
  #passOver(key: GuideType, step: number): false {
    this.setData(key, step);
    return false;
  }

  /** Points at what there is to do, and keeps nothing from being touched. */
  exGuideTask(): void {
    if (!this.#isFree || this.#isBossFight) return;
    pointAt(this.#driver?.isFight ? this.nodeTask : this.nodeTaoguan, { force: false });
  }

  /** False when there is no dialogue to show. */
  async loadNewPlayerDialog(): Promise<boolean> {
    const prefab = await resources.load('prefab', DRD.viewObject.new_player_dialog);
    if (prefab instanceof Error) {
      CCError('new_player_dialog:', prefab);
      return false;
    }
    // The game may have begun anew meanwhile.
    if (!this.valid) return false;
    const node = instanceOf(prefab);
    viewManage.setSysNodeParent(node);
    await new Promise<void>(resolve => {
      node.getComponent(NewPlayerDialog)!.finishCallBack = resolve;
      // The layer is cleared for others too.
      node.on('destroyed', resolve);
    });
    if (node.valid) node.destroy();
    viewManage.removeSysNode();
    return true;
  }
}
