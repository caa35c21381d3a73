/*
 * Lists the entries of the handbook of skills, grouped by their state, and shows for each one the
 * skills it asks for with the level or stars needed. init first lets initdata order the ids and
 * then lets initview turn them into rows at the player's present levels; the second step reads
 * what the first has stored. This happens on enabling, on 'updateDayAlarmClock' and after an entry
 * has been raised. Each entry spreads its needs over the cells that it already holds.
 */
import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { SkillStarItem } from '#features/skills/cells/skill-star-item';
import { Handbook, type HandbookRow } from '#features/tasks/handbook-rows';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { _ActiveType, skillsAt } from '../codex-data';
import { HandbookEntry } from '../handbook-entry';

const SHORT = { color: '#ff3f3f', outlineColor: '#422a00' };
const REACHED = { color: '#FFFFFF', outlineColor: '#272727' };

/** A skill that an entry asks for, with the level or the stars that it needs. */
export class CodexSkillScrollItem extends Component {
  iconbg = ref(Sprite);
  icon1 = ref(Sprite);
  icon2 = ref(Sprite);
  icon3 = ref(Sprite);
  level = ref(Label);
  comStart = optional(SkillStarItem);
  /** Shows stars in place of a level. */
  isShowStar = false;
  #ids: readonly number[] = [];

  /**
   * isShowStar has to be set before this call, because it decides here whether the level or the
   * stars are visible.
   */
  init(ids: readonly number[], needed: number): void {
    this.#ids = ids;
    const [first = 0, second] = ids;
    const { sysSkill } = sysData;
    // Where two skills share a place, the first alone supplies the level. At level 3 with 5 needed
    // the label reads "Lv.3/5" and takes the colours of SHORT; from level 5 on it takes those of
    // REACHED.
    const level = playerData.skill.getSkillLV(first);
    this.level.text = `Lv.${level}/${needed}`;
    this.level.node.active = !this.isShowStar;
    Object.assign(this.level, level < needed ? SHORT : REACHED);
    // A single skill uses icon1; a pair hides that one and uses icon2 and icon3 instead.
    const isPair = second !== undefined;
    this.icon1.node.active = !isPair;
    this.icon2.node.active = isPair;
    this.icon3.node.active = isPair;
    const show = (sprite: Sprite, id: number) =>
      void setSprite(sprite, DRD.icon.skillicon + (sysSkill.findById(id)?.icon ?? ''));
    show(isPair ? this.icon2 : this.icon1, first);
    if (isPair) show(this.icon3, second);
    void setSprite(this.iconbg, `${DRD.icon.skillquality}${sysSkill.findById(first)?.equipQualityId ?? 1}`);
    // The stars are an optional part of the cell, so without them the work ends here.
    if (!this.comStart) return;
    this.comStart.node.active = this.isShowStar;
    this.comStart.setData(needed);
  }

  onclickButton(): void {
    const row = sysData.sysSkill.findById(this.#ids[0] ?? 0);
    if (!row) return;
    viewManage.open(DRD.viewObject.skillDetails, view => view.init(row, this.#ids, 1, 1));
  }
}

/** An entry of the handbook of skills. */
export class SkillScrollItem extends HandbookEntry {
  skills = refs(CodexSkillScrollItem);

  protected override showNeeds({ skills = [], isStar }: HandbookRow): void {
    // The loop runs over the cells, not over the needs: with two needs and three cells, the third
    // gets place 0 and is hidden. The star flag is set before init, which reads it.
    for (const [i, cell] of this.skills.entries()) {
      const [place, needed] = skills[i] ?? [0, 0];
      cell.node.active = place > 0;
      cell.isShowStar = !!isStar;
      if (place > 0) cell.init(skillsAt(place), needed);
    }
  }
}

/** In this order the entries are listed. */
const ORDER = [_ActiveType.complete, _ActiveType.unlock, _ActiveType.lock, _ActiveType.max];

/** The handbook of skills. */
export class CodexSkillView extends Component {
  skillscrollView = ref(ScrollView);
  skillarenaItem = ref(Prefab);
  ids: number[] = [];
  #list: XScrollView | null = null;

  override onLoad(): void {
    overallEventTarget.on('updateDayAlarmClock', this.init, this);
  }

  override onEnable(): void {
    this.init();
  }

  init(): void {
    this.initdata();
    this.initview();
  }

  initdata(): void {
    const ids = sysData.sysCodex.getCodexidList(Handbook.skills);
    const stateOf = (id: number) => playerData.codex.getCodexActive(id, Handbook.skills);
    // One pass for each state keeps the ids within a state in the order in which the table gave
    // them. An id whose state is not in ORDER would not be listed.
    this.ids = ORDER.flatMap(state => ids.filter(id => stateOf(id) === state));
  }

  initview(): void {
    const { sysCodex } = sysData;
    // init can run many times on the same scroll view, so its list is made once and then used
    // again.
    this.#list ??= new XScrollView(this.skillscrollView);
    const rows = this.ids.flatMap(id => sysCodex.getCodexData(id, playerData.codex.getCodexLv(id)) ?? []);
    // Raising an entry can change its state, so the callback orders the whole list again instead
    // of redrawing one row.
    this.#list.showRows(rows, this.skillarenaItem, SkillScrollItem, (item, row) =>
      item.init(row, () => this.init()),
    );
  }
}
