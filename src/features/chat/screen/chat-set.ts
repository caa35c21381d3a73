/*
 * Lets the player tick the channels for the home screen. The marks themselves hold the choice:
 * they are set from storage on loading, and each tap stores them all.
 */
import { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { ViewObject } from '#ui/views/view-object';
import { chooseChannels, chosenChannels } from '../home-channels';

/** Whose messages the home screen shows. */
export class ChatSet extends ViewObject {
  /** One for each choice. */
  gouNode = refs(Node);

  override onLoad(): void {
    for (const [i, isChosen] of chosenChannels().entries()) this.gouNode[i]!.active = isChosen;
  }

  /**
   * The index arrives as text and must follow the order of channels in home-channels.ts.
   */
  onClickBtn(_event: unknown, index: string): void {
    const mark = this.gouNode[Number(index)]!;
    mark.active = !mark.active;
    chooseChannels(this.gouNode.map(({ active }) => active));
  }

  onClose(): void {
    this.close();
  }
}
