/*
 * Lets the player pick one of the next careers, asks the server for it and plays the change
 * through to a closing view. CareerEvolve holds the choice and redraws its rows at each pick.
 * After an OK answer it books costs and rewards, records the career that was left and then takes
 * on the new one. The effect opens after that, and its close callback opens the success view,
 * which reads the career from playerData and so needs it changed by then.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, revealNum } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { Stone } from '#ui/kit/stone';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { becomeCareer, explainStay } from './become-career';
import { CareerView, showCareerModel } from './career-view';

const EFFECT = 'view/home/hero/career/career_evolve_effect';
const SUCCESS = 'view/home/hero/career/evolve_success';

/** Seconds that the light of an advance lasts, and after which the hero stands in it. */
const SHINING = 3;
/**
 * Counted from the moment the model has loaded, while SHINING runs from the start of the effect,
 * so a slow load shortens the time the hero is seen.
 */
const APPEARING = 1.2;

/** A career that the player can go on with. */
export class EvolveHeroItem extends Component {
  stone = ref(Stone);
  hero_model = ref(Node);
  txt_name = ref(Label);
  txt_desc = ref(Label);
  txt_attr = ref(Label);
  career = 0;
  #choose: (() => void) | null = null;

  setData(career: number, isChosen: boolean, choose: () => void): void {
    // Each pick redraws all rows, so the model is loaded only when the row gets another career.
    if (this.career !== career) void showCareerModel(career, this.hero_model);
    this.career = career;
    this.#choose = choose;
    const row = sysData.sysHero.findByIdList(career);
    this.txt_name.text = row?.name ?? '';
    this.txt_desc.text = row?.text ?? '';
    // Shows the last attribute of the career alone; with no row or an empty list both numbers fall
    // back to 0.
    const [id = 0, value = 0] = row?.attr.at(-1) ?? [];
    this.txt_attr.text = `${sysData.sysEquip.attrName(id)}+${revealNum(id, value, true)}`;
    this.stone.state = isChosen ? 'ready' : 'plain';
  }

  onClickChoose(): void {
    this.#choose?.();
  }

  onClickTips(): void {
    const level = playerData.role._roleData.level ?? 1;
    viewManage.open(DRD.viewObject.careerPreview, view => view.setData(this.career, level));
  }
}

/** The player goes on with the next career; where the way branches, he chooses. */
export class CareerEvolve extends ViewObject {
  list = ref(RowList);
  txt_tips = ref(Label);
  closeCallback: (() => void) | null = null;
  #careers: readonly number[] = [];
  #chosen = 0;
  #heroView: ViewObject | null = null;

  initData(careers: readonly number[], heroView: ViewObject | null): void {
    this.#careers = careers;
    this.#heroView = heroView;
    // The first career is chosen from the start, so the button has something to send even if the
    // player picks nothing.
    this.#choose(careers[0] ?? 0);
    this.txt_tips.text = careers.length > 1 ? '选择你的道路，之后可以重置' : '踏上新的征程';
  }

  /**
   * Once the player has one of the offered careers, by whatever way, the offer is out of date.
   */
  override refresh(): void {
    if (this.#careers.includes(playerData.getRoleId())) this.onClose();
  }

  #choose(career: number): void {
    this.#chosen = career;
    this.list.showRows(this.#careers, EvolveHeroItem, (item, each) =>
      item.setData(each, each === career, () => this.#choose(each)),
    );
  }

  async onClickEvolve(): Promise<void> {
    // Both are read before the wait: becomeCareer changes the player's career further down, and he
    // may tap another row while the answer is on its way.
    const before = playerData.getRoleId();
    const career = this.#chosen;
    const result = await gameApi.careerApi.requestEvolve(career);
    if (result.code !== MsgCode.OK) {
      CCError('转职失败:', result);
      explainStay(result.data?.errorCode);
      return;
    }
    const { costList = [], reward = [] } = result.data;
    void playerData.bag.resultData([...costList, ...reward]);
    // The tree of careers sorts these entries by iTime to find the way the player has come, so the
    // entry names the career he leaves, not the new one.
    const left = { iCareer: before, iTime: getSecond() };
    playerData.initCareerZhuanZhi([...playerData.role.zhuanzhiList, left]);
    becomeCareer(career);
    showAdvance(career, this.#heroView);
    // The view may be gone by the time this runs, for instance through refresh, hence the look at
    // valid.
    viewManage.whenAllSeen(() => this.valid && this.onClose());
  }

  onClose(): void {
    this.close();
    this.closeCallback?.();
  }
}

/** First the light, then what has been won. */
function showAdvance(career: number, heroView: ViewObject | null): void {
  // Sent before the new views open, so it closes a success view left from an earlier advance and
  // not the one to come.
  overallEventTarget.emit('EvolveCloseCallBack');
  viewManage.open(EFFECT, effect => {
    void effect.showBeforeRole(career);
    effect.closeCallback = () => viewManage.open(SUCCESS, view => view.initView(heroView));
  });
}

/** The hero appears in the light of his new career. */
export class careerEvolveEffect extends ViewObject {
  hero_node = ref(Node);
  closeCallback: (() => void) | null = null;

  override start(): void {
    this.scheduleOnce(this.onClose, SHINING);
    void audioManage.playOneShot('sound/sound_11');
  }

  async showBeforeRole(career: number): Promise<void> {
    this.hero_node.active = false;
    this.hero_node.destroyAllChildren();
    await showCareerModel(career, this.hero_node);
    // The effect may have closed while the model was loading.
    if (this.valid) this.scheduleOnce(this.#appear, APPEARING);
  }

  #appear = (): void => {
    this.hero_node.active = true;
  };

  /**
   * The timer and a direct call can both end up here. Clearing the callback after its first run
   * keeps the success view from opening twice.
   */
  onClose = (): void => {
    this.closeCallback?.();
    this.closeCallback = null;
    viewManage.whenAllSeen(() => this.valid && this.close());
  };
}

/** What the player has become. */
export class EvolveSuccess extends HalfFullScreenView {
  career_view = ref(CareerView);
  closeCallback: (() => void) | null = null;

  override onLoad(): void {
    overallEventTarget.on('EvolveCloseCallBack', this.onClose, this);
  }

  initView(heroView: ViewObject | null): void {
    const level = playerData.role._roleData.level ?? 1;
    this.career_view.setData(playerData.getRoleId(), level, heroView, false);
  }

  onClose = (): void => {
    this.closeCallback?.();
    this.close();
  };
}
