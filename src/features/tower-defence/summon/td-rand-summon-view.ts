/*
 * Offers three chances of a pet for luck coins. A click on an item goes to randSummon of the view,
 * which decides the outcome and takes the coins at once; the item then turns its picture and calls
 * back, and only then does the pet arrive or the failure get reported. In between, a drawn pet can
 * stand in game.expected, which keeps its seat. The callback must work without the window, since
 * an item destroyed while turning calls it too.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { pointAt } from '#features/guide/guide-mask';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { between } from '#state/utils';
import { PrizeCard } from '#ui/kit/prize-card';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { TDTaskType } from '../run/task-types';
import { run, TDBagItem, TDStatsType } from '../run/td-game-data';
import { GuideStep, guideStep, setLocalStep } from '../run/td-guild-step1';
import { STAGE_FULL } from './td-summon-ctrl';
import { turn } from './turning';

const names = ['稀有', '卓越', '史诗'] as const;
type OfferName = (typeof names)[number];
const LOWEST = 4;
const SHOWN = 0.5;

/** Luck coins for the chance of a good pet. */
export class TDRandSummonView extends ViewObject {
  luckCoins = ref(Label);
  randSummonItem = ref(Prefab);
  randSummonContent = ref(Node);
  guideNode = ref(Node);

  init(): void {
    overallEventTarget.on('TowerDefendItemUpdate', this.tdItemUpdate, this);
    this.#showCoins();
    const { tdMainConfig: config } = sysData.sysTowerDefend;
    showRows(this.randSummonContent, this.randSummonItem, names, TDRandSummonItem, (item, name, i) => {
      // The place in names decides everything else about an offer: the second one, i = 1, reads
      // random2 and randomConsume2 and has quality 5.
      const n = (i + 1) as 1 | 2 | 3;
      item.init(config[`random${n}`], config[`randomConsume${n}`][1], name, this, LOWEST + i);
    });
    // The guide passes from lucky to drawing here, and to drawn when the window closes.
    if (guideStep() !== GuideStep.lucky) return;
    setLocalStep(GuideStep.drawing);
    pointAt(this.randSummonContent.children[0]!, { view: this });
  }

  override onDestroy(): void {
    if (guideStep() === GuideStep.drawing) setLocalStep(GuideStep.drawn);
  }

  tdItemUpdate = ({ itemId }: { itemId: number }): void => {
    if (itemId === TDBagItem.LUCK_COINS) this.#showCoins();
  };

