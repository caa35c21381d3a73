/*
 * Switches one window between the players whose score can be taken and the record of past
 * snatches. init stores the expedition view and the page, then flushGESnatchView sets title and
 * toggle and has the chosen page load itself. Clicks on a toggle take the same path, unless that
 * page is already shown.
 */
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { GuildExpeditionView } from '../guild-expedition-view';
import { GESnatchPlayerView, GESnatchRecordView, GESnatchViewType } from './snatch-pages';

const titles = { [GESnatchViewType.SNATCH]: '抢夺积分', [GESnatchViewType.RECORD]: '抢夺记录' };

/** Takes score from other players, and tells of it. */
export class GuildExpeditionSnatchView extends HalfFullScreenView {
  recordView = ref(GESnatchRecordView);
  snatchView = ref(GESnatchPlayerView);
  snatchTags = refs(Toggle);
  title = ref(Label);
  _viewType: GESnatchViewType = GESnatchViewType.SNATCH;
  _view!: GuildExpeditionView;

  init(view: GuildExpeditionView, type: GESnatchViewType = GESnatchViewType.SNATCH): void {
    this._view = view;
    this._viewType = type;
    this.flushGESnatchView(type);
  }

  flushGESnatchView(type: GESnatchViewType): void {
    const isRecord = type === GESnatchViewType.RECORD;
    this.title.text = titles[type];
    // The page type is also the index of its toggle, so the toggles must be in the order snatch,
    // record.
    this.snatchTags[type]!.checked = true;
    if (isRecord) void this.recordView.init();
    else void this.snatchView.init(this._view);
  }

  onClickToggle(_event: unknown, data: string): void {
    const type = Number(data) as GESnatchViewType;
    if (type === this._viewType) return;
    // Stored before the page is filled, so that another event for the same toggle is ignored.
    this._viewType = type;
    this.flushGESnatchView(type);
  }
}
