import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { copyNode } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { replaceParams, setLayer, setSprite } from '#state/utils';
import type { Buff } from '../buffs/buff';
import type { SkillBuffRow } from '../buffs/skill-buff-row';
import type { CObject } from '../units/c-object';

/** Seconds for which an explanation stays. */
const STAYS = 4;

/** More would not be readable. */
const MOST = 6;

/** What a buff is called and does. */
export class BuffTips extends Component {
  label = ref(Label);

  tell(row: SkillBuffRow): void {
    this.label.text = `${originOf(row).name ?? ''}：${buffText(row)}`;
    this.node.active = true;
    this.scheduleOnce(this.#hide, STAYS);
  }

  #hide = (): void => {
    this.node.active = false;
  };
}

/** What a buff does, with its numbers. */
export function buffText(row: SkillBuffRow): string {
  const { text = '', key, addAttr } = originOf(row);
  const values = addAttr.map(value => (typeof value === 'number' ? Math.abs(value) : 0));
  return replaceParams(text, [key, ...values]);
}

/** Buffs that others have made of themselves are told of by the row of those. */
function originOf(row: SkillBuffRow): SkillBuffRow {
  const { sysSkill } = sysData;
  const key = Math.abs(row.key);
  return sysSkill?.findBuffById(key) ?? sysSkill?.findBuffById(Math.floor(key / 100)) ?? row;
}

type ShownBuff = Pick<Buff, '__skillBuff'>;

/** A buff in a bar, with its stacks. */
export class BuffItem extends Component {
  icon = ref(Sprite);
  count = ref(Label);
  tips: BuffTips | null = null;
  #row: SkillBuffRow | null = null;

  show({ __skillBuff: row }: ShownBuff, count: number, tips: BuffTips | null): void {
    this.tips = tips;
    this.count.node.active = count > 1;
    this.count.text = String(count);
    if (row.icon !== this.#row?.icon) {
      // The place may have shown another buff until now.
      this.icon.frame = null;
      void setSprite(this.icon, row.icon ? DRD.icon.skillicon + row.icon : '');
    }
    this.#row = row;
  }

  onclickBuff(): void {
    if (this.#row) this.tips?.tell(this.#row);
  }
}

/**
 * Those that come and go, with their stacks. What lasts as long as the fight tells nothing of how it stands; what a buff
 * has laid itself looks like it, but is of another kind.
 */
export function passingBuffs(unit: CObject): Buff[][] {
  const groups = new Map<string, Buff[]>();
  for (const buff of unit.getAllBuff()) {
    const { icon, type } = buff.__skillBuff;
    if (!icon || buff.time <= 0) continue;
    const group = groups.get(icon);
    if (!group) groups.set(icon, [buff]);
    else if (group[0]!.__skillBuff.type === type) group.push(buff);
  }
  return [...groups.values()].slice(0, MOST);
}

/** Fills a bar with copies of an item; one that is not needed now waits in it. */
export function fillBuffBar(
  bar: Node,
  template: Node,
  tips: Node | null,
  groups: readonly ShownBuff[][],
): void {
  const items = bar.children.filter(node => node !== template);
  items.forEach((item, i) => {
    item.active = i < groups.length;
  });
  groups.forEach((group, i) => {
    const item = items[i] ?? addCopy(bar, template);
    item.getComponent(BuffItem)?.show(group[0]!, group.length, tips?.getComponent(BuffTips) ?? null);
  });
}

function addCopy(bar: Node, template: Node): Node {
  const item = copyNode(template);
  setLayer(item, bar);
  item.active = true;
  bar.addChild(item);
  return item;
}
