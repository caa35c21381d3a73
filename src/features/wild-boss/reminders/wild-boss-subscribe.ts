import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { gameApi, replyOf } from '#startup/game-api';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { WildBossEntry } from '#ui/home/slots';
import { viewManage } from '#ui/views/view-manage';
import { BossFault } from '../faults';
import { openBossHub } from '../hub/open-hub';
import { WildBossViewType } from '../hub/wild-boss-view-type';
import { enterBoss } from '../room/enter-boss';
import { IN_ROOM } from '../room/in-room';
import type { WildBossRow } from '../rows';
import { isAlive } from '../wild-boss-state-data';
import { WildBossSubItem } from './wild-boss-sub-item';

/** Seconds for which a reminder stands over the hero. The red points go on telling of it. */
const STAY = 12;

/**
 * On the home screen: bosses that are back, and whatever else the player wants to be reminded of. One shows after the
 * other, and each only once until there is a new reason.
 */
export class WildBossSubscribe extends WildBossEntry {
  rows = ref(Node);
  wildBossSubItem = ref(Prefab);
  /** Types of the reminders that hold, also of those that the player has seen; bosses have one each. */
  readonly #known = new Map<number, SubscribeType>();
  #left = STAY;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('Subscribe', this.#remind);
    watchDots(this, this.#removeFallen, [RedPointType.wildBoss]);
    on('SubscribeViewStateChange', ({ state }) => {
      this.rows.active = state;
    });
    this.schedule(this.#pass, 1);
  }

  get isKnown(): boolean {
    const { entranceLevel } = sysData.sysWildBoss.wildBossMainConfig;
    return (playerData.role._roleData.level ?? 1) >= entranceLevel;
  }

  onclickWildBoss(): void {
    openBossHub();
  }

  // Reminders

  #remind = ({ type, id }: { type: SubscribeType; id: number }): void => {
    if (type !== SubscribeType.wildBoss || id === 0)
      for (const [known, other] of this.#known) if (other === type && known !== id) this.#withdraw(known);
    if (id === 0 || this.#known.has(id)) return;
    const node = instantiate(this.wildBossSubItem);
    node.getComponent(WildBossSubItem)!.init(id, this.#showNext, this);
    node.active = false;
    this.rows.addChild(node);
    // Others may soon have beaten it.
    if (type === SubscribeType.wildBoss) node.siblingIndex = 0;
    this.#known.set(id, type);
    this.#showNext();
  };

  get #items(): WildBossSubItem[] {
    return this.rows.children.flatMap(node =>
      node.ending ? [] : (node.getComponent(WildBossSubItem) ?? []),
    );
  }

  /** The one that has waited longest; a row that closes is still there. */
  #showNext = (closing = 0): void => {
    const [first, ...others] = this.#items.filter(item => item.getBossId() !== closing);
    if (!first) return;
    if (!first.node.active) this.#left = STAY;
    first.node.active = true;
    for (const { node } of others) node.active = false;
  };

  /** Only while the player can see it. */
  #pass = (): void => {
    const [first] = this.#items;
    if (!first || !this.rows.activeInScene || viewManage.getViewCount() > 1) return;
    this.#left--;
    if (this.#left <= 0) first.onclickClose();
  };

  /** It may come again. */
  #withdraw(id: number): void {
    this.#known.delete(id);
    this.#items.find(each => each.getBossId() === id)?.onclickClose();
  }

  /** Bosses that have fallen again. */
  #removeFallen = (): void => {
    const { serverBossMap } = playerData.wildBossData;
    for (const [id, type] of [...this.#known]) {
      const entry = serverBossMap.get(id);
      if (type === SubscribeType.wildBoss && entry && !isAlive(entry)) this.#withdraw(id);
    }
  };

  removeAllSubscribeBossItem(): void {
    for (const item of this.#items) this.#withdraw(item.getBossId());
  }

  challengeBoss(bossId: number): void {
    openBossHub(bossId, WildBossViewType.WILD);
  }

  // A player who was at a boss when the game ended

  checkWildBossPlayerInRoom(): void {
    const row = sysData.sysWildBoss.getWildBossConfigById(Number(getLocalStorage(IN_ROOM)));
    if (row) void this.#comeBack(row);
  }

  /** It may have fallen meanwhile, or others have taken his place. */
  async #comeBack(row: WildBossRow): Promise<void> {
    const { wildBossData } = playerData;
    const award = replyOf(await gameApi.bossApi.crosswildBossHandlerGetReward());
    if (!award && !(await wildBossData.fetch([row.layer]))) return;
    if (!this.valid) return;
    const boss = wildBossData.serverBossMap.get(row.id);
    if (!award && boss && isAlive(boss) && wildBossData.waitFor(row.id) === 0) {
      greetings.add(Greeting.boss, () => this.#ask(row));
      return;
    }
    setLocalStorage(IN_ROOM, '0');
    if (!award) return;
    greetings.add(Greeting.boss, () =>
      viewManage.open(DRD.viewObject.wildBossAwardView, view => view.init(award)),
    );
  }

  #ask(row: WildBossRow): void {
    const { name = '' } = sysData.sysMonster.findMonsterById(row.monsterId) ?? {};
    setLocalStorage(IN_ROOM, '0');
    let isBack = false;
    const goBack = async () => {
      isBack = true;
      if ((await enterBoss(row)) === BossFault.fallen) await this.#comeBack(row);
    };
    viewManage.open(DRD.window.confirmwindow, view => {
      view.cancelCallback = () => {
        if (!isBack) void gameApi.bossApi.crosswildBossHandlerquit();
      };
      view.init(`你还在首领战场中，是否回去继续挑战${name}？`, () => void goBack(), '首领战场', '返回战场');
    });
  }
}
