import { FF } from '#battle/field/ff';
import { BossHpView } from '#battle/ui/boss-hp-view';
import { BossTipsView } from '#battle/ui/boss-tips-view';
import type { RoleObject } from '#battle/units/role-object';
import { rootOf } from '#engine/field/camera';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { optional, ref } from '#engine/refs';
import { screen } from '#engine/screen';
import type { Vec3 } from '#engine/vec3';
import { LOOK_CHANGES, PET_CHANGES } from '#state/event-groups';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { showPropSourceView } from '#state/utils';
import { greetings } from '#ui/home/greetings';
import { StageDriver } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';
import { EquipView } from '../../../equipment/screen/equip-view';
import { Curtain } from '../../fight/curtain';
import { Doors } from '../../fight/doors';
import type { FightDriver } from '../../fight/fight-driver';
import { FightLoading } from '../../fight/fight-loading';
import { FightPause } from '../../fight/fight-pause';
import { FightSpeed } from '../../fight/fight-speed';
import { HeroWalk } from '../../fight/hero-walk';
import { Turns } from '../../fight/turns';
import { FightGuide } from '../slots';
import { BattleSuccess } from '../strip/battle-success';
import { LevelBossCountDown } from '../strip/level-boss-count-down';
import type { LevelInHome } from '../strip/level-in-home';
import { LevelProgress } from '../strip/level-progress';
import { Decisions } from './decisions';
import { FightType } from './fight-type';
import { HeroUpkeep } from './hero-upkeep';
import { StageBosses } from './stage-bosses';
import { StageState } from './stage-state';
import { StageWaves } from './stage-waves';
import { StageWays } from './stage-ways';
import { Strikes } from './strikes';

/** Where the field begins, in design units from the lower edge of the screen. */
const FIELD_FOOT = 714;
/** Of the pictures that backdrops are made of, and from their lower edge to the hero's feet. */
const MAP_HEIGHT = 620;
const GROUND = 136;

/** After these the hero has other skills, or other levels of them. */
const SKILL_CHANGES = [
  'SkillUp',
  'SkillUsedAll',
  'SkillReduce',
  'SkillUsed',
  'SkillChangeGroup',
  'UpdateSkill',
] as const;

/**
 * The hero's way through the stages of the main line, in the upper half of the home screen: he sets out from the town,
 * fights waves and bosses, and comes home. Here is what the player taps and what reaches the fight from elsewhere; the
 * parts do the rest.
 */
export class LevelBattle extends StageDriver implements FightDriver {
  levelProgress = ref(LevelProgress);
  levelBossCountDown = ref(LevelBossCountDown);
  battleSuc = ref(BattleSuccess);
  bossTips = ref(BossTipsView);
  bossHpView = ref(BossHpView);
  swapMask = ref(Node);
  /** Tells that monsters are stronger than usual. */
  addNode = ref(Node);
  goHome = ref(Node);
  levelUpParitclePrefab = ref(Prefab);
  dropItemPrefab = ref(Prefab);
  doorBlue = ref(Prefab);
  doorRed = ref(Prefab);
  guide = optional(FightGuide);

  ff!: FF;
  /** The hero is in the field. */
  isFight = false;
  /** Automatic opening runs: the hero strikes by himself. */
  isAuto = false;

  // What all fights have
  readonly turns = new Turns(this);
  readonly pause = new FightPause(this, () => this.takeNewModel());
  readonly curtain = new Curtain(this, () => this.upkeep.renew());
  readonly walk = new HeroWalk(this);
  readonly doors = new Doors(this);
  readonly speed = new FightSpeed(this);
  readonly loading = new FightLoading(
    () => this.loadLevel(),
    () => this.#hasLoaded(),
  );

  // What the main line has
  readonly stage = new StageState(this);
  readonly upkeep = new HeroUpkeep(this);
  readonly strikes = new Strikes(this);
  readonly waves = new StageWaves(this);
  readonly bosses = new StageBosses(this);
  readonly ways = new StageWays(this);
  readonly decisions = new Decisions(this);

  get _levelInHome(): LevelInHome {
    return this.levelInHome as LevelInHome;
  }

  get isBusy(): boolean {
    // He may turn back as long as there are only waves.
    return this.isFight && (this.ff.B.length > 0 || !this.goHome.active);
  }

  get hasFallen(): boolean {
    return this.isFight && this.hero?.isAlive === false;
  }

  get hero(): RoleObject | null {
    return this.upkeep.unit;
  }

  get bossBt(): Node {
    return this._levelInHome.bossbtNode;
  }

  get flyWPos(): ReadonlyMap<number, Vec3> {
    return this._levelInHome.flyWPos;
  }

