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
import { openBossHub } from '../hub/open-hub';
import { WildBossViewType } from '../hub/wild-boss-view-type';
import { enterBoss } from '../room/enter-boss';
import { IN_ROOM } from '../room/in-room';
import type { WildBossRow } from '../rows';
import { isAlive } from '../wild-boss-state-data';
import { WildBossSubItem } from './wild-boss-sub-item';

/** So many reminders have room. */
const MOST = 2;

/** On the home screen: bosses that are back, and whatever else the player wants to be reminded of. */
export class WildBossSubscribe extends WildBossEntry {
  rows = ref(Node);
  wildBossSubItem = ref(Prefab);
  /** By type; bosses have one each. */
  readonly #shown = new Map<number, SubscribeType>();

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('Subscribe', this.#remind);
    watchDots(this, this.#removeFallen, [RedPointType.wildBoss]);
    on('SubscribeViewStateChange', ({ state }) => {
      this.rows.active = state;
    });
  }

  get isKnown(): boolean {
    const { entranceLevel } = sysData.sysWildBoss.wildBossMainConfig;
    return (playerData.role?._roleData.level ?? 1) >= entranceLevel;
  }

  onclickWildBoss(): void {
    openBossHub();
  }

  // Reminders

  #remind = ({ type, id }: { type: SubscribeType; id: number }): void => {
    if (type !== SubscribeType.wildBoss || id === 0)
      for (const [shown, other] of this.#shown) if (other === type && shown !== id) this.#remove(shown);
    if (id === 0 || this.#shown.has(id)) return;
    const [first] = this.#shown.keys();
    if (first && this.#shown.size >= MOST) this.#remove(first);
    const node = instantiate(this.wildBossSubItem);
    node.getComponent(WildBossSubItem)!.init(id, this.#closed, this);
    this.rows.addChild(node);
    this.#shown.set(id, type);
  };

  #closed = (id: number): void => void this.#shown.delete(id);

  #remove(id: number): void {
    const item = this.rows.getComponentsInChildren(WildBossSubItem).find(each => each.getBossId() === id);
    item?.onclickClose();
  }

  /** Bosses that have fallen again. */
  #removeFallen = (): void => {
    const { serverBossMap } = playerData.wildBossData;
    for (const [id, type] of [...this.#shown]) {
      const entry = serverBossMap.get(id);
      if (type === SubscribeType.wildBoss && entry && !isAlive(entry)) this.#remove(id);
    }
  };

  removeAllSubscribeBossItem(): void {
    for (const id of [...this.#shown.keys()]) this.#remove(id);
  }

  challengeBoss(bossId: number): void {
    openBossHub(bossId, WildBossViewType.WILD);
  }

  // A player who was at a boss when the game ended

  checkWildBossPlayerInRoom(): void {
    const row = sysData.sysWildBoss.getWildBossConfigById(Number(getLocalStorage(IN_ROOM)));
    if (row) void this.#comeBack(row);
  }

  /** It may have fallen meanwhile. */
  async #comeBack(row: WildBossRow): Promise<void> {
    const award = replyOf(await gameApi.bossApi.crosswildBossHandlerGetReward());
    if (!this.valid) return;
    if (!award) {
      greetings.add(Greeting.boss, () => this.#ask(row));
      return;
    }
    setLocalStorage(IN_ROOM, '0');
    greetings.add(Greeting.boss, () =>
      viewManage.shortLoad(DRD.viewObject.wildBossAwardView, view => {
        view.init(award);
        view.show();
      }),
    );
  }

  #ask(row: WildBossRow): void {
    const { name = '' } = sysData.sysMonster.findMonsterById(row.monsterId) ?? {};
    setLocalStorage(IN_ROOM, '0');
    let isBack = false;
    const goBack = () => {
      isBack = true;
      void enterBoss(row);
    };
    viewManage.shortLoad(DRD.window.confirmwindow, view => {
      view.cancelCallback = () => {
        if (!isBack) void gameApi.bossApi.crosswildBossHandlerquit();
      };
      view.init(`你还在首领战场中，是否回去继续挑战${name}？`, goBack, '首领战场', '返回战场');
      view.show();
    });
  }
}
