/*
 * Lets the player feed one material into any halo he has, each with its own level and experience.
 * `refresh` draws the list of owned halos and then the chosen one, whose id in `cur_halo` ties the
 * list, the details and the request together. A click on a button checks the bag, sends the
 * request, writes the answer into the player's data and draws everything again. Fight power is
 * added only when the level has risen.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import { LookItem } from '#features/advanced-looks/look-item';
import { showGains } from '#features/equipment/stats/attr-items';
import { gameApi } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showPropSourceView, showRedPoint } from '#state/utils';
import { clearTexts } from '#ui/kit/clear-texts';
import { Plaque } from '#ui/kit/plaque';
import { Price } from '#ui/kit/price';
import { RowList, showRows } from '#ui/kit/row-list';
import { HaloPage } from './halo-page';

/** Each halo that the player has can be enhanced by itself. */
export class HaloEnhanceView extends HaloPage {
  looks = ref(ScrollView);
  item_prefab = ref(Prefab);
  title = ref(Plaque);
  txt_level = ref(Label);
  progress = ref(ProgressBar);
  txt = ref(Label);
  item_list = ref(RowList);
  btn_node = ref(Node);
  btn_oneLev = ref(Price);
  /** Uses as many items as the next level still needs. */
  btn_multiLev = ref(Price);
  txt_max = ref(Node);
  cur_halo = 0;
  /**
   * Both buttons share this one sender, so a single item and a whole level don't get separate
   * queues.
   */
  #send = oneAtATime((num: number) => this.#enhance(num));

  override onEnable(): void {
    const { haloData } = playerData;
    const owned = haloData.getAllHalo();
    // The first ones may be at their highest level.
    const canRise = owned.find(id => haloData.getEnhanceRedPoint(id));
    // A choice made before stays while the player still has that halo. Otherwise the first that
    // can rise is taken, then the first owned; 0 stands for none and leads to the empty page.
    if (!owned.includes(this.cur_halo)) this.cur_halo = canRise ?? owned[0] ?? 0;
    this.refresh();
  }

  refresh(): void {
    const { haloData } = playerData;
    const { sysHalo } = sysData;
    // An id without a row in the table is dropped, as `flatMap` flattens the empty list away.
    const owned = haloData.getAllHalo().flatMap(id => sysHalo.getHaloAppearanceById(id) ?? []);
    showRows(this.looks.content, this.item_prefab, owned, LookItem, (item, look, i) => {
      item.show(i, look, true, haloData.getEnhanceRedPoint(look.id));
      item.setNote(`Lv.${haloData.getEnhanceLvAndExpById(look.id).lv}`);
      item.setSelect(look.id === this.cur_halo);
      item.clickCallback = () => this.#choose(look.id);
    });
    this.#showLook();
  }

  #choose(id: number): void {
    this.cur_halo = id;
    // The whole list is drawn again, because the old entry has to lose its mark and the new one
    // gets it.
    this.refresh();
  }

  #showLook(): void {
    const { sysHalo } = sysData;
    const look = sysHalo.getHaloAppearanceById(this.cur_halo);
    const { lv, exp } = playerData.haloData.getEnhanceLvAndExpById(this.cur_halo);
    const row = sysHalo.getHaloStrengthenCfgByLv(lv);
    // With no halo chosen there is no look. The texts are emptied and the buttons hidden, so
    // nothing can be sent for id 0.
    if (!look || !row) {
      clearTexts(this);
      this.title.label.text = '';
      this.btn_node.active = false;
      return;
    }
    // Levels start at 0, so the highest is the number of rows less one.
    const isMax = lv >= sysHalo.getMaxHaloStrengthenLv();
    this.drawHalo(look.id);
    this.title.label.text = look.name;
    this.title.quality = look.quality;
    this.txt_level.text = `强化 Lv.${lv}`;
    // At the last level the bar is full whatever experience is left over.
    this.progress.progress = isMax ? 1 : exp / row.exp;
    this.txt.text = isMax ? 'MAX' : `${exp}/${row.exp}`;
    // The row after the last level doesn't exist, and the empty list then stands for no further
    // gain.
    showGains(this.item_list, row.magicList, sysHalo.getHaloStrengthenCfgByLv(lv + 1)?.magicList ?? []);
    this.btn_node.active = !isMax;
    this.txt_max.active = isMax;
    const { HaloEnhancement: item } = sysHalo.haloParameter;
    this.btn_oneLev.show(item, 1);
    this.btn_multiLev.show(item, this.#needed());
    showRedPoint(this.btn_multiLev.node, playerData.haloData.getEnhanceRedPoint(look.id));
  }

  /** Items up to the next level. */
  #needed(): number {
    const { sysHalo } = sysData;
    const { lv, exp } = playerData.haloData.getEnhanceLvAndExpById(this.cur_halo);
    const need = (sysHalo.getHaloStrengthenCfgByLv(lv)?.exp ?? 0) - exp;
    // Rounded up, as a part of an item can't be spent: if the level takes 100, the halo has 30 and
    // an item gives 20, then 70 / 20 = 3.5 makes 4 items. At least one is asked for, even if
    // nothing is missing.
    return Math.max(1, Math.ceil(need / sysHalo.haloParameter.strengtheningExperience));
  }

  async onclickEnhance(_event: unknown, mode: string): Promise<void> {
    const { HaloEnhancement: item } = sysData.sysHalo.haloParameter;
    // What doesn't suffice for a level stays for another halo.
    const num = mode === '1' ? 1 : this.#needed();
    if (playerData.bag.getAmount(item) >= num) await this.#send(num);
    else showPropSourceView(item);
  }

  async #enhance(num: number): Promise<void> {
    const { bag, haloData } = playerData;
    // Kept before the wait, as the player may choose another halo meanwhile. It stands in when the
    // answer names no id.
    const look = this.cur_halo;
    const reply = await gameApi.haloApi.requestHaloEnhance(look, num);
    if (!reply) return;
    const { id = look, iLv = 0, iExp = 0, costList } = reply;
    // Must be read before the update below overwrites it, or no rise would ever be seen.
    const before = haloData.getEnhanceLvAndExpById(id).lv;
    haloData.updateHaloStrengthInfo(id, iLv, iExp);
    void bag.resultData(costList);
    // Experience alone brings no attributes, so power and sound wait for a new level.
    if (iLv > before) this.grown(sysData.sysHalo.addStrengthenTotalFight(before, iLv));
    // The view may have been closed while the request was under way.
    if (this.valid) this.refresh();
  }
}
