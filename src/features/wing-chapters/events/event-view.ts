import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { WingEventRow } from '../rows';
import type { EventOption } from '../wing-level-data';

/** What opens for an event of a node. */
export abstract class EventView extends HalfFullScreenView {
  _eId = 0;
  _nodeId = 0;
  /** The chapter. */
  _mapId = 0;
  /** Place of the event in the list of the node. */
  _eind = 0;
  /** Closes once the event is done, however the view has come to know of it. */
  protected readonly endsWithEvent: boolean = true;
  #hasBegun = false;

  override onLoad(): void {
    overallEventTarget.on('WingLevelEventChange', this.#follow, this);
  }

  /** Again after a fight, or when a window over the view has gone: by then the player has chosen something. */
  override onEnable(): void {
    if (this.#hasBegun) return;
    this.#hasBegun = true;
    this.checkData();
  }

  /** Fills the view. */
  protected abstract checkData(): void;

  /** Before the view shows. */
  initData(eventId: number, nodeId: number, chapterId: number, index: number): void {
    this._eId = eventId;
    this._nodeId = nodeId;
    this._mapId = chapterId;
    this._eind = index;
  }

  get _evo(): WingEventRow | undefined {
    return sysData.sysWingLevel.getEeventConf(this._eId);
  }

  protected get isDone(): boolean {
    return playerData.wingLevelData.isEventDone(this._nodeId, this._eind);
  }

  /** The four values that each request of an event carries. */
  protected get place(): [chapterId: number, nodeId: number, index: number, eventId: number] {
    return [this._mapId, this._nodeId, this._eind, this._eId];
  }

  /** False when the server has refused, or has not answered. */
  protected async settle(option?: EventOption): Promise<boolean> {
    return (await playerData.wingLevelData.settleEvent(...this.place, option)) !== null;
  }

  #follow = (): void => {
    // With a new week the map closes, and nothing on it can be done any more.
    const hasMap = playerData.wingLevelData.winglevelScene !== null;
    if (!hasMap || (this.endsWithEvent && this.isDone)) this.close();
    else this.changed?.();
  };

  /** Something has happened on the map. */
  protected changed?(): void;
}
