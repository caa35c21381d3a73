/*
 * Lists the cities of the map under three tabs and counts those held and those marked for
 * gathering. The rows are built from the main view's shared city data at each draw, so a redraw is
 * enough to show news or a changed mark. Both events redraw the tab that is open. The rows get
 * this view passed in, and use it to reach the main view and to ask for a redraw.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { CityWallViewType, GvgObjectType } from '../kinds';
import type { GvgMainView } from '../screen/gvg-main-view';
import { type CityEntry, GvgCityWallItem } from './gvg-city-wall-item';

const { NONE, ALL, MY_OCC, CURR_ASS } = CityWallViewType;

/** All cities of the map, those of the own guild, or those where it gathers. */
export class GvgCityWallView extends HalfFullScreenView {
  gvgCityWallSV = ref(ScrollView);
  gvgCityWallItemPrefab = ref(Prefab);
  occCount = ref(Label);
  assCount = ref(Label);
  nothingNode = ref(Node);
  /**
   * NONE until init chooses the tab of all cities.
   */
  _type: number = NONE;
  _view!: GvgMainView;
  _xGvgCityWallSV: XScrollView | null = null;

  override start(): void {
    // The redraw is scheduled and not done within the event, so it reads the data after the
    // handler has returned.
    overallEventTarget.on('onGVGCityUpdate', () => this.scheduleOnce(this.#redraw), this);
    overallEventTarget.on('onGVGGuildUpdate', () => this.scheduleOnce(this.#redraw), this);
  }

  get gvgMainView(): GvgMainView {
    return this._view;
  }

  get type(): number {
    return this._type;
  }

  init(view: GvgMainView): void {
    this._view = view;
    this._type = ALL;
    this.flushGvgCityWallView(ALL);
  }

  /**
   * A field and not a method, so it can be handed to the scheduler without losing this. It reads
   * the tab when it runs, not when it was scheduled.
   */
  #redraw = (): void => this.flushGvgCityWallView(this._type);

  flushGvgCityWallView(type: number): void {
    const cities = this.getCityWallList(type);
    this.nothingNode.active = cities.length === 0;
    // Made at the first draw and kept, so later draws fill the same list.
    this._xGvgCityWallSV ??= new XScrollView(this.gvgCityWallSV);
    this._xGvgCityWallSV.showRows(cities, this.gvgCityWallItemPrefab, GvgCityWallItem, (row, city) =>
      row.init(city, this),
    );
    this.updateOccInfo();
  }

  /**
   * Counts over the full data, whatever tab is open: with two held cities it shows 2 against the
   * limit even under the tab of gathering places.
   */
  updateOccInfo(): void {
    const { occupationLimit, AssemblyLimit } = sysData.sysCrossGVG.crossGVGMainConfg;
    this.occCount.text = `占领：${this.getCityWallList(MY_OCC).length}/${occupationLimit}`;
    this.assCount.text = `集结：${this.getCityWallList(CURR_ASS).length}/${AssemblyLimit}`;
  }

  /**
   * Builds new entries on each call and never hands out the shared state. The filter works on the
   * map's own values, and only what is left gets turned into entries.
   */
  getCityWallList(type: number): CityEntry[] {
    const gid = playerData.guild.guilddata?.gid;
    return [...this._view.gvgData.gvgCityWallData]
      .filter(([id, { guildData, isAssemble }]) => {
        // The data may also hold mines, bosses and camps. An id without a table row is dropped
        // here as well, which the rows rely on.
        if (sysData.sysCrossGVG.getBuilderById(id)?.type !== GvgObjectType.CITY_WALL) return false;
        // The guild data must exist before the ids are compared, so a free city never counts as
        // our own.
        if (type === MY_OCC) return !!guildData && guildData.guildId === gid;
        // What arrives here is either the tab of gathering places, which needs the mark, or the
        // full list, which lets the city through.
        return type !== CURR_ASS || isAssemble;
      })
      .map(([id, { countDown, guildData, num, isAssemble, occState, giveUpDt }]) => ({
        id,
        protectEndTime: countDown,
        occGuildName: guildData?.name ?? '无',
        currGarrison: num,
        isAssemble,
        occState,
        giveUpDt,
      }));
  }

  onClickToggle(_event: unknown, number: string): void {
    const type = Number(number);
    // A tap on the open tab does nothing, so it also keeps its scroll position.
    if (type === this._type) return;
    this._type = type;
    this.flushGvgCityWallView(type);
    this.gvgCityWallSV.scrollToTop();
  }
}
