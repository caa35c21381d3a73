/*
 * Shows the state of a run around the board and handles its buttons. The figures come from the
 * TFFightMgr on the same node: TFUpdateInfo redraws the part it names through #follow, while a
 * reset, a wave start or a full update redraws everything through showAll. Between waves the
 * buttons start the wave or bring new fairies, after #mayLeave has looked at the tray; during a
 * wave they control boost, speed and the damage panel.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { watchVideo } from '#ui/widgets/video';
import { TFInfoType } from '../fight/events';
import { TFFightMgr } from '../fight/tf-fight-mgr';
import { TFGameCostReason } from '../save-keys';
import { OfferMode } from '../state/pieces';
import { TFFightTermMgr } from '../state/tf-fight-term-mgr';
import { ask } from './ask';
import { type ComingCamp, campsOf } from './grid-place-fight-view';
import { openTerms, openWave } from './open';
import { TFDamageRecordCom } from './tf-damage-record';
import { TFTermIconItem } from './tf-term-item';

const SPEEDS = [1, 2, 3];
/** Merge level from which on a fairy is missed. */
const PRECIOUS = 3;
const VIDEO = 1401;

/** Who comes with the next wave, and how many of them. */
export class ComingItem extends Component {
  icon = ref(Sprite);
  count = ref(Label);

  setData({ ref: { icon }, count }: ComingCamp): void {
    void setSprite(this.icon, icon);
    this.count.text = `x${count}`;
  }
}

/** The numbers around the board, and the buttons below it. */
export class TFMainFightInfoCom extends Component {
  sky = ref(Sprite);
  txtChapter = ref(Label);
  txtWave = ref(Label);
  txtLevel = ref(Label);
  pbExp = ref(ProgressBar);
  pbHp = ref(ProgressBar);
  txtHp = ref(Label);
  pbShield = ref(ProgressBar);
  txtShield = ref(Label);
  pbBoots = ref(ProgressBar);
  txtBoots = ref(Label);
  txtGold = ref(Label);
  /** Pays for the better offers. */
  comDiamond = ref(QuantityItem);
  txtCost = ref(Label);
  txtCostGold = ref(Label);
  nodeAdvanced = ref(Node);
  nodeAd = ref(Node);
  txtAd = ref(Label);
  /** Buttons between two waves, and during one. */
  beforeFight = ref(Node);
  duringFight = ref(Node);
  boostOn = ref(Node);
  /** The energy is full, and would be wasted. */
  boostReady = ref(Node);
  txtSpeed = ref(Label);
  speedRed = ref(Node);
  coming = ref(Node);
  comingRow = ref(Node);
  pfComing = ref(Prefab);
  pfTerm = ref(Prefab);
  nodeTermContainer = ref(Node);
  comDamage = ref(TFDamageRecordCom);

