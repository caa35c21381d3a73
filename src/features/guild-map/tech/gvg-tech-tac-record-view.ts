/*
 * Fetches the records of used tactics and shows them as a scrolling list. Each record becomes a
 * finished sentence with its time, and the slot's height is estimated from that text before the
 * row exists. The row itself is filled later, through the slot's callback.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { TacticRecord } from '#messages/records/guild-map';
import { gameApi } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import { getFullTimeFormate } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import type { GvgTechView } from './gvg-tech-view';

interface TacticLine {
  detail: string;
  /** Server seconds. */
  dtTime: number;
}

/**
 * Counted in half-width characters, so 32 means 16 Chinese ones.
 */
const LINE_WIDTH = 32;

/** Who has used which tactic on which city. */
export class GvgTechTacRecordView extends Component {
  gvgTechTacRecordSV = ref(ScrollView);
  gvgTechTacRecordItem = ref(Prefab);
  nothingNode = ref(Node);
  #list: XScrollView | null = null;

  async init({ gvgMainView }: GvgTechView): Promise<void> {
    const reply = await gameApi.gvgApi.tacticsRecords();
    // The window may have been closed while the request was under way.
    if (!this.valid) return;
    const { mapId } = gvgMainView.gvgData;
    const lines = (reply?.list ?? []).map(record => ({
      detail: sentence(record, mapId),
      dtTime: record.dt ?? 0,
    }));
    this.nothingNode.active = lines.length === 0;
    this.#list ??= new XScrollView(this.gvgTechTacRecordSV);
    // The list object is kept between calls, so old slots must go first. Nothing is awaited from
    // here to `flush`, so two overlapping calls cannot mix their lines.
    this.#list.clear();
    for (const line of lines) {
      const slot = this.#list.add(this.gvgTechTacRecordItem);
      slot.node.height = this.getTacRecordHeight(line.detail);
      // `scrollItem` is read only in the callback, since the slot need not have its row yet. The
      // text goes in before the row is fitted.
      slot.initCallback = () => {
        slot.scrollItem!.getComponent(GvgTechTacRecordItem)!.init(line);
        slot.fitRow();
      };
    }
    this.#list.flush();
  }

  getTacRecordHeight(text: string): number {
    // Chinese characters count 2, others 1. Twenty Chinese characters make 40, so two lines and a
    // height of 35 * 2 + 66 = 136.
    const width = [...text].reduce((sum, char) => sum + (char >= '\u4e00' && char <= '\u9fa5' ? 2 : 1), 0);
    return 35 * Math.ceil(width / LINE_WIDTH) + 66;
  }
}

export function sentence({ guild = '', cityId, id = 0 }: TacticRecord, mapId: number): string {
  const { sysCrossGVG } = sysData;
  // Without a city, as for a tactic of the whole guild, this part of the sentence falls away.
  const city = cityId ? `对${sysCrossGVG.getBuilderById(cityId)?.name ?? ''}城池` : '';
  return `${guild}${city}使用了战术${sysCrossGVG.getTacticalConfig(id, mapId)?.name ?? ''}`;
}

export function recordTime(time: number): string {
  const { month, day, hour, minute, second } = getFullTimeFormate(time);
  // Hour 9, minute 5, second 7 become 09：05：07; month and day are not padded.
  const clock = [hour, minute, second].map(part => String(part).padStart(2, '0')).join('：');
  return `— ${month}月${day}日 ${clock}`;
}

export class GvgTechTacRecordItem extends Component {
  detail = ref(Label);
  time = ref(Label);

  init({ detail, dtTime }: TacticLine): void {
    this.detail.text = detail;
    this.time.text = recordTime(dtTime);
  }
}
