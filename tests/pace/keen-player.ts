import type { RequestOf, RouteName } from '#messages/routes';
import { contextOf } from '#server/context';
import { Refusal } from '#server/feature';
import { features } from '#server/features/index';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { tasksOf } from '#server/tasks';
import { ItemType } from '#state/public-def/items';

const services = features.flatMap(({ services = [] }) => services);
const titleTasks = new Set(tables.titleRef.flatMap(({ task }) => task));
const pets = new Set(
  tables.itemRef.filter(({ type }) => type === ItemType.ItemTypeCompanion).map(({ id }) => id),
);

const SKILLS = 6;
const PETS = 5;

/** Uses all that makes his hero stronger as soon as he can pay for it. The server hears it directly: taps take no time. */
export class KeenPlayer {
  constructor(readonly player: Player) {}

  grow(): void {
    this.#ask('connector.stageHandler.getGuajiReward', { iType: 1 });
    this.#levels();
    this.#skills();
    this.#pets();
    this.#career();
  }

  /** False when it was refused. */
  #ask<R extends RouteName>(route: R, body: Omit<RequestOf<R>, '_time' | '_sign'>): boolean {
    const context = contextOf(this.player);
    const service = services.find(each => each.route === route)!;
    try {
      service.answer(this.player, body as never, context);
    } catch (error) {
      if (error instanceof Refusal) return false;
      throw error;
    }
    for (const feature of features) feature.answered?.(this.player, context);
    return true;
  }

  #levels(): void {
    for (const { taskid: taskId } of tasksOf(this.player)) {
      if (!titleTasks.has(taskId)) this.#ask('connector.playerHandler.taskFinish', { taskId });
    }
    while (this.#ask('connector.playerHandler.onLevelUp', {}));
    this.#ask('connector.playerHandler.titleUpgrade', {});
    this.#ask('connector.equipHandler.boxUpgrade', {});
    for (const { refId: equipType } of tables.equipPartRef) {
      this.#ask('connector.equipHandler.equipUpgrade', { equipType, useLuck: 0, useProtect: 0 });
    }
  }

  #skills(): void {
    const { skills } = this.player;
    this.#ask('connector.skillNewHandler.active', {});
    const ids = Object.keys(skills.levels).map(Number);
    for (const id of ids) this.#ask('connector.skillNewHandler.starUp', { id, extendItems: {} });
    const worth = (id: number) => skills.levels[id]! + 3 * (skills.stars[id] ?? 1);
    const best = ids.sort((a, b) => worth(b) - worth(a)).slice(0, SKILLS);
    // As many as there are open slots.
    const use = (count: number) =>
      this.#ask('connector.skillNewHandler.setSkillGroup', {
        groupId: skills.group,
        idList: JSON.stringify(best.slice(0, count)),
      });
    for (let count = best.length; count > 0 && !use(count); ) count--;
    for (const id of best) while (this.#ask('connector.skillNewHandler.levelUp', { id }));
  }

  #pets(): void {
    const { items, pets: own } = this.player;
    this.#ask('connector.companionNewHandler.onCompanionCompoundAll', {});
    const held = [...pets].filter(id => (items[id] ?? 0) > 0);
    // The last digits of their ids are their qualities.
    const best = held.sort((a, b) => (b % 100) - (a % 100));
    const infos = best.slice(0, PETS).map(id => ({ id }));
    this.#ask('connector.companionNewHandler.onCompanionRulerShangZhen', { iScheme: own.scheme, infos });
  }

  #career(): void {
    tables.roleRef.some(({ id }) => this.#ask('connector.roleHandler.onCareerAdvance', { iCareer: id }));
    for (const { type: iTalentType, seat: iTalentPos } of tables.roleTalentRef ?? []) {
      this.#ask('connector.roleHandler.onTalantAllot', { iTalentType, iTalentPos });
    }
    this.#ask('connector.roleHandler.onUnlockStamp', {});
    for (const id of Object.keys(this.player.career.stamps)) {
      this.#ask('connector.roleHandler.onAwakenUpgrade', { iStampId: Number(id), iLv: 1 });
    }
  }
}
