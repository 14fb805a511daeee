/*
 * Plays the printer's side of a link for component tests. askPrinter puts the request into asked,
 * together with the functions that settle it, and its promise stays open until the test calls one
 * of them. The store starts as caught up, also when the caller passes its own.
 */
import { create } from '@bufbuild/protobuf';

import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyFailureSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_failure_pb';
import { createNatsDataStore } from '../broadcasts/dataStore';
import type { PrinterReply, PrinterRequest } from '../services/sendRequest';
import type { PrinterLink } from './usePrinterLink';

interface Asked extends PrinterRequest {
  take: () => void;
  refuse: (code: keyof typeof ReplyError) => void;
  /** The request fails on its way: by its name alone, the error says where. */
  fail: (name: string, message?: string) => void;
}

/** For component tests: a printer that notes what it is asked, and answers when the test says so. */
export function createFakeLink(natsSerial = 'one', dataStore = createNatsDataStore()) {
  dataStore.setState({ isCaughtUp: true });
  const asked: Asked[] = [];
  const link: PrinterLink = {
    natsSerial,
    dataStore,
    isConnected: true,
    hasConnectionError: false,
    hasDegradedFunctionality: false,
    isAway: async () => false,
    keepListening: () => () => {},
    async askPrinter(request, { beforeSend }) {
      // Awaited even when absent, so a request shows up in asked only a moment after the call. If
      // beforeSend rejects, askPrinter rejects too and nothing is noted.
      await beforeSend?.();
      return new Promise((resolve, reject) => {
        const reply = (arm: PrinterReply['reply']) => resolve({ reply: arm } as PrinterReply);
        asked.push({
          ...request,
          take: () => reply({ case: 'success', value: {} }),
          refuse: (code) =>
            reply({ case: 'failure', value: create(ReplyFailureSchema, { replyError: ReplyError[code] }) }),
          fail: (name, message = '') => reject(Object.assign(new Error(message), { name })),
        });
      });
    },
    // Never settles, so a component under test stays in its waiting state.
    takePhoto: () => new Promise(() => {}),
    fetchAssetBytes: () => new Promise(() => {}),
  };
  return { link, asked };
}
