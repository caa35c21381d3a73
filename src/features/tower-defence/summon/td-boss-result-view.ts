/*
 * Lets the player choose one card after a boss and hands out what it holds. A card with a chance
 * of 100 fixes its pet when it is set up and shows it openly; any other stays a wrapped gift until
 * it is taken and the draw is made. The view keeps the selection and does the paying out, while
 * the cards draw themselves and report clicks by their index. Once a card is taken, neither
 * another choice nor a second take is possible.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { PetItem } from '#features/pets/cells/pet-item';
import type { PetRow } from '#features/pets/rows';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { between, loadUItModelByPet, setSprite } from '#state/utils';
import { PrizeCard } from '#ui/kit/prize-card';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { lacksOne } from '../heroes/joining';
import { salePriceOf } from '../heroes/sale';
import type { TDWaveRow } from '../rows';
import { run, TDBagItem } from '../run/td-game-data';
import { turn } from './turning';

/** What a card says of its pet. */
export const TDBossResultSelectType = { NONE: 0, CAN_SYN: 1, CAN_COMBO: 2 } as const;
export type TDBossResultSelectType = (typeof TDBossResultSelectType)[keyof typeof TDBossResultSelectType];

/**
 * A chance in percent at which the pet is offered openly.
 */
const SURE = 100;
/**
 * Seconds for which the result of a draw stays before the view closes.
 */
const SHOWN = 0.5;

/** After a boss the player takes one of some cards: a pet, or the chance of a better one. */
export class TDBossResultView extends ViewObject {
  cards = ref(Node);
  card = ref(Prefab);
  fast = ref(Label);
  #selected = 0;
  #isTaken = false;

  /**
   * The last award is the extra card for a fast win: of three, a slower player sees two. A single
   * award is given in both cases, and then no hint about speed appears.
   */
  init(isFast: boolean, { extraAward = [] }: TDWaveRow): void {
    const hasMore = extraAward.length > 1;
    const cards = isFast || !hasMore ? extraAward : extraAward.slice(0, -1);
    const reason = isFast ? '30秒内击败首领，多一张卡牌' : '30秒内击败首领可以多一张卡牌';
    this.fast.text = hasMore ? reason : '';
    showRows(this.cards, this.card, cards, TDBossResultSelectItem, (item, [quality, chance], i) =>
      item.init(quality, chance, i, this),
    );
    this.select(0);
  }

