/*
 * Shows the player's talent trees with their tabs and the details of one chosen talent, and sends
 * raises and resets to the server. Every way of choosing ends in initIntro, which stores the
 * talent and its price and redraws tree, tabs and buttons. #raise and #reset work from that stored
 * state and change playerData after the server has agreed. The view then follows through events: a
 * reset redraws the tree, while an upgrade or a change in the bag redraws the details.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { Price } from '#ui/kit/price';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { pointAt } from '../../guide/guide-mask';
import { RoleModuleView } from '../hero/role-module-view';
import { TALENT_DROP } from '../items';
import type { TalentRow } from './talent-lookup';
import { rememberSeat } from './talent-rules';
import { describe, makeTabs, type TalentItem, TalentTree } from './talent-tree';

/** A row of the window tips. */
const RESET = 3;

/** In the guide's state. */
const GUIDE = 8;
const GuideStep = { pointedOut: 2, raised: 4 } as const;

/** The home screen has just pointed out that talents have opened. */
export const isLedToTalents = (): boolean => playerData.guideData[GUIDE] === GuideStep.pointedOut;

/**
 * The buttons pass these numbers as text, so onclickButton converts before it compares.
 */
const Control = { raise: 1, reset: 2 } as const;

/** The player's talents, tree by tree. */
export class Talent extends RoleModuleView {
  /** The strip with the tabs. */
  content = ref(Node);
  talentItem = ref(Prefab);
  tree = ref(TalentTree);
  points = ref(Label);
  intro_Labeltalent = ref(Label);
  introduce1label = ref(Label);
  introduce3label = ref(RichText);
  btnNode = ref(Node);
  Button_add = ref(Price);
  btnNode_lock = ref(Node);
  /** Holds both; a full talent has neither. */
  raising = ref(Node);
  /** What the second step of the guide explains. */
  rect_show = ref(Node);

  talenref: readonly TalentRow[] = [];
  openTalentType: readonly number[] = [];
  /** The talent whose details show. */
  talantData: TalentRow | null = null;
  /** The price of its next level. */
  upgradesNum = 0;
  readonly popid = TALENT_DROP;
  #tabs: readonly TalentItem[] = [];

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('TalantiReset', (rows, seat) => this.#showTree(rows, seat));
    on('TalantUpgrades', this.#raised);
    // The redraw is scheduled instead of run inside the event, so #refresh has to check again that
    // the page is still shown.
    on('BagItemChange', () => this.scheduleOnce(this.#refresh));
    // A hidden page can skip this, because onEnable calls init when it is shown again.
    on('CareerChangeSuccessCallBack', () => this.node.activeInScene && this.init());
  }

  override onEnable(): void {
    this.init();
  }

  /**
   * The order matters. showPageByType refuses trees that are not in openTalentType and marks the
   * tabs, so both must exist before it runs. The guide comes last because it needs the raise
   * button, whose visibility initIntro decides.
   */
  init(): void {
    const { sysHero } = sysData;
    this.openTalentType = sysHero.findByIdList(playerData.getRoleId())?.openTalentType ?? [];
    this.#tabs = makeTabs(this.content, this.talentItem, this.openTalentType, type =>
      this.showPageByType(type, sysHero.getTalentPos(type).pos || 1),
    );
    const { type, pos } = sysHero.getInitTalenPos();
    this.showPageByType(type, pos);
    this.#startGuide();
  }

  showPageByType(type: number, seat: number): void {
    // A career without trees gets type 0 from getInitTalenPos, which is not in the empty list, so
    // nothing is drawn.
    if (!this.openTalentType.includes(type)) return;
    for (const tab of this.#tabs) tab.setType(type);
    this.#showTree(sysData.sysHero.findByTalentRef(type), seat);
  }

  #showTree(rows: readonly TalentRow[], seat = 1): void {
    this.talenref = rows;
    this.tree.show(rows, this.initIntro);
    // A seat that the tree lacks falls back to its first row; an empty tree leaves the details as
    // they were.
    const chosen = rows.find(row => row.seat === seat) ?? rows[0];
    if (chosen) this.initIntro(chosen);
  }

  /**
   * Redraws only if the raised talent belongs to the tree on view, so an upgrade elsewhere doesn't
   * pull the details away.
   */
  #raised = (rows: readonly TalentRow[], seat: number): void => {
    const row = rows.find(row => row.seat === seat);
    if (row && this.talenref[0]?.type === row.type) this.initIntro(row);
  };

  #refresh = (): void => {
    if (this.node.activeInScene && this.talantData) this.initIntro(this.talantData);
  };

