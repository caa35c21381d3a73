import '#engine/components';
import { registerComponents } from '#engine/registry';

const files = import.meta.glob<Record<string, unknown>>([
  '../../src/{ui,battle,features}/**/*.ts',
  '!../../src/features/*/{data,tests}/**',
  '!**/*.test.ts',
  '!**/testing/**',
]);

/**
 * Makes all classes known that markup can name. A file with a fault is left to those who check code: it matters here
 * only when markup wants a class of it, and then the answer says why the class is missing.
 */
export async function loadComponents(): Promise<string[]> {
  const failures: string[] = [];
  for (const [file, load] of Object.entries(files)) {
    try {
      registerComponents(await load());
    } catch (error) {
      failures.push(`${file.replace('../../', '')} cannot be loaded: ${error}`);
    }
  }
  return failures;
}
