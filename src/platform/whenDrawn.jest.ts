import { whenDrawn as inBrowser } from './whenDrawn.web';

export const whenDrawn = jest.fn(inBrowser);
