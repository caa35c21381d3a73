import { test } from 'vitest';
import { spendEvening } from './evening';

// In files of their own, as they take longer than all others and so start first.
test('an evening of a beginner, by himself', () => spendEvening(45), 600_000);
