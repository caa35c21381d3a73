/*
 * Opens the won cards with four made-up prizes; the view has to finish showing before `init` fills
 * it.
 */
import type { Samples } from '#debug/samples';
import type { WonCards } from '#features/prize-draws/won-cards';

export default {
  'view/activity/won_cards': async (view: WonCards) => {
    await view.show();
    view.init('福袋开启', [
      { itemId: 112_003, amount: 170 },
      { itemId: 1006, amount: 1000 },
      { itemId: 3010, amount: 8 },
      { itemId: 1008, amount: 15 },
    ]);
  },
} satisfies Samples;