  /**
   * Hidden cards are left out, so that a place in this list matches the index given to the card in
   * init.
   */
  get #items(): TDBossResultSelectItem[] {
    return this.cards.getComponentsInChildren(TDBossResultSelectItem).filter(({ node }) => node.active);
  }

  /** One that finds a seat, if there is any. */
  getBossResultRandomPet(quality: number): number {
    const pets = run().petsOf(quality);
    const fitting = pets.filter(id => run().tdGameCtrl?.hasRoomFor([id]));
    const choice = fitting.length > 0 ? fitting : pets;
    return choice[between(0, choice.length - 1)] ?? 0;
  }

  select(index: number): void {
    if (this.#isTaken) return;
    this.#selected = index;
    for (const [i, item] of this.#items.entries()) item.setSelectState(i === index);
  }

  onclickTake(): void {
    const item = this.#items[this.#selected];
    if (this.#isTaken || !item) return;
    // Set before the draw, because the view stays open while the card turns and could be clicked
    // again.
    this.#isTaken = true;
    const sure = item.getPetRef();
    if (sure) {
      this.#take(sure);
      return;
    }
    // With a chance of 30, a draw of 30 still wins and 31 does not. The result is settled before
    // the card turns; the turning only reveals it, and an id of 0 stands for no pet.
    const pet = between(1, SURE) <= item.chance ? run().getRandomPetByQuality(item.quality) : undefined;
    item.rollingGetResult(pet?.id ?? 0, () => this.#take(pet));
  }

  /** Without a seat for it, its price is paid. */
  #take(pet: PetRow | undefined): void {
    const data = run();
    const game = data.tdGameCtrl;
    if (pet && game?.hasRoomFor([pet.id])) game.addHero(game.node, pet);
    else if (pet) {
      data.resultBagItem(TDBagItem.SUMMON_COINS, salePriceOf(pet));
      viewManage.showTips(`没有空位，${pet.name}换成了召唤币`);
    }
    this.close();
  }
}

export class TDBossResultSelectItem extends Component {
  card = ref(PrizeCard);
  bubbleTips = ref(Label);
  bubblePet = ref(Node);
  bubblePetTips = ref(PetItem);
  bubbleNode = ref(Node);
  select = ref(Node);
  /** Where an offered pet stands. */
  petModel = ref(Node);
  /**
   * Shown when the draw has brought no pet.
   */
  countenance = ref(Node);
  tongguanchouling = ref(Node);
  quality = 0;
  chance = 0;
  /**
   * Set only for a card that is sure; getPetRef tells the view by it whether a draw is needed.
   */
  #pet: PetRow | undefined;
  #index = 0;
  #view: TDBossResultView | null = null;

  init(quality: number, chance: number, index: number, view: TDBossResultView): void {
    this.quality = quality;
    this.chance = chance;
    this.#index = index;
    this.#view = view;
    // Chosen once and kept, so that the pet shown is the one handed out.
    this.#pet = chance === SURE ? sysData.sysPet.findById(view.getBossResultRandomPet(quality)) : undefined;
    this.countenance.active = false;
    this.tongguanchouling.active = false;
    this.bubbleNode.active = false;
    this.card.quality = quality;
    this.card.label.color = sysData.sysEquip.fingColorId(quality)?.colour ?? this.card.label.color;
    if (this.#pet) this.#offer(this.#pet);
    else {
      void setSprite(this.card.icon, 'big/wrapped-gift');
      this.card.label.text = `随机${sysData.sysEquip.fingColorId(quality)?.name ?? ''}异兽`;
      this.card.setMark(`${chance}%概率`);
      this.card.count.text = '';
    }
  }

  #offer(pet: PetRow): void {
    this.card.label.text = pet.name;
    this.card.count.text = '';
    this.card.setMark('');
    // The model takes the place of the flat icon.
    this.card.icon.node.active = false;
    void loadUItModelByPet(pet.id, this.petModel);
    const [hint, mythId] = this.getTDBossResultSelectType(pet);
    const { NONE, CAN_COMBO } = TDBossResultSelectType;
    this.bubbleNode.active = hint !== NONE;
    this.bubbleTips.text = hint === CAN_COMBO ? '可组合' : '可合成';
    const myth = hint === CAN_COMBO ? sysData.sysPet.findById(mythId) : undefined;
    // Only a combination shows a second pet in the bubble; the other hint concerns the offered pet
    // itself.
    this.bubblePet.active = myth !== undefined;
    if (myth) this.bubblePetTips.initSynPreivew(myth, 0, sysData.sysPet.starOf(myth.id));
  }

  #show({ icon, name }: PetRow): void {
    void setSprite(this.card.icon, DRD.icon.peticon + icon);
    this.card.label.text = name;
    this.card.count.text = '';
  }

  getPetRef(): PetRow | undefined {
    return this.#pet;
  }

  /** The hint, and the myth pet that it speaks of. */
  getTDBossResultSelectType({ id }: PetRow): [TDBossResultSelectType, number] {
    const data = run();
    if (data.tdGameCtrl && lacksOne(data.tdGameCtrl, id)) return [TDBossResultSelectType.CAN_SYN, id];
    const [myth] = data.getAllCanComboPet(id);
    return myth ? [TDBossResultSelectType.CAN_COMBO, myth] : [TDBossResultSelectType.NONE, 0];
  }

  /**
   * Clears the card, and fills it again only in the callback of turn, so nothing gives the result
   * away early. The caller's done follows half a second later, leaving time to see it.
   */
  rollingGetResult(petId: number, done: () => void): void {
    const { card } = this;
    const pet = petId > 0 ? sysData.sysPet.findById(petId) : undefined;
    card.setMark('');
    card.label.text = '';
    card.icon.node.active = false;
    audioManage.playOneShot('sound/sound_5');
    turn(this.tongguanchouling, () => {
      card.icon.node.active = pet !== undefined;
      this.countenance.active = pet === undefined;
      if (pet) this.#show(pet);
      this.scheduleOnce(done, SHOWN);
    });
  }

  setSelectState(isSelected: boolean): void {
    this.select.active = isSelected;
  }

  onclickSelect(): void {
    this.#view?.select(this.#index);
  }
}
