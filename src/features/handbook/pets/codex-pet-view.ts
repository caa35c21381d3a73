/*
 * Lists the series of pets, each with its count of activated entries, and adds those counts up
 * into one line of progress. The page puts series with a red dot first and hands itself to each
 * row; the row passes it on to the view that it opens, which can then redraw the page after a
 * level has been gained. Rows renew their dots on 'upCodex', while the page is rebuilt whenever it
 * is enabled and on 'updateDayAlarmClock'.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Handbook, type HandbookSeriesRow } from '#features/tasks/handbook-rows';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite, showRedPoint } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';

/** Series from this id on lie on the second background. */
const PRECIOUS = 1010;

/**
 * The row holds its group as text, while the calls to the codex are given a number.
 */
const groupOf = ({ group }: HandbookSeriesRow) => Number.parseInt(group, 10);

/** Entries that belong together, with how many of them are activated. */
export class PetHandbookSeriesItem extends Component {
  lock = ref(Node);
  series = ref(Label);
  icon = ref(Sprite);
  activeNum = ref(Label);
  bg = ref(Sprite);
  bgSpf1 = refs(SpriteFrame);
  #row!: HandbookSeriesRow;
  #page: CodexPetView | null = null;

  override onLoad(): void {
    overallEventTarget.on('upCodex', this.setSeriesRed, this);
  }

  init(row: HandbookSeriesRow, page: CodexPetView): { active: number; total: number } {
    this.#row = row;
    this.#page = page;
    const count = playerData.codex.getActiveStateByHandbookType(Handbook.pets, groupOf(row));
    this.series.text = row.name;
    void setSprite(this.icon, DRD.icon.petHandbook + row.icon);
    this.activeNum.text = `${count.active}/${count.total}`;
    this.lock.active = false;
    this.bg.frame = this.bgSpf1[row.id >= PRECIOUS ? 1 : 0]!;
    // A series without a single activated entry has both its icon and its background in grey.
    for (const sprite of [this.icon, this.bg]) sprite.grey = count.active === 0;
    this.setSeriesRed();
    return count;
  }

  setSeriesRed(): void {
    // onLoad subscribes to the event, which can therefore come before init has set a row.
    if (!this.#row) return;
    showRedPoint(this.node, playerData.codex.checkHandboookSeriesRed(Handbook.pets, groupOf(this.#row)));
  }

  onclickHandbook(): void {
    viewManage.open(DRD.viewObject.petHandbookView, view => view.init(this.#row, this.#page));
  }
}

/** The handbook of pets: its series. */
export class CodexPetView extends Component {
  petscrollView = ref(RowList);
  activeInfo = ref(Label);

  override onLoad(): void {
    overallEventTarget.on('updateDayAlarmClock', this.init, this);
  }

  override onEnable(): void {
    this.init();
  }

  init(): void {
    const isRed = (row: HandbookSeriesRow) =>
      playerData.codex.checkHandboookSeriesRed(Handbook.pets, groupOf(row));
    // Red ones lead: if a is red and b is not, 0 - 1 gives -1 and a goes first, whatever their
    // `sort`. Only when both are alike is the difference 0, and `sort` decides. toSorted makes a
    // new array, so the shared table keeps its order.
    const rows = sysData.sysCodex.handbookSeries.toSorted(
      (a, b) => Number(isRed(b)) - Number(isRed(a)) || a.sort - b.sort,
    );
    const sum = { active: 0, total: 0 };
    this.petscrollView.showRows(rows, PetHandbookSeriesItem, (item, row) => {
      const { active, total } = item.init(row, this);
      sum.active += active;
      sum.total += total;
    });
    // This has to follow showRows, since the sums grow in its callback.
    this.activeInfo.text = `图鉴收集进度：${sum.active}/${sum.total}`;
  }

  onclickAttrPreview(): void {
    viewManage.open(DRD.viewObject.commonAttrView, view =>
      view.init(playerData.codex.getAttr([Handbook.pets])),
    );
  }
}
