/*
 * Sets up debug samples of pet views and of single nodes of them. Some first call ownStars or
 * lineUp, which write into the shared player state and leave it changed for whatever is shown
 * next; the rest only call init with fixed arguments or none.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { PetSuggestLineupView } from '#features/pets/line-ups/pet-suggest-lineup-view';
import { PetUsedbg } from '#features/pets/line-ups/pet-usedbg';
import type { PetAllPreview } from '#features/pets/pet-all-preview';
import type { PetGetRewardView } from '#features/pets/pet-get-reward-view';
import type { PetUpAll } from '#features/pets/stars/pet-up-all';
import type { PetUpgradePreview } from '#features/pets/stars/pet-upgrade-preview';
import { PetUpgradeStarDetail } from '#features/pets/stars/pet-upgrade-star-detail';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** Forms of the turtle, the unicorn and the dragon with stars. */
const [TURTLE, UNICORN, DRAGON] = [11_307, 11_411, 11_615];

/**
 * Amounts and unlocked ids are two separate lists of the same five pets, so a change to one needs
 * the same change in the other.
 */
function ownStars(): void {
  own({ [TURTLE]: 3, [UNICORN]: 1, [DRAGON]: 1, 11407: 12, 11607: 1 });
  playerData.pet.unlock([TURTLE, UNICORN, DRAGON, 11_407, 11_607]);
}

/**
 * Place 1 gets the dragon, 2 the unicorn, 3 the turtle and 4 the pet 11_407, all in scheme 1,
 * which is then made the current one.
 */
function lineUp(): void {
  ownStars();
  for (const [i, id] of [DRAGON, UNICORN, TURTLE, 11_407].entries()) {
    playerData.pet.usedPet([{ iSId: 1, iPos: i + 1, id }]);
  }
  playerData.pet.changeiCurScheme(1);
}

export default {
  'view/petGetRewardView': (view: PetGetRewardView) => view.init(11_206, 0),
  'view/pet/stars/star_page': (node: Node) => {
    ownStars();
    // A node without the component is left as it is. The unicorn is among the pets that ownStars
    // has just unlocked.
    node.getComponent(PetUpgradeStarDetail)?.init(sysData.sysPet.findById(UNICORN)!, 1, null);
  },
  'view/petUpAll': (view: PetUpAll) => view.init(4, UNICORN),
  'view/petUpgratePreview': (view: PetUpgradePreview) => view.init(),
  'view/petSuggestLineupView': (view: PetSuggestLineupView) => {
    ownStars();
    view.init();
  },
  'view/petAllPreview': (view: PetAllPreview) => view.init(),
  'view/pet/line_ups/option': () => lineUp(),
  'view/pet/line_ups/used': (node: Node) => {
    lineUp();
    node.getComponent(PetUsedbg)?.init();
  },
} satisfies Samples;
