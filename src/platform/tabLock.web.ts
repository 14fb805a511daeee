import { createConcurrencyLimit } from '../lib/concurrencyLimit';
import type { CreateTabLock } from './deviceSessionTypes';

export const createTabLock: CreateTabLock = (name) => {
  const inThisTab = createConcurrencyLimit(1);
  // Pages that came over plain HTTP from another host get no locks.
  const { locks } = navigator as Partial<Navigator>;
  return (task) => (locks ? locks.request(name, task) : inThisTab(task));
};