  #showCoins(): void {
    this.luckCoins.text = String(run().amountOf(TDBagItem.LUCK_COINS));
  }

  randSummon(name: OfferName, entry: TDRandSummonItem): void {
    const data = run();
    const game = data.tdGameCtrl!;
    const place = names.indexOf(name);
    const n = (place + 1) as 1 | 2 | 3;
    const quality = LOWEST + place;
    const { tdMainConfig: config } = sysData.sysTowerDefend;
    const [chance, cost] = [config[`random${n}`], config[`randomConsume${n}`][1]];
    if (data.amountOf(TDBagItem.LUCK_COINS) < cost) return;
    if (data.checkHeroIsFull()) {
      viewManage.showTips(STAGE_FULL);
      return;
    }
    // The chance is in percent and the roll in hundredths of a percent: a chance of 20 wins on
    // rolls up to 2000. A win for which no pet is found counts as a failure.
    const pet = between(1, 10_000) <= 100 * chance ? data.getRandomPetByQuality(quality) : undefined;
    // Remembers whether this draw has kept a seat. Without that, arrive would look for an entry
    // that is not there, and splice at -1 would remove the last one, which belongs to another
    // draw.
    const isExpected = pet !== undefined && game.hasRoomFor([pet.id]);
    if (isExpected) game.expected.push(pet.id);
    // Paid before the turning starts, so that another offer cannot spend the same coins meanwhile.
    data.resultBagItem(TDBagItem.LUCK_COINS, -cost);
    const arrive = () => {
      data.setStatsData(TDStatsType.TOTAL_RANDOM_CALL_COUNT);
      if (!pet) {
        overallEventTarget.emit('TowerDefendTaskUpdate', { type: TDTaskType.RANDOM_SUMMON_FAIL, quality });
        this.#notice(4);
        return;
      }
      // The own entry goes first, or the pet would be counted as still on its way when room is
      // sought for it.
      if (isExpected) game.expected.splice(game.expected.indexOf(pet.id), 1);
      // The seats may have filled up while the picture turned, or had no room from the start. Then
      // the full cost goes back and no pet is added.
      if (!game.hasRoomFor([pet.id])) {
        data.resultBagItem(TDBagItem.LUCK_COINS, cost);
        viewManage.showTips(`没有${pet.name}的空位，幸运币已退回`);
        return;
      }
      data.setStatsData(TDStatsType.RANDOM_CALL_PET, pet.id);
      // The window may be closed by now, in which case the node of the game stands in for its own.
      game.addHero(this.valid ? this.node : game.node, pet);
      audioManage.playOneShot('sound/sound_3');
      overallEventTarget.emit('TowerDefendTaskUpdate', { type: TDTaskType.RANDOM_SUMMON_PET, petId: pet.id });
      this.#notice(5, sysData.sysEquip.quality_color[quality - 1]?.colour ?? '', pet.name);
    };
    // An id of -1 tells the item to show the face of failure. If the run is gone when the turning
    // ends, nothing is delivered.
    entry.rollingGetResult(pet?.id ?? -1, () => {
      if (game.valid) arrive();
    });
  }

  #notice(id: number, first = '', second = ''): void {
    const { text = '' } = sysData.sysTowerDefend.getTDTextConfig(id) ?? {};
    run().tdNotice?.showTDNoticeTxt(text.replace('#{1}', first).replace('#{2}', second));
  }
}

/** One of the offers. */
export class TDRandSummonItem extends Component {
  summonProb = ref(Label);
  cost = ref(Label);
  card = ref(PrizeCard);
  /** Shows when nobody has come. */
  countenance = ref(Node);
  /** Turns while luck decides. */
  tongguanchouling = ref(Node);
  qualityIcon = ref(Node);
  #view!: TDRandSummonView;
  #name: OfferName = '稀有';
  #rolling = false;
  #ended: (() => void) | null = null;

  init(chance: number, cost: number, name: OfferName, view: TDRandSummonView, quality: number): void {
    this.#view = view;
    this.#name = name;
    this.summonProb.text = `${chance}%${name}`;
    this.cost.text = String(cost);
    this.card.quality = quality;
    this.#clear();
  }

  #clear(): void {
    this.card.icon.node.active = false;
    this.card.label.text = '异兽';
    this.countenance.active = false;
    this.tongguanchouling.active = false;
    this.qualityIcon.active = true;
  }

  /** Whoever closes the window meanwhile still gets what he has paid for. */
  override onDestroy(): void {
    this.#ended?.();
  }

  rollingGetResult(petId: number, done: () => void): void {
    this.#rolling = true;
    this.#ended = done;
    this.#clear();
    this.qualityIcon.active = false;
    audioManage.playOneShot('sound/sound_5');
    turn(this.tongguanchouling, () => {
      if (petId > 0) {
        // The quality is put back after showItem, so that the card keeps the look of its offer.
        const { quality } = this.card;
        this.card.showItem(petId, 1);
        this.card.count.text = '';
        this.card.quality = quality;
      }
      this.card.icon.node.active = petId > 0;
      this.countenance.active = petId <= 0;
      this.scheduleOnce(this.#end, SHOWN);
    });
  }

  #end = (): void => {
    // Emptied before it is called, so that onDestroy cannot deliver the same result a second time.
    const done = this.#ended;
    this.#ended = null;
    this.#rolling = false;
    this.#clear();
    done?.();
  };

  onclickRandSummon(): void {
    // Clicks during the turning are ignored; a second start would overwrite the callback of a draw
    // already paid for.
    if (!this.#rolling) this.#view.randSummon(this.#name, this);
  }
}
