/*
 * Shows the ten highest damages against a boss, folded to three rows or unfolded, and the player's
 * own rank and damage below. Outside a fight `init` draws the given block a second later. In a
 * fight it draws the earlier block at once and keeps a copy, to which `updateRankInBossFight` adds
 * each hit before sorting and redrawing. Both ways end in `updateWildBossRank`, and `#own`
 * remembers the own place so that the arrow can redraw without working it out again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Layout } from '#engine/ui/layout';
import { Mask } from '#engine/ui/mask';
import { ScrollView } from '#engine/ui/scroll-view';
import type { PlayerShow } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { changeNumToK, deepCopy } from '#state/utils';
import { colors, textStyles } from '../../theme';
import { VACANT } from './rank-values';

export interface DamageEntry {
  showInfo: PlayerShow | null;
  /** The one before, which decides between equal damages. */
  rank: number;
  /**
   * An entry with 0 counts as unranked, and its row is drawn as vacant.
   */
  totalDamage: number;
}

interface Block {
  /**
   * Already in order, since drawing takes the position as the rank and does not sort.
   */
  players: DamageEntry[];
}

interface MiniRankData {
  data: Block;
  prevData: Block;
  /** Comes where the player may stand behind those listed. */
  selfRank?: DamageEntry;
}

interface OwnRank {
  player: DamageEntry;
  /** 0 for none. */
  rank: number;
}

/**
 * Shared by all who need an empty entry, so it must not be changed; a first hit gets an entry of
 * its own.
 */
const NOBODY: DamageEntry = { showInfo: null, rank: 0, totalDamage: 0 };

const ROWS = 10;
const COLLAPSED_ROWS = 3;

/** Who has done how much damage to a boss. In a fight it follows the player's own hits. */
export class CommonMiniRank extends Component {
  /** What is ranked. */
  title = ref(Label);
  miniRankSV = ref(ScrollView);
  /** With the children "txt_name" and "txt_damage". */
  miniRankItem = ref(Prefab);
  arrowBtn = ref(Node);
  wildBossSelfRank = ref(Label);
  wildBossSelfDamage = ref(Label);
  myColor = textStyles.power.color;
  otherColor: string = colors.textLight;
  _arrowDown = false;
  _isBossFight = false;
  _miniRankData: MiniRankData | null = null;
  _bossFightPlayers: DamageEntry[] = [];
  /** As shown last. */
  #own: OwnRank | null = null;

  get miniRankData(): MiniRankData | null {
    return this._miniRankData;
  }

  /** Its rows have no dots that could stand out over their corners; the next row would show in that margin. */
  override onLoad(): void {
    this.miniRankSV.getComponent(Mask)!.margin = 0;
  }

  /** Until the ranking comes, its places are free. */
  override start(): void {
    // Rows are there already if `init` drew a fight before this ran, and they must not be
    // overwritten.
    if (this.miniRankSV.content.children.length === 0)
      this.updateWildBossRank([], { player: NOBODY, rank: 0 });
  }

