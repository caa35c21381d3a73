/*
 * Declares the login call: three request fields go in, and one reply brings the player's starting
 * state across many features. Most of the reply is built from shared record types, so a change to
 * one of them also changes this message. `StatueInfo`, for example, is also what
 * `homePrayNewHandler.onSchemeInfo` returns.
 */
import { integer, list, map, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { CollectionInfo } from '#messages/records/collection';
import { CompanionInfo } from '#messages/records/companion';
import { EquipRecord, EquipUpgrade } from '#messages/records/equipment';
import { GodEquipInfo } from '#messages/records/god-equip';
import { HandbookInfo } from '#messages/records/handbook';
import { HolyEquipInfo } from '#messages/records/holy-equip';
import { HomeTalentInfo, StatueInfo } from '#messages/records/home';
import { BagItem } from '#messages/records/item-change';
import { PlayerInfo } from '#messages/records/player-info';
import { ReliqueInfo } from '#messages/records/relique';
import { ShopInfo } from '#messages/records/shop';
import { SkillInfo } from '#messages/records/skill';
import { SoulSpirit } from '#messages/records/soul-spirit';
import { WingInfo } from '#messages/records/wing';

/**
 * Request and reply number their fields separately, so both start at 1. The reply goes from 5
 * straight to 7, which is why a field's number can't be worked out by counting lines.
 * `cycleRefresh` has the same map type as in `playerHandler.getCycleRefresh`, but is number 4 here
 * and 1 there.
 */
export const loginHandler = handler('connector.loginHandler', {
  // Of the reply's texts all but `systemForecast` are JSON. `curServerTime` is in seconds.
  login: route(
    { userId: uint32(1), token: string(2), serverId: uint32(3) },
    {
      playerInfo: record(1, PlayerInfo),
      equips: list(2, EquipRecord),
      bagItems: list(3, BagItem),
      cycleRefresh: map(4, integer),
      curServerTime: uint32(5),
      skillInfo: record(7, SkillInfo),
      companionInfo: record(8, CompanionInfo),
      shopInfo: record(9, ShopInfo),
      equipUpgrades: list(10, EquipUpgrade),
      guideData: string(11),
      systemForecast: string(12),
      awakeData: string(13),
      talentData: string(14),
      mountData: string(15),
      careerResetData: string(16),
      reliqueInfo: record(17, ReliqueInfo),
      godEquipInfo: record(18, GodEquipInfo),
      handbookInfo: record(19, HandbookInfo),
      homeTalentInfo: record(20, HomeTalentInfo),
      homePrayNewInfo: record(21, StatueInfo),
      holyEquip: record(22, HolyEquipInfo),
      wingData: record(23, WingInfo),
      soulSpirits: list(24, SoulSpirit),
      collectionInfo: record(25, CollectionInfo),
      skinList: list(26, uint32),
      skinTool: list(27, uint32),
    },
  ),
});
