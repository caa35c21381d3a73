import { afterEach, vi } from 'vitest';
import { startOver } from './shared-program';

// Runs before each test file that shares its program with others.
await startOver();
afterEach(() => vi.useRealTimers());
