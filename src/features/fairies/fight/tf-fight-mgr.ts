/*
 * Runs a fight from the first monster of a wave to its victory or defeat. startWave() loads the
 * models and takes the fairies from the board, update() spends the time of the fight on energy and
 * on new monsters, and hits come in through onHit(), whose deaths lead by onDie() to the check for
 * the end of the wave. The numbers live in one RunInfo, which updateInfo() changes without telling
 * anybody; callers announce the change with tell(). Shots, monsters and effects find this
 * component through currentFight() and read its pause and speed from it.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { RunPause } from '#features/minigames/run-pause';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { BUNDLE, GridPlaceHelper } from '../board/grid-place-helper';
import { GridPlaceMapCom } from '../board/grid-place-map-com';
import { type RunInfo, setRunInfo } from '../state/run-info';
import { TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import type { ComingMonster } from '../state/tf-game-data';
import type { HitExtra } from './buffs';
import { currentFight, setCurrentFight } from './current-fight';
import { TFInfoType } from './events';
import { FightMarks } from './fight-marks';
import { Monsters } from './monsters';
import { RunEnd } from './run-end';
import { RunSaves } from './run-saves';
import { initChapterInfo } from './run-start';
import { TFBullet } from './tf-bullet';
import type { TFMonster } from './tf-monster';
import { TFSprite } from './tf-sprite';
import { TFSpriteBase } from './tf-sprite-base';

const { Hp, Shield, Damage, Exp, Boots, Gold } = TFInfoType;

/**
 * Asks for fractions, because onHit() adds them to 1: 0.2 turns 100 damage into 120.
 */
const term = (effect: TFTermEffectId) => TFFightTermMgr.instance.getTermEffect(effect, 0, true);
const tell = (...types: TFInfoType[]) => {
  for (const type of types) overallEventTarget.emit('TFUpdateInfo', type);
};

/** The numbers of a run, the monsters on the field, and what follows from hits and deaths. */
export class TFFightMgr extends Component {
  nodeBornPos = ref(Node);
  /** Fairies and monsters stand on it. */
  nodeField = ref(Node);
  readonly monsters = new Monsters(this);
  readonly saves = new RunSaves(this);
  /**
   * The fairies that take part in the wave, copied from the board when it starts. Hits, heals and
   * sums look here and not on the board.
   */
  sprites: Node[] = [];
  isFight = false;
  /** `run`: the player has to choose, or the run is decided. `leaving`: he is asked whether he means it. */
  readonly holds = new RunPause<'run' | 'leaving'>();
  /** Offers of terms that the player has yet to answer. */
  choices = 0;
  /**
   * Factor between real seconds and seconds of the fight: at 3, a frame of 0.02 counts as 0.06.
   */
  playTime = 1;
  isBootsUp = false;
  curChapter = 1;
  info!: RunInfo;
  /**
   * Seconds of the fight until the next monster comes.
   */
  refreshMonsterCD = 0;
  /**
   * Read by info.waveNum, the number of monsters that have come so far.
   */
  monsterWave: ComingMonster[] = [];
  readonly end = new RunEnd(this);
  /**
   * True while the models load, so that a second call cannot start the same wave twice.
   */
  #isStarting = false;

  static get instance(): TFFightMgr | null {
    return currentFight();
  }

  get marks(): FightMarks {
    return this.getComponent(FightMarks)!;
  }

  get board(): GridPlaceMapCom {
    return this.getComponent(GridPlaceMapCom)!;
  }

  override onLoad(): void {
    // Comes before #begin(), so that whatever is called from there can already find this fight.
    setCurrentFight(this);
    this.holds.followConnection(this);
    overallEventTarget.on('TFReset', this.onTFReset, this);
    this.nodeField.childOrder = 'priority';
    this.#begin();
  }

  override onDestroy(): void {
    // A later fight may have taken the place already; its entries must not be wiped.
    if (currentFight() === this) {
      setCurrentFight(null);
      setRunInfo(null);
    }
    this.monsters.clear();
  }

  setCurChapter(chapter: number): void {
    this.curChapter = chapter;
  }