  override onLoad(): void {
    // Without a home screen there is nobody to fight.
    if (!this.levelInHome) return;
    this.ff = rootOf(this.node).getComponent(FF)!;
    const { ff, levelBossCountDown, bossHpView, addNode, goHome, battleSuc, bossTips } = this;
    for (const { node } of [levelBossCountDown, bossHpView]) node.active = false;
    for (const node of [addNode, goHome]) node.active = false;
    battleSuc.initState(false);
    bossTips.initState(false);
    levelBossCountDown.ff = ff;
    // Under the interface.
    ff.node.priority = -1;
    ff.node.active = false;
    this.isAuto = playerData.role.getAutoData().autoType;
    ff.needAtk = this.isAuto;
    this._levelInHome.playani1(this.isAuto);
    this.fitScreen();
    screen.on('resized', this.fitScreen);
    this.#wire();
    this.#listen();
    this.stage.getLevelInfo(() => {
      this.bosses.isTzBoss = this.stage.isBossDue;
    });
    this.initFF();
    this.speed.checkUnlockSpeedRedPoint({ type: RedPointType.fightSpeedUp });
  }

  override onDestroy(): void {
    screen.off('resized', this.fitScreen);
  }

  #wire(): void {
    const strip = this._levelInHome;
    strip.tzCb = () => this.onclickBoss();
    strip.autoCb = () => this.#switchAuto();
    if (strip.levelSkill) strip.levelSkill.startCb = () => this.onclickAtk();
    strip.levelSkill?.showHome(true);
  }

  #listen(): void {
    const { decisions, speed, upkeep } = this;
    const on = overallEventTarget.onFor(this);
    on('AttrChange', upkeep.flushMain);
    on('ChangeBuffEffect', () => upkeep.updateBuff());
    on('LevelUp', upkeep.levelUp);
    for (const event of SKILL_CHANGES) on(event, () => void upkeep.flushSkill());
    for (const event of LOOK_CHANGES) on(event, upkeep.changeSkin);
    for (const event of PET_CHANGES) on(event, upkeep.loadPet);
    on('SoulSpriteSwap', upkeep.soulSpriteSwap);
    on('SoulSpriteUpLv', upkeep.soulSpriteUpLv);
    on('SysError', this.sysError);
    on('flushStageId', this.flushStageId);
    on('onAutoFight', this.onLevelSkill);
    on('ShopEquipLock', decisions.offerDrops);
    on('BackHome', decisions.offerDrops);
    on('ViewObjectShow', decisions.viewOpened);
    on('ViewObjectClose', decisions.viewClosed);
    // No boxes open while the player watches a film.
    on('StopAutoBoxInVideoing', ({ open }) => this.pause[open ? 'hold' : 'release']('film'));
    on('UpdateRedPoint', speed.checkUnlockSpeedRedPoint);
  }

  // Loading

  /** The backdrop fills the upper half of the home screen: on a high screen it is larger, and its ground higher. */
  fitScreen = (): void => {
    const { mapCamera, mapNode } = this.ff;
    const size = Math.max(1, (screen.visibleHeight - FIELD_FOOT) / MAP_HEIGHT);
    const foot = FIELD_FOOT - screen.visibleHeight / 2;
    mapCamera.node.y = -(foot + GROUND * size) / mapCamera.scale;
    mapNode.setScale(size);
    mapNode.setPosition(0, foot + (MAP_HEIGHT / 2) * size);
  };

  initFF(): void {
    const { ff, waves } = this;
    ff.killCallback = waves.killCallback;
    ff.finishCallback = waves.finishCallback;
    ff.openOffsetx = false;
    this._levelInHome.playani(false);
    void this.loading.start();
  }

  /** False when the hero cannot be had. */
  async loadLevel(): Promise<boolean> {
    const { ff, speed, stage, upkeep, ways } = this;
    ff.pause = true;
    stage.initLevel();
    await ways.loadMap();
    if (!this.valid) return false;
    this.curtain.light();
    if (!(await upkeep.loadRole())) return false;
    await upkeep.flushSkill();
    if (!this.valid) return false;
    this._levelInHome.levelSkill?.setSkill(null);
    void upkeep.loadPet();
    speed.checkLevelBattleSpeedUp();
    return true;
  }

  /** Also when not all could be had. */
  #hasLoaded(): void {
    if (!this.valid) return;
    if (this.loading.isReady) {
      this.upkeep.changeSkin();
      this.takeNewModel();
      this.isHome();
    }
    this.decisions.offerDrops();
  }

  // Setting out

  /** The button of the fight: sends the hero out, or has him strike once more. Drops that wait come first. */
  onclickAtk(): void {
    const { decisions, isFight, loading, strikes, upkeep } = this;
    if (isFight && playerData.equip.getEquipSlot0().length > 0) decisions.showDrops();
    else if (strikes.boxes < 1) showPropSourceView(ItemIdStatic.ItemIdBox);
    else if (isFight) upkeep.setRoleUseSkill(true);
    else if (!loading.isReady) loading.whenReady(() => this.onclickAtk());
    else this.#setOut(() => this.beginWaves());
  }

  /** From the town he goes straight to the boss, who takes no boxes. */
  onclickBoss(): void {
    const { bosses, isFight, loading, ways } = this;
    if (isFight) bosses.onclickChallenge();
    else if (!loading.isReady) loading.whenReady(() => this.onclickBoss());
    else this.#setOut(() => ways._enterScene(() => bosses.onclickChallenge()));
  }

  #setOut(arrived: () => void): void {
    const { stage, ways } = this;
    // The answer at the start may have been lost.
    if (stage.bossId === 0) stage.getLevelInfo();
    ways.leaveHome(arrived);
    this.updateBossBt();
  }

  beginWaves(): void {
    this.ways._enterScene(() => {
      this.updateBossBt();
      this.ff.openOffsetx = true;
      this.waves.initEnemy();
      this.guide?.exGuide1_1();
    });
  }

  /** He stands in the town, ready to go. Who lets boxes open by themselves need not send him out. */
  isHome(): void {
    if (this.#mayLeave) greetings.whenSeen(() => this.valid && this.#mayLeave && this.onclickAtk());
  }

  get #mayLeave(): boolean {
    const { isAuto, isFight, loading, strikes } = this;
    return isAuto && strikes.boxes > 0 && !isFight && loading.isReady;
  }

  onclickGoHome(): void {
    if (this.isAuto) EquipView.instance?.autoRun.stop();
    this.ways.onclickBack();
  }

  // Fighting by himself

  #switchAuto(): void {
    const autoRun = EquipView.instance?.autoRun;
    if (this.isAuto) autoRun?.stop();
    else void autoRun?.drawBox();
  }

  /** Automatic opening was switched on or off. */
  onLevelSkill = (isOn: boolean): void => {
    this.isAuto = isOn;
    if (this.ff.fType !== FightType.boss) this.ff.needAtk = isOn;
    this.showAutomatic();
    this.isHome();
  };

  showAutomatic(): void {
    const strip = this._levelInHome;
    strip.playani(this.isAuto);
    strip.playani1(this.isAuto);
    strip.autoLabel.text = this.isAuto ? '停止自动' : '自动战斗';
  }

  /** The boss can be challenged at any time, once all waves have been cleared. */
  updateBossBt(): void {
    const { ff, isFight, stage } = this;
    const mayChoose = ff.node.active && ff.fType !== FightType.boss;
    this.bossBt.active = mayChoose && stage.isBossDue;
    this._levelInHome.autoNode.active = mayChoose && !stage.isBossDue;
    this._levelInHome.townBossNode.active = !isFight && stage.isBossDue;
  }

  // Changes from elsewhere

  /** Whatever of the hero waits to be changed, if the fight lets it. */
  takeNewModel(): void {
    const { ff, hero, isFight, loading, upkeep } = this;
    if (!loading.isReady || !upkeep.isOutdated) return;
    const isInWave = !ff.pause && ff.fType !== FightType.boss && ff.B.length > 0 && hero?.isAlive;
    if (!isFight) void loading.renew();
    // Otherwise the next darkness brings it, or the next wave.
    else if (upkeep.isUpdateSkin && isInWave) this.renewHero();
  }

  /** In the dark; then he goes on with what he was at. */
  renewHero(): void {
    const { curtain, pause, speed, turns, waves, ways } = this;
    pause.pauseField();
    turns.next();
    const enter = () => {
      ways._enterScene(() => {
        this.updateBossBt();
        speed.checkLevelBattleSpeedUp();
        waves.next();
      });
    };
    // The stage may have been passed just now.
    curtain.dark(() => void ways.loadMap().then(() => this.valid && enter()));
  }

  /** Nobody counts what happens without a connection. */
  sysError = (): void => this.pause.hold('connection');

  /**
   * The connection is back, or the player's stage has changed without a fight. In the field, the next door leads to the
   * new backdrop.
   */
  flushStageId = (): void => {
    this.pause.release('connection');
    // With the connection, the news of another career may have been lost.
    this.upkeep.changeSkin();
    this.stage.getLevelInfo(() => void (this.isFight || this.ways.loadMap()));
  };

  // Speed and difficulty

  setSpeedActive(): void {
    this.speed.setSpeedActive();
  }

  onclickTimeScale(): void {
    this.speed.onclickTimeScale();
  }

  onclickAdd(): void {
    viewManage.shortLoad('view/stages/level_attr_add', view => {
      view.show();
      view.setAttrAdd(this.stage.add);
    });
  }
}
