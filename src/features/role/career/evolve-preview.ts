import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { Vec2 } from '#engine/vec3';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setNodeGray } from '#state/utils';
import { Branch } from '#ui/kit/branch';
import { Stone } from '#ui/kit/stone';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { type HeroRow, nextCareers } from '../sys-hero';
import { showCareerModel } from './career-view';

/** Design units between the careers of the tree. */
const ACROSS = 216;
const UP = 290;

/** Around the screen, how far a career may lie outside and still be drawn. */
const MARGIN = 150;

/** One career of the tree. */
export class HeroItem extends Component {
  txt_name = ref(Label);
  txt_desc = ref(Label);
  stone = ref(Stone);
  hero_model = ref(Node);
  /** All that is drawn. */
  whole = ref(Node);
  career = 0;
  #treeView: ViewObject | null = null;

  override onLoad(): void {
    overallEventTarget.on('CareerRoleChangeVisible', this.updateVisible, this);
  }

  setData(_index: number, career: number, _heroView: ViewObject | null, treeView: ViewObject | null): void {
    this.career = career;
    this.#treeView = treeView;
    const row = sysData.sysHero.findByIdList(career);
    this.txt_name.text = row?.name ?? '';
    this.txt_desc.text = row?.text ?? '';
    void showCareerModel(career, this.hero_model).then(() => this.valid && this.#paint());
  }

  /** Light rises around the player's own; the careers on his way are in colour, all others grey. */
  setSelect(isOwn: boolean, isPassed = isOwn): void {
    this.stone.state = isOwn ? 'ready' : isPassed ? 'waiting' : 'plain';
    this.#paint();
  }

  #paint(): void {
    setNodeGray(this.hero_model, this.stone.state === 'plain');
  }

  updateVisible = (): void => {
    const { x, y } = this.node.worldBox;
    const isNear = (at: number, room: number) => at > -MARGIN - ACROSS && at < room + MARGIN;
    this.whole.active = isNear(x, screen.visibleWidth) && isNear(y, screen.visibleHeight);
  };

  onClickSelect(): void {
    const treeView = this.#treeView;
    viewManage.shortLoad(DRD.viewObject.careerPreview, view => {
      view.setData(this.career, playerData.role._roleData.level ?? 1, null, treeView);
      // It gives its place back when it closes.
      view.show(treeView);
    });
  }
}

/** All careers, as branches of one tree: families side by side, the first career at the root. */
export class EvolvePreviewItem extends Component {
  item = ref(Prefab);
  branch = ref(Prefab);
  #views: [ViewObject | null, ViewObject | null] = [null, null];
  #places = new Map<number, Vec2>();
  /** Careers that are still to be drawn. */
  #waiting: HeroRow[] = [];
  #path: number[] = [];

  setData(career: number, heroView: ViewObject | null, treeView: ViewObject): void {
    this.#views = [heroView, treeView];
    const history = playerData.role.zhuanzhiList.toSorted((a, b) => a.iTime - b.iTime);
    this.#path = [...history.map(({ iCareer }) => iCareer), career];
    const { list } = sysData.sysHero;
    this.#places = placesOf(list);
    for (const row of list) for (const next of nextCareers(row)) this.#join(row.id, next);
    this.#waiting = [...list];
  }

  #join(from: number, to: number): void {
    const [start, end] = [this.getCurPos(from), this.getCurPos(to)];
    const node = instantiate(this.branch);
    this.node.addChild(node);
    node.setPosition(0, 0);
    const branch = node.getComponentInChildren(Branch)!;
    branch.join([start.x, start.y], [end.x, end.y], (end.x - start.x) / 8);
    const step = this.#path.indexOf(from);
    branch.lit = step >= 0 && this.#path[step + 1] === to;
  }

  /** One in each frame, so that opening does not stall. */
  override update(): void {
    const row = this.#waiting.shift();
    if (!row) return;
    const node = instantiate(this.item);
    const { x, y } = this.getCurPos(row.id);
    this.node.addChild(node);
    node.setPosition(x, y);
    const item = node.getComponent(HeroItem)!;
    item.setData(row.id - 1, row.id, ...this.#views);
    item.setSelect(row.id === this.#path.at(-1), this.#path.includes(row.id));
    item.updateVisible();
  }

  /** From the middle of the tree. */
  getCurPos(career: number): Vec2 {
    return this.#places.get(career) ?? { x: 0, y: 0 };
  }
}

/** Careers without branches behind them stand side by side; all others over the middle of those that follow. */
function placesOf(careers: readonly HeroRow[]): Map<number, Vec2> {
  const columns = new Map<number, number>();
  const rowOf = (id: number) => careers.find(row => row.id === id);
  let free = 0;
  const placeIn = (row: HeroRow): number => {
    const next = nextCareers(row).flatMap(id => rowOf(id) ?? []);
    const below = next.map(placeIn);
    const column = below.length > 0 ? (below[0]! + below.at(-1)!) / 2 : free++;
    columns.set(row.id, column);
    return column;
  };
  if (careers[0]) placeIn(careers[0]);
  const top = Math.max(...careers.map(({ stage }) => stage));
  return new Map(
    careers.map(({ id, stage }) => [
      id,
      { x: (columns.get(id)! - (free - 1) / 2) * ACROSS, y: (stage - (top + 1) / 2) * UP },
    ]),
  );
}

/** The whole tree of careers. */
export class EvolvePreview extends HalfFullScreenView {
  itemNode = ref(EvolvePreviewItem);
  /** At which level each step is taken. It stays at the side of the screen. */
  top = ref(Node);
  scr = ref(ScrollView);
  lvLb = refs(Label);
  closeCallback: (() => void) | null = null;
  #career = 0;

  initData(career: number, heroView: ViewObject | null): void {
    this.#career = career;
    this.itemNode.setData(career, heroView, this);
  }

  override start(): void {
    const { x, y } = this.itemNode.getCurPos(this.#career);
    // Without an offset of its own the middle of the tree would lie in that of the screen.
    const { maxOffset } = this.scr;
    const within = (offset: number, max: number) => Math.max(0, Math.min(max, offset));
    this.scr.scrollToOffset({
      x: within(maxOffset.x / 2 + x, maxOffset.x),
      y: within(maxOffset.y / 2 - y, maxOffset.y),
    });
    this.#nameSteps();
    this.scr.node.on('scrolling', this.updataPos);
    this.updataPos();
  }

  /** The first family stands for all. */
  #nameSteps(): void {
    const [, ...others] = sysData.sysHero.list;
    const steps = others.filter(({ roleCareerRfid }) => roleCareerRfid === 1).slice(0, this.lvLb.length);
    for (const [i, { lvMAX }] of steps.entries())
      this.lvLb[i]!.text = i === this.lvLb.length - 1 ? '觉醒' : `${lvMAX}级`;
  }

  updataPos = (): void => {
    const { x } = this.scr.offset;
    this.top.setPosition(
      x - this.scr.maxOffset.x / 2 - this.scr.node.width / 2 + this.top.width / 2,
      this.top.y,
    );
    overallEventTarget.emit('CareerRoleChangeVisible');
  };

  onClose(): void {
    this.close();
    this.closeCallback?.();
  }
}
