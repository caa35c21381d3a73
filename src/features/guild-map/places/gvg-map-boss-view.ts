/*
 * Shows a beast with its life and its best hunters, and starts the attack on it. init keeps the
 * row and the main view, on which the other methods depend, then loads the model and the ranking
 * side by side. Each answer may come after the window has closed, so valid is looked at again
 * after each wait.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import { changeNumToK, loadUItBossModel } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import type { MapPlaceRow } from '../rows';
import type { GvgMainView } from '../screen/gvg-main-view';

const SIZE = 190;

type Hunt = ReplyOf<'cross.crossGVGHandler.getCityHurtRank'>;

/** A beast that all guilds hunt. */
export class GvgMapBossView extends FullScreenView {
  bossName = ref(Label);
  model = ref(Node);
  bossLife = ref(ProgressBar);
  lifeText = ref(Label);
  /** His life, once the server has told it. */
  known = ref(Node);
  /** Of the three best hunters. */
  hunters = refs(Label);
  own = ref(Label);
  #row!: MapPlaceRow;
  #view!: GvgMainView;

  async init(row: MapPlaceRow, view: GvgMainView): Promise<void> {
    this.#row = row;
    this.#view = view;
    this.bossName.text = `${row.name}(${row.level}级)`;
    // Not awaited, so the life and the ranking need not wait for the model.
    void this.#loadModel();
    await this.refresh();
  }

  override async refresh(): Promise<void> {
    const hunt = await gameApi.gvgApi.getCityHurtRank(this.#row.id);
    // Without an answer the last figures stay on screen.
    if (hunt && this.valid) this.#show(hunt);
  }

  /**
   * lifeMax falls back to 1 so that the bar never divides by a missing value: with neither number
   * told, 0 / 1 leaves it empty.
   */
  #show({ life = 0, lifeMax = 1, list = [], self }: Hunt): void {
    this.known.active = true;
    this.bossLife.progress = life / lifeMax;
    this.lifeText.text = `${changeNumToK(life, 1)}/${changeNumToK(lifeMax, 1)}`;
    // Goes by the labels and not by the list: with two hunters and three labels, the third line
    // says that the place is still free.
    for (const [i, label] of this.hunters.entries()) {
      const hunter = list[i];
      label.text = hunter
        ? `${i + 1}. ${hunter.name ?? ''}  ${changeNumToK(hunter.damage ?? 0, 1)}`
        : `${i + 1}. 虚位以待`;
    }
    this.own.text = self
      ? `我的排名：${self.rank}  伤害：${changeNumToK(self.damage ?? 0, 1)}`
      : '我的排名：暂无排名';
  }

  async #loadModel(): Promise<void> {
    // Takes the first monster of the first camp in the garrison; a gap anywhere on that path gives
    // no monster, and nothing is loaded.
    const [monster] = sysData.sysMonster.findCampById(this.#row.garrison[0] ?? 0)?.Monstercamp?.[0] ?? [];
    const model = monster ? await loadUItBossModel(monster) : null;
    // A model that comes too late was never added to a node, so it has to be destroyed here by
    // hand.
    if (!this.valid) model?.destroy();
    else if (model) {
      model.setScale(SIZE);
      this.model.addChild(model);
    }
  }

  onclickAttack(): void {
    const { sysCrossGVG } = sysData;
    const { military = 0 } = this.#view.gvgData.gvgViewData ?? {};
    const { minRequiredStrengh } = sysCrossGVG.crossGVGMainConfg;
    // Exactly the required strength is enough. As long as the map's data are not there, the
    // strength counts as 0.
    if (military < minRequiredStrengh) {
      viewManage.showTips(`兵力不足${minRequiredStrengh}，无法出击`);
      return;
    }
    this.#view.gotoBoss(this.#row.id);
    this.close();
  }

  async onclickRewards(): Promise<void> {
    const ranks = await gameApi.gvgApi.getHurtRankAll(this.#row.id, 0);
    if (!ranks || !this.valid) return;
    viewManage.open('view/gvgAwardPreview', view =>
      view.init(this.#row, ranks.list ?? [], ranks.self ?? {}, this.#view),
    );
  }
}
