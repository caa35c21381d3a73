/*
 * Draws guilds in two forms: a podium cell, which also has a look for a place nobody holds, and a
 * plain row of the ranking. Both take a guild record as the server sends it and replace missing
 * fields with blanks or zeros. They differ in where the place comes from: the podium cell is told
 * it by the caller, the row reads it from the record.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import type { WarGuild } from '#messages/records/guild-war';
import { changeNumToK } from '#state/utils';

/**
 * Without a server name there are no empty brackets either.
 */
const placeOf = (serverName: string | undefined): string => (serverName ? `[${serverName}]` : '');

interface Glow {
  begin: string;
  end: string;
  outline: string;
}

/** Of the names on the podium. */
const glows: readonly [Glow, Glow, Glow] = [
  { begin: '#FFFFAB', end: '#FFEF53', outline: '#572C0A' },
  { begin: '#C0EDF3', end: '#86B2E1', outline: '#0A2157' },
  { begin: '#FDD4A6', end: '#E57444', outline: '#391C0A' },
];

/** One of the three best guilds. */
export class GuildFlagRankItem extends Component {
  seatNode = refs(Node);
  imgRank = refs(Node);
  guild_name = ref(Label);
  sever_name = ref(Label);
  score = ref(Label);
  scoreItem = ref(Node);
  guildIcon = ref(GuildFlagItem);

  /** Places count from 0. */
  setData(place: number, guild?: WarGuild): void {
    this.node.active = true;
    // The nodes of both lists are ordered by place, so the one at the index of the place stays on
    // and its siblings go off.
    for (const nodes of [this.seatNode, this.imgRank])
      for (const [i, node] of nodes.entries()) node.active = i === place;
    // A place beyond the third takes the colours of the third.
    const { begin, end, outline } = glows[place] ?? glows[2];
    // The gradient has three stops, and the end colour fills the last two.
    Object.assign(this.guild_name, { gradient: [begin, end, end], outlineColor: outline });
    this.guildIcon.node.active = !!guild;
    this.scoreItem.active = !!guild;
    // A vacant place shows a text of its own, while a guild that merely lacks a name shows a
    // blank.
    this.guild_name.text = guild ? (guild.name ?? '') : '虚位以待';
    this.sever_name.text = placeOf(guild?.serverName);
    this.score.text = guild ? changeNumToK(guild.score ?? 0, 1) : '';
    if (guild) this.guildIcon.init(guild.flag1 ?? 0, guild.flag2 ?? 0);
  }
}

/** A guild on the ranking. */
export class GuildWarRankItem extends Component {
  txt_rank = ref(Label);
  guild_name = ref(Label);
  sever_name = ref(Label);
  score = ref(Label);
  guildIcon = ref(GuildFlagItem);

  setData(_index: number, guild?: WarGuild): void {
    // An absent guild leaves the row untouched.
    if (!guild) return;
    // The place must come from the record: the rows begin after the podium, so the row at index 0
    // is not the first guild.
    const { rank = 0, name = '', serverName, score = 0, flag1 = 0, flag2 = 0 } = guild;
    this.txt_rank.text = String(rank);
    this.guild_name.text = name;
    this.sever_name.text = placeOf(serverName);
    this.score.text = `积分：${changeNumToK(score, 1)}`;
    this.guildIcon.init(flag1, flag2);
  }
}
