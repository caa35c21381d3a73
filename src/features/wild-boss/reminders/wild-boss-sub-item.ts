/*
 * Shows a reminder with a button that leads to its goal, either a boss or something in the park.
 * The id decides which: if it leads to a row of park reminders it is one, otherwise it is taken as
 * a boss. init must come first, since it stores the id, the callback for closing and the container
 * on which the buttons rely.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { HomeRemindRow } from '#features/home-park/sys-home';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { PARK_REMINDERS, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { WildBossSubscribe } from './wild-boss-subscribe';

/** Reminds of a boss that is back, or of something in the park. */
export class WildBossSubItem extends Component {
  layer = ref(Label);
  bossName = ref(Label);
  label_btn = ref(Label);
  bossIcon = ref(Sprite);
  /** Only bosses have it. */
  icon_relive = ref(Node);
  #id = 0;
  #closed: ((id: number) => void) | null = null;
  #container: WildBossSubscribe | null = null;

  getBossId(): number {
    return this.#id;
  }

  getRemindVo(): HomeRemindRow | undefined {
    // Park reminders carry their row number on top of PARK_REMINDERS, so PARK_REMINDERS + 3 finds
    // row 3. A result of undefined is how the other methods recognise a boss.
    return sysData.sysHome.homeRemindRefDic[this.#id - PARK_REMINDERS];
  }

  init(id: number, closed: (id: number) => void, container: WildBossSubscribe): void {
    this.#id = id;
    this.#closed = closed;
    this.#container = container;
    const reminder = this.getRemindVo();
    this.icon_relive.active = !reminder;
    if (reminder) this.#showReminder(reminder);
    else this.#showBoss(id);
  }

  #showReminder({ title, button, icon }: HomeRemindRow): void {
    this.bossName.text = title;
    this.label_btn.text = button;
    // A finished study shows the picture of its talent; if that cannot be found, the row's own
    // icon serves.
    const talent = this.#id === subscribeRemindId.idTechUpgrade ? this.#studied : undefined;
    const picture = talent ? DRD.icon.qilingicon + talent.icon : DRD.icon.subscribeRemind + icon;
    void setSprite(this.bossIcon, picture);
  }

  /** What the player studies now. */
  get #studied(): { icon: string } | undefined {
    // Each step may be absent, and then the result is undefined rather than an error. A missing
    // cur_tid is looked up as 0.
    const { study } = playerData as { study?: { studyData?: { cur_tid?: number } } };
    const { sysHome } = sysData as { sysHome?: { getTalentCfg?(id: number): { icon: string } | undefined } };
    return sysHome?.getTalentCfg?.(study?.studyData?.cur_tid ?? 0);
  }

  #showBoss(id: number): void {
    const row = sysData.sysWildBoss.getWildBossConfigById(id);
    // A boss missing from the table gives layer 0 and an empty name, and the icon is left alone.
    const monster = row && sysData.sysMonster.findMonsterById(row.monsterId);
    this.layer.text = `第${row?.layer ?? 0}层`;
    this.bossName.text = monster?.name ?? '';
    this.label_btn.text = '前往击败';
    if (monster) void setSprite(this.bossIcon, DRD.icon.bossIcon + monster.icon);
  }

  onclickChallenge(): void {
    const reminder = this.getRemindVo();
    const container = this.#container;
    if (!reminder) overallEventTarget.emit('WildBossSubscribeClick');
    // Closes before leading on, so this item has reported itself and is on its way out when the
    // container clears the rest.
    this.onclickClose();
    if (reminder) sysData.sysFuncOpen.goHome(reminder.jumpId);
    else container?.challengeBoss(this.#id);
    container?.removeAllSubscribeBossItem();
  }

  onclickClose(): void {
    // The owner hears of it before the node is destroyed.
    this.#closed?.(this.#id);
    this.node.destroy();
  }
}
