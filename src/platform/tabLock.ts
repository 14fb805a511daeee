import { createConcurrencyLimit } from '../lib/concurrencyLimit';
import type { CreateTabLock } from './deviceSessionTypes';

export const createTabLock: CreateTabLock = () => createConcurrencyLimit(1);
