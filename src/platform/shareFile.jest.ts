import type { ShareFile } from './shareFileTypes';

export const shareFile = jest.fn<ReturnType<ShareFile>, Parameters<ShareFile>>(async () => true);