  /** Shows what a talent does, and what its next level takes. */
  initIntro = (row: TalentRow): void => {
    const { sysHero } = sysData;
    const { talant } = playerData;
    const { level, most, isFull, isClosed, text, notice } = describe(row);
    this.talantData = row;
    // The row of the current level holds the price of the next one, so level 0 has a row with the
    // price of level 1. Without a price it is 0.
    this.upgradesNum = sysHero.findTalant(row.id, level)?.consume?.[1] ?? 0;
    // This must come before the tree and the tabs are refreshed, or the red point of the talent
    // just opened would stay until the next redraw.
    sysHero.setRedPosType(row.id);
    // The tree compares rows by identity, so the row has to be the same object that show handed to
    // the seat.
    this.tree.choose(row);
    this.tree.refresh(true);
    for (const tab of this.#tabs) tab.setRed();
    this.points.text = String(talant.spentPoints);
    this.intro_Labeltalent.text = `${row.name}(${level}/${most})`;
    this.introduce1label.text = text;
    this.introduce3label.node.active = notice !== '';
    this.introduce3label.text = notice;
    // A full talent hides the parent of both buttons, so it doesn't matter here whether its seat
    // is also closed.
    this.raising.active = !isFull;
    this.btnNode.active = !isClosed && !isFull;
    this.btnNode_lock.active = isClosed;
    this.Button_add.show(this.popid, this.upgradesNum);
  };

  async onclickButton(_event: unknown, control: string): Promise<void> {
    if (Number(control) === Control.raise) await this.#raise();
    else if (playerData.talant.spentPoints > 0) confirmByTips(RESET, () => void this.#reset());
    else viewManage.showTips('未学习天赋无需重置');
  }

  async #raise(): Promise<void> {
    // Row and price are taken before the request, since the player may choose another talent while
    // it runs.
    const { talantData: row, upgradesNum, popid } = this;
    const { bag, talant } = playerData;
    if (!row) return;
    if (bag.getAmount(popid) < upgradesNum) {
      viewManage.showTips('天赋材料不足');
      return;
    }
    const result = await gameApi.talantApi.addTanlant(row.type, row.seat);
    // A refusal leaves bag, levels and the remembered seat untouched.
    if (result.code !== MsgCode.OK) {
      CCError('天赋升级失败:', result);
      return;
    }
    rememberSeat(row.type, row.seat);
    bag.reducePopNum(popid, upgradesNum);
    talant.setTalantdata(result.data);
    void audioManage.playOneShot('sound/sound_11');
  }

  /**
   * Asks the server to forget all talents. The returned items go to the bag and the rest of the
   * answer to the talent data.
   */
  async #reset(): Promise<void> {
    const result = await gameApi.talantApi.resetTalant();
    if (result.code !== MsgCode.OK) {
      CCError('天赋重置失败:', result);
      return;
    }
    const { items = [], ...record } = result.data;
    void playerData.bag.resultData(items);
    // The talent on view goes along, so that its tree and seat can be shown again after the reset.
    const { type = 0, seat = 1 } = this.talantData ?? {};
    playerData.talant.resetTalant(record, type, seat);
  }

  // The guide that the home screen begins

  #startGuide(): void {
    // Starts nothing if the chosen talent is closed or full, because its raise button is then
    // hidden.
    if (!isLedToTalents() || !this.btnNode.activeInScene) return;
    const tapped = () => {
      // The step moves on with the tap itself, so a later init doesn't begin the guide again.
      playerData.setGuideData(GUIDE, GuideStep.raised);
      this.scheduleOnce(() => this.nextGuide(), 0.5);
    };
    pointAt(this.btnNode, { view: this.petView, tapped });
  }

  /** Explains the tree. */
  nextGuide(): void {
    pointAt(this.rect_show, { view: this.petView, desId: 2, rectId: 1 });
  }
}
