/*
 * Shows one fled thief as a row and counts down the seconds left to chase him. When they run out,
 * the row hands its own node to the field through `escapeSuccess`. Until then a tap opens the
 * chase view, with the field's owner and the same thief that filled the row.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ManorThief } from '#messages/records/manor';
import { formatMinute } from '#startup/c-util';
import { getSecond } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { countDown } from '#ui/kit/count-down';
import type { ManorField } from '../screen/manor-field';
import { openRepellInfoView } from './open-thief';

/** A thief who has got away with something, as long as he can be chased. */
export class EscapeInfoItem extends Component {
  time = ref(Label);
  commonHead = ref(CommonHead);
  #thief!: ManorThief;
  #field!: ManorField;

  init(thief: ManorThief, field: ManorField): void {
    this.#thief = thief;
    this.#field = field;
    const { id, head, headF, roleType, endtime = 0 } = thief;
    this.commonHead.init(id, head, headF, roleType);
    // The time left is worked out afresh from `endtime`, not counted down from a stored number. A
    // missing `endtime` counts as 0.
    countDown(
      this.time,
      () => endtime - getSecond(),
      formatMinute,
      () => field.escapeSuccess(this.node),
    );
  }

  onclickRepell(): void {
    openRepellInfoView(this.#field.owner, this.#thief);
  }
}
