/*
 * Fills the views of the trial with made-up progress, so that each can be looked at without
 * playing up to it. The player's data has to be set before a view is filled, as the views read it
 * at that moment.
 */
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { DungeonSelectAttrView } from '#features/trial/bonuses/dungeon-select-attr-view';
import type { ChapterRewardView } from '#features/trial/chapter-reward-view';
import { DungeonShilianView } from '#features/trial/dungeon-shilian-view';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';

const { CopyTypeTrial } = CopyType;

export default {
  'view/trial/page': (page: Node) => {
    // Floor 130 shows, the last one of chapter 13.
    playerData.role._roleData.copyLevel = { [CopyTypeTrial]: 129 };
    page.getComponent(DungeonShilianView)!.initView();
  },
  'view/trial/chapter_rewards': (view: ChapterRewardView) => {
    // With 129 floors cleared, chapter 12 is complete and unclaimed, while chapter 13 still lacks
    // one floor.
    Object.assign(playerData.role._roleData, {
      copyLevel: { [CopyTypeTrial]: 129 },
      copyChapter: { [CopyTypeTrial]: 11 },
    });
    view.initView(CopyTypeTrial);
    void view.show();
  },
  'view/trial/bonus_choice': (view: DungeonSelectAttrView) => {
    // In group 1 the second bonus is already chosen.
    playerData.dungenAttrData.addAttr = { 1: 2 };
    view.setData(1, [1, 2, 3], () => {});
    void view.show();
  },
} satisfies Samples;