  /**
   * Looked up at each use; it must sit on the same node as this component.
   */
  get #fight(): TFFightMgr {
    return this.getComponent(TFFightMgr)!;
  }

  override start(): void {
    overallEventTarget.on('TFUpdateInfo', this.#follow, this);
    overallEventTarget.on('TFUpdateAllInfo', this.showAll, this);
    overallEventTarget.on('TFReset', this.showAll, this);
    overallEventTarget.on('TFStartFight', this.showAll, this);
    overallEventTarget.on('TFBootsUp', isOn => (this.boostOn.active = isOn), this);
    this.comDamage.node.active = false;
    this.boostOn.active = false;
    this.comDiamond.init(ItemIdStatic.ItemIdGold);
    this.showAll();
  }

  /**
   * Can be called at any time, as it reads everything anew and keeps no state of its own. It also
   * decides whether the damage panel is open, overriding what the player chose with onclickDamage.
   */
  showAll(): void {
    const { info, isFight, playTime, board } = this.#fight;
    const { haloParameter } = sysData.sysHalo;
    this.sky.color = sysData.sysTFGame.getChapterRef(info.chapter)!.sky;
    this.txtChapter.text = `第${info.chapter}章`;
    this.txtWave.text = `${info.wave}/${info.maxWave}波`;
    this.beforeFight.active = !isFight;
    this.duringFight.active = isFight;
    this.coming.active = !isFight;
    // Between two waves the board tells how much all on the island can bear.
    this.txtHp.node.active = isFight;
    board.txtMaxHp.node.active = !isFight;
    this.txtCostGold.text = `${haloParameter.refreshMana}`;
    this.txtCost.text = `${haloParameter.advancedRefreshCost[1]}`;
    // The better offer can be bought once per wave: buying it records the wave's number, and the
    // button returns when the wave has changed.
    this.nodeAdvanced.active = info.advancedRefreshWave !== info.wave;
    this.nodeAd.active = info.adCount < haloParameter.adTimes;
    // Shows what is left: with adTimes 3 and adCount 1 it reads 2/3.
    this.txtAd.text = `${haloParameter.adTimes - info.adCount}/${haloParameter.adTimes}`;
    this.txtSpeed.text = `x${playTime}`;
    this.speedRed.active = playerData.tfGameData.playTimeFirst3Red === 1;
    // Sends the types through the same code as single updates, so a full redraw and an event can't
    // show different figures.
    for (const type of Object.values(TFInfoType)) this.#follow(type);
    // It lies over the tray, where nothing else happens during a wave.
    this.comDamage.node.active = isFight && board.isTrayEmpty;
    if (isFight) this.comDamage.refresh();
    else this.#showComing();
  }

  #showComing(): void {
    const { chapter, wave } = this.#fight.info;
    showRows(this.comingRow, this.pfComing, campsOf(chapter, wave), ComingItem, (item, camp) =>
      item.setData(camp),
    );
  }

  onclickComing(): void {
    const { chapter, wave } = this.#fight.info;
    openWave(chapter, wave);
  }

  #follow(type: TFInfoType): void {
    const { info, board } = this.#fight;
    // Limits a bar to full, so 120 of 100 gives 1, and gives 0 while the maximum is still 0.
    const part = (value: number, of: number) => (of > 0 ? Math.min(1, value / of) : 0);
    if (type === TFInfoType.Hp) {
      // Without a maximum there is nothing to measure against: the bar is left alone and the board
      // works out its own figure instead.
      if (info.maxHp > 0) this.pbHp.progress = part(info.hp, info.maxHp);
      else board.refreshMaxHp();
      this.txtHp.text = changeNumToK(Math.round(info.hp), 1);
    } else if (type === TFInfoType.Shield) {
      this.pbShield.progress = part(info.shield, info.maxShield);
      this.txtShield.text = changeNumToK(Math.round(info.shield), 1);
    } else if (type === TFInfoType.Exp) {
      this.txtLevel.text = `${info.level}`;
      this.pbExp.progress = part(info.exp, info.maxExp);
    } else if (type === TFInfoType.Boots) {
      this.pbBoots.progress = part(info.boots, info.maxBoots);
      this.txtBoots.text = `${Math.floor(info.boots)}/${info.maxBoots}`;
      // Goes out as soon as the boost runs, even while the energy is still full.
      this.boostReady.active = info.boots >= info.maxBoots && !this.#fight.isBootsUp;
    } else if (type === TFInfoType.Gold) this.txtGold.text = changeNumToK(info.gold, 1);
    else if (type === TFInfoType.Term) this.#showTerms();
  }

  #showTerms(): void {
    const { haloElfTermRef } = sysData.sysTFGame;
    // A term whose id isn't in the table is left out, as flatMap drops the empty list.
    const taken = TFFightTermMgr.instance.terms.flatMap(
      ({ id }) => haloElfTermRef.find(row => row.id === id) ?? [],
    );
    showRows(this.nodeTermContainer, this.pfTerm, taken, TFTermIconItem, (item, row) => {
      item.setData(row);
      item.itemClickCb = openTerms;
    });
  }

  // Between two waves

  /** What stays in the tray leaves with the wave or the offer: nobody shall lose by a slip what he has merged for long. */
  #mayLeave(): Promise<boolean> {
    const { board } = this.#fight;
    // A tray with nothing above level 2 passes without a question; a single fairy of level 3 is
    // enough to ask. The callers wait for the answer before they spend or start anything.
    if (!board.getElfList().some(node => board.infoOf(node).level >= PRECIOUS)) return Promise.resolve(true);
    return new Promise(resolve =>
      ask('托盘里还有高级精灵，继续的话她会离开，确定吗？', {
        yes: () => resolve(true),
        no: () => resolve(false),
      }),
    );
  }

  async onclickStart(): Promise<void> {
    // The view may have closed while the question was open, hence the check before the wave
    // starts.
    if ((await this.#mayLeave()) && this.valid) await this.#fight.startWave();
  }

  async onclickRefresh(): Promise<void> {
    const { refreshMana } = sysData.sysHalo.haloParameter;
    // Checked before the question about the tray, so nobody is asked to give up a fairy for an
    // offer that can't be paid.
    if (this.#fight.info.gold < refreshMana) {
      viewManage.showTips('金币不足，赢下这一波就有了');
      return;
    }
    if (!(await this.#mayLeave()) || !this.valid) return;
    // The gold is taken only after the consent, and right before the offer it pays for.
    this.#fight.updateInfo(TFInfoType.Gold, -refreshMana);
    this.#offer(TFInfoType.RefreshTime, 1);
  }

  async onclickAdvanced(): Promise<void> {
    if (!(await this.#mayLeave())) return;
    // Payment goes through the server data and may be refused; the offer is made only once it has
    // succeeded.
    const isPaid = await playerData.tfGameData.reqCostItems(TFGameCostReason.RefreshSprite);
    if (!isPaid || !this.valid) return;
    this.#offer(TFInfoType.AdvancedRefreshWave, this.#fight.info.wave, OfferMode.advanced);
  }

  async onclickAd(): Promise<void> {
    if (!(await this.#mayLeave())) return;
    watchVideo(VIDEO, () => {
      // The video ends at a time of its own: if the view has gone or a wave is running by then, no
      // offer is made and the count stays.
      if (this.valid && !this.#fight.isFight) this.#offer(TFInfoType.AdCount, 1);
    });
  }

  /**
   * Shared end of the three ways to new fairies. The counter changes before showAll, so the
   * buttons are redrawn with the new count.
   */
  #offer(counter: TFInfoType, value: number, mode: OfferMode = OfferMode.usual): void {
    this.#fight.updateInfo(counter, value);
    this.#fight.board.refreshNewSprite(mode);
    this.showAll();
  }

  onclickConfirmTile(): void {
    this.#fight.board.land.confirmTile();
  }

  // During a wave

  onclickBoost(): void {
    const fight = this.#fight;
    // Energy is needed only to switch the boost on; switching it off works at 0 too.
    if (!fight.isBootsUp && fight.info.boots <= 0) viewManage.showTips('能量不足');
    else fight.setBoost(!fight.isBootsUp);
  }

  onclickSpeed(): void {
    const fight = this.#fight;
    // Goes round 1, 2, 3 and back to 1. A speed not in the list has index -1 and so leads to 1.
    const next = SPEEDS[(SPEEDS.indexOf(fight.playTime) + 1) % SPEEDS.length]!;
    fight.setPlayTime(next);
    // Reaching the highest speed once clears the red dot, which is then read back below.
    if (next === SPEEDS.at(-1)) playerData.tfGameData.setPlayTimeFirst3Red(0);
    this.txtSpeed.text = `x${next}`;
    this.speedRed.active = playerData.tfGameData.playTimeFirst3Red === 1;
  }

  onclickDamage(): void {
    // Works until the next showAll, which sets the panel by its own rule. Opening it refreshes the
    // ranking at once.
    this.comDamage.node.active = !this.comDamage.node.active;
    if (this.comDamage.node.active) this.comDamage.refresh();
  }
}
