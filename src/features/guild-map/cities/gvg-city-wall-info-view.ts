/*
 * Shows one city and turns the buttons pressed on it into actions. Its record comes from the
 * server, or from the map's data and the table when the city is not open yet or no answer came.
 * The getters below read that record, and the drawing methods and the panel for gains and times
 * use them. News of the city is merged into the same record and drawn again, while the state
 * shared with the map and the city list lives in the main view's gvgData. init has to come before
 * anything that draws.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import type { MapCity } from '#messages/records/guild-map';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { getSecond, setSprite } from '#state/utils';
import { Castle } from '#ui/map/castle';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import type { CityState } from '../gvg-data';
import { GvgCwOccupyState, GvgCwProtectState, GvgObjectType, GvgTechViewType } from '../kinds';
import { ownerOf, signOf } from '../map/gvg-object';
import type { MapPlaceRow } from '../rows';
import type { GvgMainView } from '../screen/gvg-main-view';
import { GvgCityWallSubInfoView } from './gvg-city-wall-sub-info-view';
import { followPost, isOfficer } from './officer';

type CityRecord = ReplyOf<'cross.crossGVGHandler.getCityInfo'>;

const { NONE, OUR_OCC, ENEMY_OCC } = GvgCwOccupyState;

/** A city: who holds it, and what the player and his guild can do there. */
export class GvgObjectInfoView extends ViewObject {
  objectName = ref(Label);
  castle = ref(Castle);
  protectIcon = ref(Node);
  guildInfo = ref(Node);
  guildFlag = ref(GuildFlagItem);
  guildName = ref(Label);
  garrisonInfo = ref(Node);
  txt_num = ref(Label);
  assembleFlag = ref(Node);
  btn_attack = ref(Node);
  btn_use_tactics = ref(Node);
  btn_garrison = ref(Node);
  btn_gather = ref(Node);
  btn_nogather = ref(Node);
  txt_title = ref(Label);
  txt_desc = ref(Label);
  txt_first_garrison = ref(Label);
  txt_guard = ref(Label);
  txt_owner = ref(Label);
  cityWallSubInfo = ref(GvgCityWallSubInfoView);
  cityWallIcon = ref(Sprite);
  _archConfig!: MapPlaceRow;
  _view!: GvgMainView;
  /**
   * Replaced as a whole by init and changed in place by news of the city. The getters cope with
   * missing fields, so an empty record reads as a city that nobody holds.
   */
  _cityWallData: CityRecord = {};

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('onGVGCityUpdate', this.onGvgCityUpdateHandler);
    on('onChangeGuildPos', this.onChangeGuildPos);
  }

  /**
   * Also serves as the reload. A city that is not open yet is not asked for at all, and is drawn
   * from what is known locally.
   */
  async init(row: MapPlaceRow, view: GvgMainView): Promise<void> {
    this._archConfig = row;
    this._view = view;
    const isClosed = this.getOpenTime() > 0;
    const record = isClosed ? null : await gameApi.gvgApi.getCityInfo(row.id);
    // The view may have been closed while the answer was under way, and its nodes must not be
    // touched then.
    if (!this.valid) return;
    this._cityWallData = record ?? this.#known();
    const state = this.#state;
    // The shared state takes the garrison only from a real answer. With the fallback it would
    // merely get back a number from the map or the table. The city list reads the same num.
    if (state && record) state.num = this.getCityWallGarrison();
    this.updateCityWallInfo();
  }

  override async refresh(): Promise<void> {
    await this.reflushCityWallInfoView();
  }

  /**
   * Runs init again with the row and view that were kept, so it needs an earlier init.
   */
  reflushCityWallInfoView(): Promise<void> {
    return this.init(this._archConfig, this._view);
  }

  /**
   * The entry that the map and the city list share. It is undefined for a place that is not in the
   * map's data, so callers have to allow for that.
   */
  get #state(): CityState | undefined {
    return this._view.gvgData.gvgCityWallData.get(this._archConfig.id);
  }

  /** Without an answer: what the map tells, or the table. */
  #known(): CityRecord {
    // The garrison is an array of zeros because only its length is ever read here: a garrisonCount
    // of 3 becomes [0, 0, 0] and counts as 3. A city missing from the map's list gets guild 0,
    // which reads as unheld, and the garrison and guards of its table row.
    const { id, garrison, guardNumber } = this._archConfig;
    const city = this._view.gvgData.gvgViewData?.cityList?.find(each => each.id === id);
    return {
      id,
      guildId: city?.guild?.guildId ?? 0,
      guildName: city?.guild?.name ?? '',
      firstGuild: '',
      garrison: Array(city?.garrisonCount ?? garrison.length).fill(0),
      guard: city?.guardCount ?? guardNumber,
      protectDt: city?.protectDt,
      resetDt: city?.resetDt,
      giveupDt: city?.giveupDt,
    };
  }

  // Drawing

  updateCityWallInfo(): void {
    // The castle's colour and the shield are drawn for a place of whatever type, while the texts
    // and buttons after the type check are for cities alone.
    const { name, level, des, type, model } = this._archConfig;
    const state = this.getCwOccupyState();
    this.setCityWallBg(state);
    this.setCityWallProtectState(this.getCwProtectState());
    if (type !== GvgObjectType.CITY_WALL) return;
    this.objectName.text = name;
    this.castle.label.text = name;
    const guild = this.#state?.guildData;
    this.guildInfo.active = state !== NONE;
    this.garrisonInfo.active = state !== NONE;
    this.guildFlag.init(guild?.guildFlag1 ?? 0, guild?.guildFlag2 ?? 0);
    // The shared state knows the guild's name together with its flag, so it is asked first. The
    // record's name is the fallback, and that in turn falls back to 无.
    this.guildName.text = guild?.name ?? this.getCurrOccupyGuild();
    this.txt_num.text = `x${this.getCityWallGarrison()}`;
    // Attack and garrison exclude each other: a free city or one held by another guild can be
    // attacked, one of the own guild can be garrisoned.
    this.btn_attack.active = state === ENEMY_OCC || state === NONE;
    this.btn_garrison.active = state === OUR_OCC;
    this.btn_use_tactics.active = this.getGuildPower();
    this.txt_title.text = `${name}(${level}级)`;
    this.txt_desc.text = des;
    this.setCityWallDownInfo();
    this.setCityWallUpInfo();
    this.cityWallSubInfo.init(this._archConfig, this);
    void setSprite(this.cityWallIcon, DRD.icon.gvgArch + model);
    this.updateAssembleState(this.getCwAssembleState());
  }

  setCityWallBg(state: number): void {
    const known = this.#state;
    // The occupation known to the map wins, and the state worked out here only fills in where that
    // is 0. A copy is handed over, so the shared entry stays as it is.
    this.castle.owner =
      state === NONE || !known ? 'none' : ownerOf({ ...known, occState: known.occState || state });
    const sign = signOf(known?.guildData);
    if (sign) this.castle.showSign(sign);
  }

  setCityWallProtectState(state: number): void {
    this.protectIcon.active = state === GvgCwProtectState.PROTECTING;
  }

  setCityWallDownInfo(): void {
    this.txt_first_garrison.text = `首占公会：${this.getFirstOccupyGuild()}`;
  }

  setCityWallUpInfo(): void {
    this.txt_owner.text = `占领公会：${this.getCurrOccupyGuild()}`;
    this.txt_guard.text = `守卫：${this.getCityWallGuard()}`;
  }

  /**
   * At most one of the two buttons is visible, and neither without the power of an officer. The
   * flag itself is shown to ordinary members too.
   */
  updateAssembleState(isMarked: boolean): void {
    const hasPower = this.getGuildPower();
    this.btn_gather.active = !isMarked && hasPower;
    this.btn_nogather.active = isMarked && hasPower;
    this.assembleFlag.active = isMarked;
  }

  // Buttons

  async onclickButton(_event: unknown, number: string): Promise<void> {
    // The number is a string set on the button: 1 opens the tactics, 2 attacks, 3 garrisons, 4 and
    // 5 set and remove the gathering mark, 6 shows the awards.
    const { _view: view, _archConfig: row } = this;
    if (!view.gvgMap) return;
    const { viewObject } = DRD;
    // Comes before the check of the opening time, so the awards can be read while the city is
    // still closed.
    if (number === '6') {
      viewManage.open(viewObject.gvgOccupyAwardView, award => award.init(row.id, view));
      return;
    }
    if (this.getOpenTime() > 0) {
      viewManage.showTips('该城池尚未开放');
      return;
    }
    if (number === '1')
      viewManage.open(viewObject.gvgTechView, tech => tech.init(view, GvgTechViewType.TACTICS, row.id));
    else if (number === '2' && view.gvgData.guild.friends?.includes(this._cityWallData.guildId ?? 0))
      viewManage.showTips('无法攻击盟友公会成员');
    else if (number === '2' || number === '3') {
      // Attack and garrison take the same way, because the main view is only told which city to go
      // to. An attack on an ally has been turned away above, and an unheld city counts as guild 0
      // there.
      view.gotoCity(row.id);
      this.close();
    } else if (number === '4' || number === '5') await this.#mark(number === '4');
  }

  /**
   * The request takes 0 to set the mark and 1 to remove it, the reverse of what one might expect.
   * Nothing changes locally if it fails.
   */
  async #mark(isSet: boolean): Promise<void> {
    const { id } = this._archConfig;
    if (!(await gameApi.gvgApi.setGuildTarget(id, isSet ? 0 : 1))) return;
    this._view.gvgData.setTarget(id, isSet);
    // Either view may have been closed during the request, so each is checked by itself. The data
    // before it is updated in both cases, since other views read it too.
    if (this._view.valid) this._view.showState(id);
    if (this.valid) this.updateAssembleState(isSet);
  }

  // News

  onGvgCityUpdateHandler = (city: MapCity): void => {
    // News comes for other cities as well, and may come before init has set the row, hence the
    // question mark.
    if (city.id !== this._archConfig?.id) return;
    const { guardCount = 0, garrisonCount = 0, guild, giveupDt, protectDt, resetDt, military } = city;
    // The news does not say who was first. A first guild already known is kept, and otherwise the
    // present holder is entered.
    const { firstGuild } = this._cityWallData;
    // Changes the record in place. A missing count becomes 0, a city without a guild gets guild 0
    // and so reads as unheld, and times that are left out overwrite the old ones, which ends their
    // countdowns.
    Object.assign(this._cityWallData, {
      guard: guardCount,
      garrison: Array(garrisonCount).fill(0),
      giveupDt,
      protectDt,
      resetDt,
      military,
      guildId: guild?.guildId ?? 0,
      guildName: guild?.name ?? '',
      firstGuild: firstGuild || guild?.name,
    });
    this.updateCityWallInfo();
  };

  onChangeGuildPos = ({ pos }: { pos: number }): void => {
    // The post has to be stored first, because getGuildPower on the next line reads it from there.
    followPost(pos);
    this.btn_use_tactics.active = this.getGuildPower();
    this.updateAssembleState(this.getCwAssembleState());
  };

  // What is known of it

  getCwOccupyState(): number {
    // A missing or zero guild is settled first. Otherwise a player without guild data would be
    // compared with a city without a holder, and two undefined values would match as our own.
    const { guildId } = this._cityWallData;
    if (!guildId) return NONE;
    return guildId === playerData.guild.guilddata?.gid ? OUR_OCC : ENEMY_OCC;
  }

  getCwProtectState(): number {
    // Not being open outranks protection, so the shield stays hidden before the opening even if a
    // protection time is set.
    if (this.getOpenTime() > 0) return GvgCwProtectState.NO_OPEN;
    return this.getProtectTime() > getSecond() ? GvgCwProtectState.PROTECTING : GvgCwProtectState.NONE;
  }

  getCityWallGarrison = (): number => this._cityWallData.garrison?.length ?? 0;
  getCityWallGarrisonMf = (): number => this._cityWallData.military ?? 0;
  getCityWallGuard = (): number => this._cityWallData.guard ?? 0;
  getCwAssembleState = (): boolean =>
    this._view.gvgData.guild.targets?.includes(this._archConfig.id) ?? false;
  getPlayerIsArrive = (): boolean => this._view.gvgData.gvgViewData?.cityId === this._archConfig.id;
  getGuildPower = (): boolean => isOfficer();
  getFirstOccupyGuild = (): string => this._cityWallData.firstGuild || '无';
  getCurrOccupyGuild = (): string => this._cityWallData.guildName || '无';
  getProtectTime = (): number => this._cityWallData.protectDt ?? 0;
  getGiveUpTime = (): number => this._cityWallData.giveupDt ?? 0;

  getGuardResetTime(): number {
    // With the full number of guards nothing is left to restore, so a reset time still in the
    // record is ignored. For a city of 8 guards, 8 gives 0 and 5 gives resetDt.
    const { guard, resetDt = 0 } = this._cityWallData;
    return guard === this._archConfig.guardNumber ? 0 : resetDt;
  }

  /** In server seconds; 0 once it is open. */
  getOpenTime(): number {
    // The table holds seconds after the start of the event: a start at 1000 and an openTime of
    // 14,400 open the city at 15,400. At exactly that second it still counts as closed.
    const opensAt = (this._view.gvgData.gvgInfoData?.startDt ?? 0) + this._archConfig.openTime;
    return getSecond() > opensAt ? 0 : opensAt;
  }
}
