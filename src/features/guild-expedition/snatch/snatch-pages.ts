/*
 * Loads the two pages of the snatch window, each with its own request to the server. Both stop
 * when no answer comes or the page is gone, which leaves the rows as they were. Otherwise they
 * show a notice for an empty list and hand the entries to the rows.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { gameApi } from '#startup/game-api';
import { RowList } from '#ui/kit/row-list';
import { scoreOf } from '../expedition-rank';
import type { GuildExpeditionView } from '../guild-expedition-view';
import { GuildExpeditionRecordItem, GuildExpeditionSnatchItem, type SnatchRecord } from './snatch-rows';

/**
 * The numbers also serve as toggle indexes and as the data of toggle clicks, so they can't be
 * changed here alone.
 */
export const GESnatchViewType = { SNATCH: 0, RECORD: 1 } as const;
export type GESnatchViewType = (typeof GESnatchViewType)[keyof typeof GESnatchViewType];

/** Players to choose from. */
const SHOWN = 10;

/** Whose score can be taken. */
export class GESnatchPlayerView extends Component {
  rows = ref(RowList);
  nothingTips = ref(Node);

  async init(view: GuildExpeditionView): Promise<void> {
    const reply = await gameApi.guildApi.onTargetList();
    if (!reply || !this.valid) return;
    // Sorted by score from high to low before the cut, so the ten highest remain and i + 1 is the
    // place among them.
    const targets = (reply.list ?? []).sort((a, b) => scoreOf(b) - scoreOf(a)).slice(0, SHOWN);
    this.nothingTips.active = targets.length === 0;
    this.rows.showRows(targets, GuildExpeditionSnatchItem, (row, target, i) => row.init(target, i + 1, view));
  }
}

/** Who has taken score from whom. */
export class GESnatchRecordView extends Component {
  rows = ref(RowList);
  nothingTips = ref(Node);

  async init(): Promise<void> {
    const reply = await gameApi.guildApi.onTaoFaRecord();
    if (!reply || !this.valid) return;
    // The server sends each record as a JSON text of its own.
    const records = (reply.list ?? []).map(text => JSON.parse(text) as SnatchRecord);
    this.nothingTips.active = records.length === 0;
    this.rows.showRows(records, GuildExpeditionRecordItem, (row, record) => row.init(record));
  }
}
