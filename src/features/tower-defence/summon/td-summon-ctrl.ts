import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PetRow } from '#features/pets/rows';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { TDChapterRow } from '../rows';
import type { TDGameCtrl } from '../run/td-game-ctrl';
import { run, TDBagItem } from '../run/td-game-data';

/** So many summons raise the price. */
const STEP = 10;

const NO_SEAT = '没有空位了，先合成或出售异兽';
export const STAGE_FULL = '当前召唤异兽已满';

/** The usual summon, and the money of the run. */
export class TDSummonCtrl extends Component {
  summonBtn = ref(Node);
  summonCost = ref(Label);
  coins = ref(Label);
  luckCoins = ref(Label);
  stage = ref(Label);
  #game!: TDGameCtrl;
  /** Has been drawn and waits for a seat: nobody gets another one by trying again. */
  #next: PetRow | undefined;

  init(_chapter: TDChapterRow, game: TDGameCtrl): void {
    this.#game = game;
    run().petStageMax = sysData.sysTowerDefend.tdMainConfig.stageMax;
    overallEventTarget.on('TowerDefendItemUpdate', this.#show, this);
    overallEventTarget.on('TowerDefendSummonLevelUp', this.#oddsChanged, this);
    game.addHeroCB = this.#show;
    // Pets also leave, by sale or to make others.
    this.schedule(this.#show, 0.5);
    this.#show();
  }

  get price(): number {
    const { summonConsume, summonUp } = sysData.sysTowerDefend.tdMainConfig;
    return summonConsume[1] + summonUp * Math.floor(run().summonCount / STEP);
  }

  #show = (): void => {
    const data = run();
    this.summonCost.text = String(this.price);
    this.coins.text = String(data.amountOf(TDBagItem.SUMMON_COINS));
    this.luckCoins.text = String(data.amountOf(TDBagItem.LUCK_COINS));
    this.stage.text = `${data.currPetStage}/${data.petStageMax}`;
  };

  /** The player has paid for better odds, which the next summons follow. */
  #oddsChanged = (): void => {
    this.#next = undefined;
  };

  /** True when a pet has come. */
  onclickSummon(): boolean {
    const data = run();
    const { price } = this;
    if (data.amountOf(TDBagItem.SUMMON_COINS) < price) {
      viewManage.showTips('召唤币不足');
      return false;
    }
    this.#next ??= data.getCurrLevelSummonResult();
    const pet = this.#next;
    if (!pet) return false;
    if (!this.#game.hasRoomFor([pet.id])) {
      viewManage.showTips(data.checkHeroIsFull() ? STAGE_FULL : NO_SEAT);
      return false;
    }
    this.#next = undefined;
    data.summonCount++;
    data.resultBagItem(TDBagItem.SUMMON_COINS, -price);
    this.#game.addHero(this.summonBtn, pet);
    for (const hero of this.#game.heroGrids.flatMap(({ heroes }) => heroes)) hero.buff105();
    data.showPetTips(pet.id);
    return true;
  }
}
