import { CCLog } from '#startup/cc-log';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';

/** Texts that many read, for the host's check. */
const PUBLIC_TEXT = 5;

/** What others may read of a text; nothing where the host allows none of it. */
export async function checkedText(text: string): Promise<string> {
  const { code, data } = await new Promise<{ code: number; data?: unknown }>(answer =>
    cvSdk.checkContent(text, PUBLIC_TEXT, answer),
  );
  CCLog('checkContent', code);
  const { content } = (data ?? {}) as { content?: { replaced_content?: string } };
  return code === HttpCode.OK ? text : (content?.replaced_content ?? '');
}
