import type { Component } from '#engine/component';
import type { FightRecord } from '#messages/records/fight-record';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { OccupationPVPHelper } from '../occupation-pvp-helper';

/** The fights of a match, each of which is shown when its session begins. */
export class SessionReplays {
  /** From 0; -1 while none is on. */
  sessionIndex = -1;
  /** In server seconds; 0 for none. */
  sessionEndTime = 0;
  readonly #reports = new Map<string, FightRecord>();

  /** `ended` runs after each of them. */
  constructor(
    readonly owner: Component,
    readonly ended: () => void,
  ) {}

  /** `ends` are those of the sessions. While a round waits for its fight, the first one is the present one. */
  update(ends: readonly number[], now: number): void {
    this.sessionIndex = ends.findIndex(end => end > now);
    this.sessionEndTime = ends[this.sessionIndex] ?? 0;
  }

  clear(): void {
    this.#reports.clear();
  }

  keep(round: number, records: readonly FightRecord[]): void {
    this.clear();
    const { seenFights } = playerData.occupationPVPData;
    for (const [i, record] of records.entries())
      if (!seenFights.has(record.dtMill ?? 0)) this.#reports.set(`${round}_${i + 1}`, record);
  }

  /** Each only once, and only for who looks. One that begins while another is shown comes after that, if it is still on. */
  async show(round: number | undefined): Promise<void> {
    const key = `${round}_${this.sessionIndex + 1}`;
    const record = this.#reports.get(key);
    if (!record || OccupationPVPHelper.isPlaying || !this.#isSeen) return;
    this.#reports.delete(key);
    playerData.occupationPVPData.seenFights.add(record.dtMill ?? 0);
    await OccupationPVPHelper.openFight(this.owner.node, record);
    if (this.owner.valid) this.ended();
  }

  get #isSeen(): boolean {
    const top = viewManage.getTopView()?.node;
    for (let { node } = this.owner as { node: Component['node'] | null }; node; node = node.parent)
      if (node === top) return this.owner.node.activeInScene;
    return false;
  }
}
