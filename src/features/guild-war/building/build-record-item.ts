/*
 * Turns one JSON text of the building's history into a coloured line, either the level reached
 * with its bonus or a member's gift of material.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { sysData } from '#state/sys-data';
import { clearTexts } from '#ui/kit/clear-texts';

/** A new level, or what somebody has given. */
interface BuildRecord {
  newLv?: number;
  uid?: number;
  name?: string;
  num?: number;
}

/**
 * Text that is no JSON and a JSON null both become an empty record, so the caller can destructure
 * the result without a check.
 */
function read(text: string): BuildRecord {
  try {
    return (JSON.parse(text) as BuildRecord | null) ?? {};
  } catch {
    return {};
  }
}

/** Something that has happened to the war building. */
export class BuildRecordItem extends Component {
  txt_desc = ref(RichText);

  setData(_index: number, text: string): void {
    const { newLv, uid, name = '', num = 0 } = read(text);
    clearTexts(this);
    // A level goes before a giver if a record has both, and a level of 0 counts as none.
    if (newLv) {
      const { attr = 0 } = sysData.sysGuildWar.getGuildWarBuildCfg(newLv) ?? {};
      this.txt_desc.text = `<color=#BB6C2C>建筑升到${newLv}级！属性加成提升至+${attr / 1000}%!</color>`;
    } else if (uid)
      this.txt_desc.text = `<color=#659737>${escapeRichText(name)}</color>贡献${Number(num)}建材。`;
  }
}
