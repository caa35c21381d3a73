/*
 * Opens the screen that follows a fight: who has won, points and rewards, both fighters, and the
 * ways on to details, sharing or advice. `showResult` is the entry for the arena; it joins the
 * scores to the first fighter of each side, then gives the view its data and a callback for
 * sharing. The view takes the kind of fight as an argument, so `init` also serves fights without
 * points or against a monster. It only displays and books nothing.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { shareFight } from '#features/chat/cards/shared-fights';
import { showAdvice } from '#features/stages/fight/defeat';
import type { Values } from '#messages/fields';
import type { FightScores } from '#messages/records/arena';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { PlayerData } from '#state/player-data';
import { ChannelType, ChatBattleType } from '#state/public-def/chat';
import { loadUIRole, showMonster } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';

/** What the fight was for. */
export const FightKind = { arena: 1, grading: 2, match: 3 } as const;
/**
 * The union of the values above, 1, 2 or 3. It bears the name of the object, so one import brings
 * both the constants and the type.
 */
export type FightKind = (typeof FightKind)[keyof typeof FightKind];

type Scores = Values<typeof FightScores>;

/** With what he has on the ladder now, and what the fight has changed. */
type Scored = FighterRecord & { score?: number; scoreAdd?: number };

/**
 * The points are optional, so a fighter may come without them; `pointsOf` then leaves his label
 * empty.
 */
export interface ScoredRecord extends Omit<FightRecord, 'leftFights' | 'rightFights'> {
  leftFights?: Scored[];
  rightFights?: Scored[];
}

/** Of the first of each side. */
export function withScores(record: FightRecord, scores: Scores): ScoredRecord {
  // Builds new lists and new first fighters and leaves `record` as it was, since the caller still
  // uses it. A side without fighters gets one entry that holds nothing but the scores.
  const { leftFights: [own, ...left] = [], rightFights: [enemy, ...right] = [] } = record;
  const { selfScore, selfAdd, enemyScore, enemyAdd } = scores;
  return {
    ...record,
    leftFights: [{ ...own, score: selfScore, scoreAdd: selfAdd }, ...left],
    rightFights: [{ ...enemy, score: enemyScore, scoreAdd: enemyAdd }, ...right],
  };
}

/** After a fight in the arena; the rewards are stored already. */
export function showResult(record: FightRecord, rewards: readonly ItemChange[], scores: Scores): void {
  viewManage.open(DRD.viewObject.jjcViewSumUp, view => {
    const { leftFights: [own] = [] } = record;
    view.init(withScores(record, scores), FightKind.arena, rewards, scores.selfAdd ?? 0);
    // Either order of `init` and this call works: `init` shows the button if a callback is set
    // already, and this call shows it afterwards.
    view.openShareBtn(() => {
      // Only the id of the first fighter on the left and the time of the fight are passed on, not
      // the record itself.
      shareFight({ targetId: own?.id, dtMill: record.dtMill }, ChatBattleType.ARENA, ChannelType.WORLD);
    });
  });
}

/** Who has won, with what both have gained by it. */
export class AreneViewSumUp extends FullScreenView {
  win = ref(Node);
  lose = ref(Node);
  /** Of points; grading fights have none. */
  leftIcon = refs(Node);
  rightIcon = refs(Node);
  selfnamelabel = ref(Label);
  selfpointslabel = ref(Label);
  enemynamelabel = ref(Label);
  enemypointslabel = ref(Label);
  /** What the fight has brought or cost on the ladder. */
  gain = ref(Label);
  /** Only when there are any. */
  rewardTitle = refs(Node);
  rewarditem = ref(Prefab);
  content = ref(Node);
  modelLeft = ref(Node);
  modelRight = ref(Node);
  infoButton = ref(Node);
  /** How to get stronger, after a defeat. */
  suggestBtn = ref(Node);
  shareBtn = ref(Node);
  #record: ScoredRecord = {};
  #share: (() => void) | null = null;

  init(
    record: ScoredRecord,
    kind: FightKind,
    list: readonly ItemChange[],
    points: number,
    monsterId?: number,
  ): void {
    const { leftFights: [own = {}] = [], rightFights: [enemy = {}] = [], winSide = 0 } = record;
    // Side 0 is the left one, the player's. A record without `winSide` has got 0 above and
    // therefore counts as a victory.
    const hasWon = winSide === 0;
    this.#record = record;
    this.win.active = hasWon;
    this.lose.active = !hasWon;
    if (hasWon) void audioManage.playOneShot('sound/sound_3');
    const hasPoints = kind !== FightKind.grading;
    for (const icon of [...this.leftIcon, ...this.rightIcon]) icon.active = hasPoints;
    this.selfnamelabel.text = plainText(own.name ?? '');
    this.enemynamelabel.text = plainText(enemy.name ?? '');
    // No change leaves the label empty, because 0 is falsy; a loss of 10 still shows as -10.
    this.gain.text = points ? `积分${signed(points)}` : '';
    this.selfpointslabel.text = pointsOf(own);
    this.enemypointslabel.text = pointsOf(enemy);
    for (const node of this.rewardTitle) node.active = list.length > 0;
    showRows(this.content, this.rewarditem, list, PropItem, (cell, { itemId = 0, amount = 0 }) =>
      cell.setData({ itemId, amount }),
    );
    this.#showFighter(this.modelLeft, own);
    this.#showFighter(this.modelRight, enemy, monsterId);
    // They face each other.
    this.modelRight.setScale(-Math.abs(this.modelRight.scaleX), this.modelRight.scaleY);
    // Robots have no attributes that could be compared.
    this.infoButton.active = !!enemy.attrs;
    this.suggestBtn.active = !hasWon;
    this.shareBtn.active = this.#share !== null;
  }

  openShareBtn(share: () => void): void {
    this.#share = share;
    this.shareBtn.active = true;
  }

  onclickShare(): void {
    this.#share?.();
  }

  onclickInfo(): void {
    viewManage.shortLoad('view/home/battle/battle_details', view => {
      view.show();
      view.setData(this.#record);
    });
  }

  onclickSuggest(): void {
    // Closed first, so that this screen does not stay open beneath the advice.
    this.close();
    showAdvice(false);
  }

  #showFighter(holder: Node, { role_type = 1, skins }: FighterRecord, monsterId = 0): void {
    // `init` may run again on the same view; without this the former model would stay beside the
    // new one.
    holder.destroyAllChildren();
    // An id above 0 takes precedence over role and skins. The player's own side passes none and
    // gets the default 0, which leads to the role model.
    if (monsterId > 0) void showMonster(monsterId, holder);
    else void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), holder);
  }
}

/**
 * A negative number brings its own sign: 20 becomes +20, 0 becomes +0, and -10 stays -10.
 */
const signed = (change: number): string => `${change >= 0 ? '+' : ''}${change}`;

/**
 * A score of 1120 with a change of 20 gives "1120 (+20)". A score of 0 is shown as well, since
 * only undefined leaves the text empty.
 */
const pointsOf = ({ score, scoreAdd = 0 }: Scored): string =>
  score === undefined ? '' : `${score} (${signed(scoreAdd)})`;
