/*
 * Lets a character on the guild grounds greet, chat at intervals and answer clicks, and keeps his
 * red mark current. On enabling he chooses among lines that nobody beside him is saying, judged by
 * the open speech of the others under the same parent. `id` decides who carries the mark, which
 * goes to his book and to the minimap once one is set.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { hasDot } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { GuildAssistState } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { pick } from '#state/utils';
import { Speech } from '#ui/walk/speech';
import type { GuildMiniMap } from './guild-mini-map';

/** Seconds that a line stays. */
const LINE = 5;

/** Who bargains for the guild. */
const DEALER = 1;

/** Somebody who stands on the grounds and talks. */
export class GuildNPC extends Component {
  speech = ref(Speech);
  /** Shows that something waits with him. */
  book = optional(Node);
  miniMap: GuildMiniMap | null = null;
  id = 0;

  override onLoad(): void {
    for (const event of ['GuildAssistStateChange', 'GuildDonateChange'] as const)
      overallEventTarget.on(event, this.setRed, this);
  }

  override onEnable(): void {
    const { GuildNPCTalk, GuildNPCRandomTalk, GuildNPCRandomTalkTime } = sysData.sysGuild.guildParameter;
    const anyLine = () => pick(GuildNPCRandomTalk.filter(line => !this.#isSaid(line))) ?? '';
    // He greets with the common line unless a neighbour is saying it. Then a free random line is
    // taken; if those are all being said too, `anyLine` gives '' and `||` falls back to the
    // greeting.
    this.speech.say((this.#isSaid(GuildNPCTalk) && anyLine()) || GuildNPCTalk, LINE);
    this.speech.talk(anyLine, GuildNPCRandomTalkTime, LINE);
    this.setRed();
  }

  /** By somebody beside him, at this moment. */
  #isSaid(line: string): boolean {
    const neighbours = this.node.parent?.getComponentsInChildren(GuildNPC) ?? [];
    return neighbours.some(
      ({ speech }) => speech !== this.speech && speech.isOpen && speech.text.text === line,
    );
  }

  onClickNpc(_event?: unknown, number = ''): void {
    if (number === String(DEALER)) sysData.sysFuncOpen.goHome(Functions.GUILD_BARGAIN);
  }

  setRed = (change?: { state: number }): void => {
    // A donation is told without `change` and so passes; an assist change counts only in the state
    // `everything`.
    if (this.id !== DEALER || (change && change.state !== GuildAssistState.everything)) return;
    const isRed = hasDot(Functions.GUILD_BARGAIN);
    if (this.book) this.book.active = isRed;
    this.miniMap?.show('npc', isRed);
  };
}
