/*
 * Fills four pet views with made-up data. The main view and the details first write the owned pets
 * into the shared player state, then choose a page by one common counter; the other two take fixed
 * values alone.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { PetOneKeySynView } from '#features/pets/compound/pet-one-key-syn-view';
import type { PetDetails } from '#features/pets/details/pet-details';
import type { PetSkillTips } from '#features/pets/details/pet-skill-tips';
import { type PetMainView, PetViewType } from '#features/pets/pet-main-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** One of each animal, of all qualities, the best with all stars. */
const pets = [11_117, 11_212, 11_307, 11_406, 11_505, 11_604, 11_703, 11_817, 11_901, 12_001];

/**
 * Amounts grow in steps of 12 from 1 to 109 along the list, and the first two pets take places 1
 * and 2 of scheme 1.
 */
function ownPets(): void {
  own(Object.fromEntries(pets.map((id, i) => [id, 1 + i * 12])));
  playerData.pet.petdata.infos1 = pets.map(id => ({ id, iLv: 0 }));
  playerData.pet.setSchemeInfo({ iSId: 1, iPos: 1, id: pets[0]! });
  playerData.pet.setSchemeInfo({ iSId: 1, iPos: 2, id: pets[1]! });
}

/** For views that show the other page each time. */
let opened = 0;

export default {
  'view/petMainView': (view: PetMainView) => {
    ownPets();
    // The counter also moves when the details are opened, so doing that in between changes which
    // page comes next here.
    view._viewType = opened++ % 2 === 0 ? PetViewType.PET : PetViewType.FUSTION;
  },
  'view/petDetails': (view: PetDetails) => {
    ownPets();
    Object.assign(view, { petData: sysData.sysPet.findById(pets[7]!), petIndex: 7 });
    view.onclickTab(null, opened++ % 2 === 0 ? '1' : '2');
  },
  'view/petSkillTips': (view: PetSkillTips) => view.setData(708),
  'view/petOneKeySynView': (view: PetOneKeySynView) => {
    // Ids start at 11_100 plus the quality and go up by 100, so quality 4 ends at 12_004 with an
    // amount of 138.
    const items = (quality: number) =>
      Array.from({ length: 10 }, (_, i) => ({ itemId: 11_100 + i * 100 + quality, amount: 3 + i * 15 }));
    view.init([1, 2, 3, 4].flatMap(items), [2, 3, 4, 5].flatMap(items));
  },
} satisfies Samples;