  /** Goes on with the saved run, if there is one. Nothing of another run may remain. */
  #begin(): void {
    const { tfGameData } = playerData;
    const saved = tfGameData.getKVRecord('Info');
    // Terms go back to the saved state, as nothing chosen in another run may count in this one.
    TFFightTermMgr.instance.reset(tfGameData.getKVRecord('Term'));
    this.monsters.removeAllMonster();
    this.sprites = [];
    this.info = initChapterInfo(this.curChapter, saved);
    // A saved run can belong to another chapter than the one that was asked for, so the chapter is
    // taken from the result.
    this.curChapter = this.info.chapter;
    this.isFight = false;
    this.pause(false);
    this.choices = 0;
    this.isBootsUp = false;
    this.refreshMonsterCD = 0;
    this.playTime = tfGameData.playTime;
    setRunInfo(this.info);
    this.marks.nodeInfoContainer.active = false;
    this.saves.keep();
    // Without a saved run, the stored record of fairies is emptied too, or those of the run before
    // would stay in it.
    if (!saved) tfGameData.saveRecord(['SpriteRef'], {});
  }

  onTFReset(): void {
    this.#begin();
  }

  // What others ask

  getInfo(): RunInfo {
    return this.info;
  }

  getIsFight(): boolean {
    return this.isFight;
  }

  get isPause(): boolean {
    return this.holds.isHeld;
  }

  getIsPause(): boolean {
    return this.isPause;
  }

  getPlayTime(): number {
    return this.playTime;
  }

  getSprites(): readonly Node[] {
    return this.sprites;
  }

  getMonsters(): readonly TFMonster[] {
    return this.monsters.all;
  }

  getSprite(id: number): TFSprite | undefined {
    // Finds only fairies of the current or last wave; one that was put on the board since then
    // gives undefined.
    return unitIn(this.sprites, id) as TFSprite | undefined;
  }

  getMonster(id: number): TFMonster | undefined {
    return unitIn(this.monsters.nodes, id) as TFMonster | undefined;
  }

  getNode(id: number): Node | undefined {
    // Monsters are searched first, so an id must not be shared between a monster and a fairy.
    return (this.getMonster(id) ?? this.getSprite(id))?.node;
  }

  /** The fairies beside a cell. */
  getAroundTargets(index: number): Node[] {
    // The index -1 stands for no cell and has no neighbours.
    if (index === -1) return [];
    const cells = this.board.getMapSpriteIds();
    const ids = GridPlaceHelper.besides(index).map(cell => cells[cell] ?? 0);
    // One fairy may turn up in several neighbouring cells, so its id is taken once. Ids of 0 or
    // less are no fairies, and ids that are not in the wave drop out.
    return [...new Set(ids)].flatMap(id => (id > 0 ? (this.getSprite(id)?.node ?? []) : []));
  }

  /** Who stands lower hides who stands behind. */
  sortFieldSiblingIndex(): void {
    // A y of 120 gives -120 and a y of -30 gives 30, so the lower one ranks higher. Shots keep the
    // priority that they have.
    for (const node of this.nodeField.children)
      if (!node.getComponent(TFBullet)) node.priority = -Math.round(node.y);
  }

  // The clock

  override update(dt: number): void {
    const { info } = this;
    // Neither energy nor monsters move on between waves or while anything holds the run.
    if (!this.isFight || this.isPause) return;
    const seconds = dt * this.playTime;
    if (info.addBootsCD <= 0) {
      // Energy comes once for each second of the fight, and at most once in a frame.
      info.addBootsCD = 1;
      this.updateInfo(Boots, info.addBootsNum);
      tell(Boots);
    }
    info.addBootsCD -= seconds;
    if (this.isBootsUp) this.#drain(seconds);
    this.startMonsterWave(seconds);
  }

  #drain(seconds: number): void {
    // The use is reckoned by the second: at 10 a second, a frame of 0.06 takes 0.6. updateInfo()
    // stops at 0, and the next frame then ends the boost.
    if (this.info.boots > 0) {
      this.updateInfo(Boots, -this.info.useBottsNum * seconds);
      tell(Boots);
    } else this.setBoost(false);
  }

  /** One monster after the other comes. */
  startMonsterWave(seconds: number): void {
    const { info } = this;
    if (!this.isFight) return;
    // startWave sets this to 0, so the first monster comes with the first frame and the others
    // follow one period apart.
    if (this.refreshMonsterCD <= 0) {
      this.refreshMonsterCD = sysData.sysHalo.haloParameter.period;
      // False once all have come; the countdown then goes on without effect until the wave ends.
      const next = info.waveNum < info.waveMaxNum && this.monsterWave[info.waveNum];
      if (next) {
        info.waveNum++;
        this.monsters.add(next);
      }
    }
    this.refreshMonsterCD -= seconds;
  }

  // A wave

  /** All of its monsters are there before the first one comes: one that is missing could never be beaten. */
  async startWave(): Promise<void> {
    // Chapter and wave are noted before the wait, so that a change of the chapter can be noticed
    // after it.
    const { chapter, wave } = this.info;
    if (this.isFight || this.#isStarting) return;
    if (this.board.getOnFieldSprites().length === 0) {
      viewManage.showTips('先把精灵放到岛上吧');
      return;
    }
    this.#isStarting = true;
    const coming = playerData.tfGameData.getWaveMonsterRef(chapter, wave);
    // The set asks for each model only once, however many monsters share it.
    const isWhole = await this.monsters.load(new Set(coming.map(({ ref: { model } }) => model)));
    this.#isStarting = false;
    // Meanwhile the player may have left, taken the last fairy away, or begun to change the island.
    const { board } = this;
    if (!this.valid || chapter !== this.info.chapter || board.land.isEditMode) return;
    if (board.getOnFieldSprites().length === 0) return;
    if (isWhole) this.#startWave(coming);
    else viewManage.showTips('怪物没有加载成功，请稍后再来');
  }

  #startWave(coming: ComingMonster[]): void {
    const { info, marks } = this;
    this.monsters.restart();
    this.monsterWave = coming;
    Object.assign(info, { waveMaxNum: coming.length, waveNum: 0, killNum: 0 });
    // Must come before resetSprite(), whose sums run over this list. It is a copy, so later
    // changes of the board do not reach into the wave.
    this.sprites = [...this.board.getOnFieldSprites()];
    this.resetSprite();
    this.isFight = true;
    this.pause(false);
    this.refreshMonsterCD = 0;
    marks.nodeInfoContainer.active = true;
    const isBoss = coming.some(({ ref: { isBoss } }) => isBoss);
    if (isBoss) void audioManage.playOneShot('sound/sound_25');
    marks.showWarning(isBoss ? '首领来袭' : `第${info.wave}波`, isBoss);
    overallEventTarget.emit('TFStartFight', true);
    tell(Hp, Shield);
  }

  /** Everybody is fresh again. */
  resetSprite(): void {
    // Fairies are renewed first and summed up after that; the other way round, the totals would
    // show the old health.
    for (const node of this.board.getOnFieldSprites()) node.getComponent(TFSprite)!.initSprite();
    this.updateInfo(Hp, 0);
    this.updateInfo(Shield, 0);
  }

  pause(isPaused: boolean): void {
    // Only the hold named 'run' is touched here; a player who is being asked about leaving has a
    // hold of his own.
    if (isPaused) this.holds.hold('run');
    else this.holds.release('run');
  }

  setIsBootsUp(isOn: boolean): void {
    this.isBootsUp = isOn;
  }

  /** Attacks come twice as fast, as long as there is energy. */
  setBoost(isOn: boolean): void {
    // Switching on needs a fight and some energy, switching off is always allowed. A call that
    // changes nothing sends no event.
    if (isOn === this.isBootsUp || (isOn && (!this.isFight || this.info.boots <= 0))) return;
    this.setIsBootsUp(isOn);
    overallEventTarget.emit('TFBootsUp', isOn);
  }

  setPlayTime(speed: number): void {
    this.playTime = speed;
    // Stored as well, since #begin() reads the speed from there for the next run.
    playerData.tfGameData.setPlayTime(speed);
    overallEventTarget.emit('TFPlayTime');
  }

  // Numbers

  updateInfo(type: TFInfoType, value: number, extra?: number | { resetBoots: boolean }): void {
    // What the value means depends on the type. It is added for counters, damage, experience, gold
    // and energy, it replaces the advanced refresh wave, and it is ignored for health and shield,
    // which are summed up anew from the fairies.
    const { info } = this;
    const sum = (of: (unit: TFSprite) => number) =>
      this.sprites
        .flatMap(node => node.getComponent(TFSprite) ?? [])
        .reduce((total, unit) => total + of(unit), 0);
    const counters = {
      [TFInfoType.TermRefresh]: 'refreshTermCount',
      [TFInfoType.TermGetAll]: 'getAllTermCount',
      [TFInfoType.AdCount]: 'adCount',
      [TFInfoType.RefreshTime]: 'refreshTime',
      [TFInfoType.TermReviveTime]: 'termReviveTime',
    } as const;
    if (type === Hp) Object.assign(info, { hp: sum(unit => unit.hp), maxHp: sum(unit => unit.maxHp) });
    else if (type === Shield)
      Object.assign(info, { shield: sum(unit => unit.shield), maxShield: sum(unit => unit.maxShield) });
    else if (type === Damage) {
      // For damage, the extra argument has to be the type of the fairy, under which its share is
      // recorded beside the total.
      const kind = extra as number;
      info.damgeRecord[kind] = (info.damgeRecord[kind] ?? 0) + value;
      info.damage += value;
    } else if (type === Exp) this.#learn(value);
    else if (type === Boots) {
      const isReset = typeof extra === 'object' && extra.resetBoots;
      // Energy stays between 0 and its maximum: 95 and 10 more make 100 if that is the limit. A
      // reset takes the value as it is, without these bounds.
      info.boots = isReset ? value : Math.min(info.maxBoots, Math.max(0, info.boots + value));
    } else if (type === Gold) info.gold += Math.round(value);
    else if (type === TFInfoType.AdvancedRefreshWave) info.advancedRefreshWave = value;
    else if (type in counters) info[counters[type as keyof typeof counters]] += value;
  }

  /** One level at a time: what is left over counts with the next kill. */
  #learn(exp: number): void {
    const { info } = this;
    info.exp += exp;
    // At the highest level, experience still gathers but has no further effect.
    if (info.exp < info.maxExp || info.level >= info.maxLevel) return;
    info.level++;
    // Uses the old limit, so it has to come before the next line. With a limit of 50, 45 and 10
    // more make 55, which raises the level and leaves 5.
    info.exp -= info.maxExp;
    // A level without a row gets a limit that can never be reached, so no further level follows.
    info.maxExp = sysData.sysTFGame.getExpRef(info.level)?.exp ?? Number.POSITIVE_INFINITY;
    // Counted and held at once, while the view opens later, so the fight stands still in between.
    this.choices++;
    this.pause(true);
    // The same blow may fell the last monster of the chapter: then there is nothing left to choose for.
    this.scheduleOnce(() => {
      if (this.choices === 0) return;
      viewManage.loadWithin(BUNDLE, DRD.viewObject.tfTermSelectView, (view: ViewObject) => view.show());
    });
  }

  /** Terms that come with the last monster of a wave belong to the next one. */
  choiceMade(): void {
    this.choices--;
    // With several offers open, the run stays held until the last one is answered.
    if (this.choices > 0) return;
    this.pause(false);
    // The save at the end of the wave was made before this choice, so the term needs another one.
    if (!this.isFight) this.saves.saveAll();
  }

  // Hits

  onBulletHit(
    value: number,
    launchId: number,
    targetId: number,
    isCritical: boolean,
    extra?: HitExtra,
  ): void {
    this.onHit(value, launchId, targetId, isCritical, extra);
  }

  /**
   * Settles blows in both directions: shots on monsters arrive through onBulletHit(), blows on
   * fairies straight from the monster.
   */
  onHit(damage: number, attackerId: number, targetId: number, isCritical: boolean, extra?: HitExtra): void {
    const monster = this.getMonster(targetId);
    const target = monster ?? this.getSprite(targetId);
    // Someone struck twice in a frame may have fallen to the first blow; the second must not count
    // or kill again.
    if (!target || target.isDie()) return;
    // The bonuses are added up, not multiplied. With 0.02 for each of 5 fairies, 0.15 against a
    // boss and 0.2 from a debuff, the sum is 0.45, and 100 damage becomes 145. Fairies take the
    // plain damage.
    const more = monster
      ? term(TFTermEffectId.friend_num_damage_percent) * this.sprites.length +
        (monster.isBoss() ? term(TFTermEffectId.to_boss_damage_percent) : 0) +
        monster.getHurtAddPercent()
      : 0;
    const dealt = Math.round(damage * (1 + more));
    const place = target.getHitPoint();
    // Undefined if the attacker is no fairy of this wave; then nothing is added to the record.
    const type = this.getSprite(attackerId)?.getInfo()?.type;
    if (monster && type !== undefined) {
      this.updateInfo(Damage, dealt, type);
      tell(Damage);
    }
    this.marks.showEffect(place, 'hit');
    this.marks.showFightNum(dealt, place, isCritical, !!monster);
    // Comes after the record and the marks, since this blow may be the last one and change what
    // they are taken from.
    target.onHit(dealt, attackerId, extra);
    if (!monster) this.#tellHealth();
  }

  #tellHealth(): void {
    this.updateInfo(Hp, 0);
    this.updateInfo(Shield, 0);
    tell(Hp, Shield);
  }

  onHealing(value: number, casterId: number, targetId: number): void {
    const target = this.getSprite(targetId);
    // The fallen cannot be healed; only a revival brings them back.
    if (!target || target.isDie()) return;
    target.onHeal(value, casterId);
    this.marks.showEffect(target.getHitPointOffset(), 'heal', target.node);
    this.#tellHealth();
  }

  onAddShield(value: number, casterId: number, targetId: number): void {
    this.getSprite(targetId)?.onShield(value, casterId);
    this.#tellHealth();
  }

  onAddGold(value: number, from: Vec2): void {
    this.updateInfo(Gold, value);
    this.marks.fly('gold', from, this.nodeField);
    tell(Gold);
  }

  onAddBoots(value: number, from: Vec2): void {
    this.updateInfo(Boots, value);
    this.marks.fly('boots', from, this.nodeField);
    tell(Boots);
  }

  onRevive(_id: number): void {
    this.#tellHealth();
  }

  onDie(id: number, exp: number, isMonster: boolean): void {
    const { info } = this;
    if (isMonster) {
      info.killNum++;
      // Experience goes before the check for the end of the wave, so that a level won with the
      // last kill is already counted in choices when the chapter ends.
      this.updateInfo(Exp, exp);
      tell(Exp);
      this.checkIsWaveOver();
      return;
    }
    const revived = term(TFTermEffectId.revive);
    // The term works once: the counter goes up before the revival, and the next fairy to fall
    // leads to the check for defeat.
    if (revived !== 0 && info.termReviveTime < 1) {
      this.updateInfo(TFInfoType.TermReviveTime, 1);
      this.getSprite(id)?.onRevive(revived);
    } else this.checkIsFail();
  }

  // How a wave ends

  checkIsFail(): void {
    // A single fairy that still stands keeps the wave going.
    if (!this.isFight || this.sprites.some(node => !node.getComponent(TFSprite)!.isDie())) return;
    this.pause(true);
    this.#stopWave();
    this.end.lost();
  }

  #stopWave(): void {
    // From here on checkIsFail() and checkIsWaveOver() return early, so a wave cannot end twice.
    this.isFight = false;
    Object.assign(this.info, { waveNum: 0, killNum: 0 });
    this.marks.nodeInfoContainer.active = false;
    this.setBoost(false);
  }

  checkIsWaveOver(): boolean {
    const { info } = this;
    // Counts the fallen and not those that have come, so the last monster has to be beaten, not
    // just sent.
    if (!this.isFight || info.killNum < info.waveMaxNum) return false;
    this.#stopWave();
    void audioManage.playOneShot('sound/sound_8');
    // Reported with the number of the wave just won, so it has to come before the number goes up.
    void gameApi.tfGameApi.reqWaveThrough(info.chapter, info.wave);
    const isLast = info.wave >= info.maxWave;
    if (!isLast) info.wave++;
    const { roundMana } = sysData.sysHalo.haloParameter;
    this.updateInfo(
      Gold,
      roundMana + TFFightTermMgr.instance.getTermEffect(TFTermEffectId.get_gold_wave_end),
    );
    overallEventTarget.emit('TFStartFight', false);
    if (isLast) {
      // Offers that were counted but not yet shown are dropped; the callback planned in #learn()
      // sees 0 and opens no view.
      this.choices = 0;
      void this.end.passedChapter();
    } else {
      overallEventTarget.emit('TFWaveOver');
      // The number has gone up already: after wave 3 it is 4, and 3 is shown.
      this.marks.showWon(info.wave - 1, this.nodeField);
      // Saved after the new wave number and the gold are in, so that a run taken up again goes on
      // with the next wave.
      this.saves.saveAll();
      overallEventTarget.emit('TFUpdateAllInfo');
    }
    this.resetSprite();
    tell(Hp, Shield);
    return true;
  }

  /** The same wave begins anew. */
  reChallenge(): void {
    // Only prepares the field: the wave number is unchanged, and the fight itself starts again
    // with startWave().
    this.monsters.removeAllMonster();
    this.pause(false);
    this.resetSprite();
    this.updateInfo(Gold, GridPlaceHelper.ReChallengePayback);
    // Energy is set to its maximum, not added to.
    this.updateInfo(Boots, this.info.maxBoots, { resetBoots: true });
    tell(Gold, Boots, Hp, Shield);
    overallEventTarget.emit('TFStartFight', false);
    this.board.refreshNewSprite();
    this.saves.saveAll();
  }
}

/** Between two waves, some of the last one may have been merged and are gone. */
const unitIn = (nodes: readonly Node[], id: number): TFSpriteBase | undefined =>
  nodes.flatMap(node => node.getComponent(TFSpriteBase) ?? []).find(unit => unit.getId() === id);
