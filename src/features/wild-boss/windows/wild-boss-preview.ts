/*
 * Shows what one boss gives to its owner, to the last striker and to each place by damage, with
 * the player's own place below. The config decides how many places there are, and the players are
 * matched to them by index alone, so the array has to arrive sorted by damage, highest first. init
 * stores the boss and the players before #showPlaces reads both.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import type { WildBossPlayer } from '#messages/records/wild-boss';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { showAwards } from '../list/awards';
import { WildBossDamgePvItem } from './wild-boss-damge-pv-item';

/** What a boss brings: its owner, the first ten by damage, and who strikes last. */
export class WildBossPreview extends ViewObject {
  tabs = refs(Toggle);
  ownerContent = ref(Node);
  killContent = ref(Node);
  damageSV = ref(ScrollView);
  damageItem = ref(Prefab);
  ownDamage = ref(Label);
  #players: readonly WildBossPlayer[] = [];
  #bossId = 0;
  #list: XScrollView | null = null;

  /** From where it is fought, with those who fight it. */
  init(bossId: number, players: readonly WildBossPlayer[] = []): void {
    this.#bossId = bossId;
    this.#players = players;
    const { ownerReward = [], killReward = [] } = sysData.sysWildBoss.getWildBossConfigById(bossId) ?? {};
    showAwards(this.ownerContent, ownerReward);
    showAwards(this.killContent, killReward);
    this.#showPlaces();
    this.tabs[0]!.checked = true;
  }

  #showPlaces(): void {
    const places = sysData.sysWildBoss
      .getWildBossRankConfigById(this.#bossId)
      .map(({ reward: items }, index) => {
        // With two players, index 2 finds nobody: damage falls back to 0 and rank 3 is drawn as
        // empty. A player listed with no damage counts as empty too.
        const { showInfo, totalDamage: damage = 0 } = this.#players[index] ?? {};
        return { rank: index + 1, isEmpty: damage === 0, name: showInfo?.name ?? '', damage, items };
      });
    // Made on the first call and kept, so a later init fills the same list again.
    this.#list ??= new XScrollView(this.damageSV);
    this.#list.showRows(places, this.damageItem, WildBossDamgePvItem, (item, place) => item.init(place));
    const index = this.#players.findIndex(({ showInfo }) => showInfo?.id === playerData.getPlayerId());
    // A player who isn't listed has index -1, which finds no entry, so damage is 0 and no rank is
    // shown. At index 4 with some damage he is fifth.
    const damage = this.#players[index]?.totalDamage ?? 0;
    const rank = damage > 0 ? index + 1 : '暂无排名';
    this.ownDamage.text = `我的排名：${rank}  伤害：${changeNumToK(damage, 1)}`;
  }
}