  init(data: MiniRankData, isBossFight = false): void {
    this._miniRankData = data;
    this._isBossFight = isBossFight;
    // A drawing still waiting from an earlier `init` would otherwise appear over the fight.
    this.unschedule(this.#drawData);
    if (isBossFight) {
      // Copied because hits change the totals and the sorting reorders the array, while the given
      // data should stay as it came.
      this._bossFightPlayers = deepCopy(data.prevData.players);
      this.#draw(data.prevData);
    } else this.scheduleOnce(this.#drawData, 1);
  }

  /** Adds to the player's own damage. */
  updateRankInBossFight(damage: number): void {
    const players = this._bossFightPlayers;
    let own = players.find(isOwn);
    if (!own) {
      own = { showInfo: playerData.getPlayerShow(), rank: 0, totalDamage: 0 };
      players.push(own);
    }
    own.totalDamage += damage;
    this.sortingPlayer(players);
    // The place is looked up after sorting. The entry's own `rank` keeps its old value, as it
    // decides the ties.
    this.#own = { player: own, rank: players.indexOf(own) + 1 };
    this.updateWildBossRank(players, this.#own);
  }

  hasSelfRank(): boolean {
    // Looks at the fight's copy, so it becomes true with the first hit at the latest.
    return this._bossFightPlayers.some(isOwn);
  }

  onclickArrowHandler(): void {
    this._arrowDown = !this._arrowDown;
    this.arrowBtn.setScale(this.arrowBtn.scaleX, -this.arrowBtn.scaleY);
    // In a fight the hits are only in the copy, so drawing the given block would lose them. Before
    // any data has come, only the arrow turns and the next drawing takes up the new state.
    if (this._isBossFight && this.#own) this.updateWildBossRank(this._bossFightPlayers, this.#own);
    else this.#drawData();
  }

  /** In place. */
  sortingPlayer(players: DamageEntry[]): DamageEntry[] {
    // At 100 damage each, the one with rank 2 stays ahead of the one with rank 3.
    return players.sort((a, b) => b.totalDamage - a.totalDamage || a.rank - b.rank);
  }

  getPlayerData(playerId: number, { players }: Block): OwnRank {
    const given = this._miniRankData?.selfRank;
    // A given own entry wins over the list, which may not reach down to the player's place.
    if (given) return { player: given, rank: given.rank };
    const index = players.findIndex(({ showInfo }) => showInfo?.id === playerId);
    // A player not found has index -1, which yields no entry and so rank 0. One found at index 4
    // has rank 5, but only with some damage done.
    const player = players[index] ?? NOBODY;
    return { player, rank: player.totalDamage > 0 ? index + 1 : 0 };
  }

  updateWildBossRank(players: readonly DamageEntry[], own: OwnRank): void {
    const { content } = this.miniRankSV;
    for (let i = 0; i < ROWS; i++) {
      // Rows are made once and filled again on later drawings. There are always ten, with vacant
      // places after the last player, and players beyond the tenth show no row.
      const row = content.children[i] ?? instantiate(this.miniRankItem);
      if (!row.parent) content.addChild(row);
      this.#fillRow(row, i + 1, players[i], own.rank);
    }
    this.#resize();
    this.wildBossSelfRank.text = own.rank === 0 ? '暂无排名' : `我的排名：${own.rank}`;
    this.wildBossSelfDamage.text = changeNumToK(own.player.totalDamage, 1);
    this.wildBossSelfRank.bold = this._isBossFight;
    this.wildBossSelfDamage.bold = this._isBossFight;
  }

  #fillRow(row: Node, rank: number, player: DamageEntry | undefined, ownRank: number): void {
    const name = row.child('txt_name')?.getComponent(Label);
    const damage = row.child('txt_damage')?.getComponent(Label);
    if (!name || !damage) return;
    const isHeld = !!player?.totalDamage;
    name.text = isHeld ? `${rank}.${plainText(player.showInfo?.name ?? '')}` : `${rank}   ${VACANT}`;
    damage.text = isHeld ? changeNumToK(player.totalDamage, 1) : '';
    for (const label of [name, damage]) {
      // Ranks start at 1, so an own rank of 0 highlights no row.
      label.color = isHeld && rank === ownRank ? this.myColor : this.otherColor;
      label.bold = this._isBossFight;
    }
  }

  #resize(): void {
    const list = this.miniRankSV;
    const rows = this._arrowDown ? ROWS : COLLAPSED_ROWS;
    const gap = list.content.getComponent(Layout)?.spacingY ?? 0;
    // There is one gap fewer than rows: at a row height of 30 and a gap of 4, three rows take 98
    // and ten take 336.
    const height = rows * this.miniRankItem.height + (rows - 1) * gap;
    // In a fight even the folded list scrolls, so the lower ranks can be reached.
    list.vertical = this._arrowDown || this._isBossFight;
    // Each hit comes through here. Leaving early while the size is the same keeps the list where
    // the player has scrolled it.
    if (height === list.node.height) return;
    list.node.height = height;
    list.scrollToTop();
  }

  /**
   * An arrow function held in a field, so that `unschedule` gets the same function that was
   * scheduled and `this` stays bound.
   */
  #drawData = (): void => {
    if (this._miniRankData) this.#draw(this._miniRankData.data);
  };

  #draw(block: Block): void {
    this.#own = this.getPlayerData(playerData.getPlayerId(), block);
    this.updateWildBossRank(block.players, this.#own);
  }
}

const isOwn = ({ showInfo }: DamageEntry): boolean => showInfo?.id === playerData.getPlayerId();
