/*
 * Fills one row of a top list from a ranking entry: place, name, value and head. The label steers
 * both the wording of the value and, through showGrade, whether a grade picture stands beside it.
 * CommonRank uses showGrade for the player's own row as well.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { RankEntry } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';
import { CommonHead } from '../players/common-head';
import { gradeOf, valueTextOf } from './rank-values';

/** A place of a top list. */
export class CommonRankItem extends Component {
  txt_rank = ref(Label);
  txt_name = ref(Label);
  txt_hurt = ref(Label);
  head = ref(CommonHead);
  gradeIcon = ref(Sprite);

  /** Places count from 0. */
  setData(index: number, entry: RankEntry, label = ''): void {
    // Index 3 is written as place 4.
    this.txt_rank.text = String(index + 1);
    this.txt_name.text = plainText(entry.name ?? '');
    this.txt_hurt.text = valueTextOf(entry, label);
    showGrade(this.gradeIcon, entry, label);
    this.head.init(entry.id, entry.head, 1, entry.role_type, true, entry.serverId);
  }
}

/** Lists of arena grades show their pictures too. */
export function showGrade(sprite: Sprite, entry: RankEntry, label: string): void {
  const grade = label.includes('段位') ? gradeOf(entry) : undefined;
  // A label without 段位 or an unknown grade switches the sprite off, so a picture set for an
  // earlier entry does not stay visible.
  sprite.node.active = !!grade;
  if (grade) void setSprite(sprite, DRD.icon.gradeIcon + grade.picture);
}
