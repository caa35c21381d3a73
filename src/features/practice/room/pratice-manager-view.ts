/*
 * Edits what a room's master asks of guests, as a draft held in three private fields. start()
 * fills the draft from the server, the click handlers change it and redraw through #show, and the
 * server hears of it when onclickSave sends all three values together.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { ViewObject } from '#ui/views/view-object';
import { HIGHEST_RATE } from '../rules';

/** What guests pay in the player's room. */
export class PraticeManagerView extends ViewObject {
  isOpen = ref(Toggle);
  settings = ref(Node);
  limits = refs(Toggle);
  rate = ref(Label);
  #open = 0;
  #limit = 0;
  #rate = 5;

  override async start(): Promise<void> {
    this.settings.active = false;
    const reply = replyOf(await gameApi.praticeApi.requestPratiseManager());
    // The view may have been closed during the wait, and from here on its nodes are used.
    if (!this.valid) return;
    if (!reply) {
      this.close();
      return;
    }
    const { open = 0, limit = 0, rate = 5 } = reply;
    [this.#open, this.#limit, this.#rate] = [open, limit, rate];
    this.#show();
  }

  #show(): void {
    this.isOpen.checked = this.#open === 1;
    this.settings.active = this.#open === 1;
    for (const [i, toggle] of this.limits.entries()) toggle.checked = i === this.#limit;
    this.rate.text = `${this.#rate}%`;
  }

  onclickOpen(): void {
    // Flips between 0 and 1, the two values that #show tells apart.
    this.#open = 1 - this.#open;
    this.#show();
  }

  onclickLimit(_event: unknown, limit: string): void {
    this.#limit = Number(limit);
    this.#show();
  }

  onclickRate(_event: unknown, by: string): void {
    // Kept from 1 to HIGHEST_RATE, which is 20: 18 with a step of 5 stops at 20, and 5 with a step
    // of -5 stops at 1.
    this.#rate = Math.max(1, Math.min(HIGHEST_RATE, this.#rate + Number(by)));
    this.#show();
  }

  async onclickSave(): Promise<void> {
    const { code } = await gameApi.praticeApi.requestPratiseManagerSet(this.#open, this.#limit, this.#rate);
    if (code !== MsgCode.OK) return;
    this.viewManage.showTips('设置成功');
    if (this.valid) this.close();
  }
}
