/*
 * Shows one skill or a pair with texts, stars and buttons, and carries out what the buttons ask
 * for. init picks the layout and remembers the rows with the level and star it was given;
 * #showSkills then draws either those or the player's current values, depending on #isOwn. Each
 * action ends in another #showSkills, as do the events for new skills and for the upgrade item, so
 * the buttons keep up with the bag and the levels.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { SkillCardItem } from '../cells/skill-card-item';
import { deployInFreeSlot, takeDown } from '../deploy/deployment';
import { _skillitem } from '../grid/buttons';
import { onPiecesActive } from '../upgrade/activate-by-pieces';
import { craft } from '../upgrade/craft';
import { levelUp } from '../upgrade/level-up';
import { describe, effectText } from '../upgrade/skill-panel';
import { SkillDetailsBtn } from './skill-details-btn';

/**
 * These numbers arrive as text from the buttons and are compared in #act. `get` has no branch of
 * its own there: it is what remains after the others.
 */
export const _skillDetails = { up: 1, reduce: 2, add: 3, get: 4, craft: 5, uplock: 6 } as const;

/** One skill with what it does. */
export class DetailsNode extends Component {
  card = ref(SkillCardItem);
  nameLabel = ref(Label);
  cdLabel = ref(Label);
  desc = ref(RichText);

  /**
   * Level 0 is drawn as level 1. The cooldown comes from the star's entry if there is one,
   * otherwise from the skill's row.
   */
  setData(row: SkillRow, level: number, star: number): void {
    const shownStar = sysData.sysSkill.shownStar(row.Id, star);
    this.card.init(row, [row.Id], Math.max(1, level), star);
    this.nameLabel.text = row.name;
    this.cdLabel.text = `冷却时间 ${sysData.sysSkill.getSkillStarCfg(row.Id, star)?.skillCd ?? row.skillCd}s`;
    this.desc.text = describe(row, effectText(row.Id, Math.max(1, level), shownStar));
  }
}

/** A skill, or the two that share a place. */
export class SkillDetails extends ViewObject {
  /** For one skill, and for the first of two. */
  view1 = ref(Node);
  /**
   * For a pair: node2 holds the first skill and node3 the second.
   */
  view2 = ref(Node);
  node1 = ref(DetailsNode);
  node2 = ref(DetailsNode);
  node3 = ref(DetailsNode);
  btnnode1 = ref(SkillDetailsBtn);
  btnnode2 = ref(SkillDetailsBtn);
  /** What the stars of a single skill bring. */
  detailsLabel = ref(RichText);
  /** Says that the skill belongs to another career. */
  gthNode = ref(Node);
  #rows: SkillRow[] = [];
  #level = 1;
  #star = 1;
  /** They are shown as the player has them, from his first step here on at the latest. */
  #isOwn = false;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    // The redraw is scheduled instead of running inside the event.
    const showSoon = () => this.scheduleOnce(this.#showSkills);
    // What is missing may come from where a tap on a button has led.
    on('BagItemChange', ({ id }) => id === ItemIdStatic.ItemIdSkillLvExp && showSoon());
    on('GetNewSkill', showSoon);
  }

  init(row: SkillRow, ids: readonly number[], level: number, star: number): void {
    const { sysSkill } = sysData;
    // Ids without a row drop out, so two ids of which one is unknown end up in the layout for a
    // single skill. With fewer than two ids the given row is used.
    const rows = ids.length > 1 ? ids.flatMap(id => sysSkill.findById(id) ?? []) : [row];
    const isPair = rows.length > 1;
    this.#rows = rows;
    this.#level = level;
    this.#star = star;
    const { skill } = playerData;
    const isSameStar =
      sysSkill.shownStar(row.Id, star) === sysSkill.shownStar(row.Id, skill.getSkillStar(row.Id));
    // Level and star must both match the player's for the view to follow him. A preview with level
    // 1 and star 1 of a skill he has at level 5 therefore stays at level 1. For a pair, the given
    // row decides for both.
    this.#isOwn = level > 0 && level === skill.getSkillLV(row.Id) && isSameStar;
    this.view1.active = !isPair;
    this.view2.active = isPair;
    this.node3.node.active = isPair;
    // One skill of the own career is enough to hide the note.
    this.gthNode.active = !rows.some(each => sysSkill.isOwnCareer(each));
    // A pair gets no star texts, and an empty list hides the label.
    const stars = isPair ? [] : sysSkill.getSkillActivedStarEffectList(row.Id, star);
    this.detailsLabel.node.active = stars.length > 0;
    this.detailsLabel.text = stars
      .map(({ star, txt }) => `<color=#5376B0>[${star}星]</color>${txt}`)
      .join('<br/>');
    this.#showSkills();
  }

  override refresh(): void {
    this.#showSkills();
  }

  #showSkills = (): void => {
    const { skill } = playerData;
    const nodes = this.#rows.length > 1 ? [this.node2, this.node3] : [this.node1];
    for (const [i, node] of nodes.entries()) {
      const row = this.#rows[i];
      // In a pair each skill has its own level and star when the player's values are shown, but
      // both share the given ones in a preview.
      if (row && this.#isOwn) node.setData(row, skill.getSkillLV(row.Id), skill.getSkillStar(row.Id));
      else if (row) node.setData(row, this.#level, this.#star);
    }
    this.#showButtons();
  };

  #showButtons(): void {
    // The second set of buttons has no row for a single skill and is hidden. The buttons always go
    // by the player's own data, even while the texts show a preview.
    for (const [i, buttons] of [this.btnnode1, this.btnnode2].entries()) {
      const row = this.#rows[i];
      buttons.node.active = row !== undefined;
      if (!row) continue;
      buttons.skillview = { findIdType: id => playerData.skill.isFightOn(id) };
      buttons.callback = (action, skill) => this.#act(action, skill);
      // Skills of another career are set to transfer, which leaves out deploying and taking down.
      buttons.init(row, sysData.sysSkill.isOwnCareer(row) ? _skillitem.this : _skillitem.transfer);
    }
  }

  async #act(action: number, row: SkillRow): Promise<void> {
    // A successful upgrade switches a preview over to the player's own values; a failed one leaves
    // the choice as it was.
    if (action === _skillDetails.up) this.#isOwn = (await levelUp(row.Id)) || this.#isOwn;
    else if (action === _skillDetails.reduce) await takeDown(row.Id);
    else if (action === _skillDetails.add) await deployInFreeSlot(row.Id);
    else if (action === _skillDetails.craft) await craft([row.Id]);
    else if (action === _skillDetails.uplock) showPropSourceView(ItemIdStatic.ItemIdSkillLvExp);
    else if (sysData.sysSkill.getCanActive(row)) {
      // The view closes before the pieces are used, while the skill is activated afterwards.
      this.close();
      await onPiecesActive(row);
    } else showPropSourceView(sysData.sysSkill.piecesOf(row)?.[0] ?? 0);
    // The view may have been closed during the wait, by the branch above or by the player, so it
    // is checked before drawing.
    if (this.valid) this.#showSkills();
  }
}
