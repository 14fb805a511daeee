import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';

import { useHardwareBack } from '../../ui/useHardwareBack';
import { useLatest } from '../../ui/useLatest';
import { getPairCodeFromQr } from './getPairCodeFromQr';
import { getPairingErrorCode, type PairingErrorCode } from './pairingErrors';
import { pairPrinter } from './pairPrinter';
import { enterPairing, type PairingMethod, type PairingStage, trackPaired, trackPairingFailed } from './pairingSession';
import { BAR_REVEAL_DELAY_MS, CODE_LEN } from './pairingConstants';

type PairingCamera = 'live' | 'denied' | 'none';

export interface PairingFlowProps {
  initialStage: 'scan' | 'code';
  /** Came with a link, and is redeemed at once. */
  initialCode?: string;
  /** `none` for a screen that only takes typed codes. */
  camera: PairingCamera;
  onPaired: (serial: string) => void;
}

/** One pairing from the code to the new printer: what is shown of it, and what the user can do. */
export function usePairingFlow({ initialStage, initialCode, camera, onPaired }: PairingFlowProps) {
  const [stage, setStage] = useState<PairingStage>(initialStage);
  const [code, setCode] = useState(initialCode ?? '');
  const [isSubmitting, setSubmitting] = useState(false);
  const [errorCode, setErrorCode] = useState<PairingErrorCode | null>(null);
  const [pairedSerial, setPairedSerial] = useState<string | null>(null);
  const [isFlashing, setFlashing] = useState(false);
  const [isFromCode, setFromCode] = useState(false);
  const isBarAllowed = useBarReveal(stage, initialStage === 'code');
  const hasCamera = camera !== 'none';

  const isFocused = useIsFocused();
  const isMounted = useRef(false);
  /** Set before anything can be drawn: a camera reports a code many times a second. */
  const isRedeeming = useRef(false);
  /** A scanned code that is none of ours stops the scanner until the user has read why. */
  const isScannerStopped = useRef(false);
  const lastSeen = useLatest({ stage, hasError: errorCode !== null });
  const entry = useLatest({ initialStage, camera });

  useEffect(() => {
    isMounted.current = true;
    const leave = enterPairing(entry.current.initialStage, entry.current.camera);
    return () => {
      isMounted.current = false;
      // oxlint-disable-next-line react/exhaustive-deps -- what was shown last is the point
      leave(lastSeen.current);
    };
  }, [entry, lastSeen]);

  async function redeem(wanted: string, method: PairingMethod) {
    if (isRedeeming.current) return;
    isRedeeming.current = true;
    setSubmitting(true);
    setErrorCode(null);
    try {
      const paired = await pairPrinter(wanted);
      if (!isMounted.current) return;
      trackPaired(method, paired.serial, paired.registrationMs);
      Keyboard.dismiss();
      setPairedSerial(paired.serial);
      setFromCode(method !== 'qr');
      setStage('success');
    } catch (error) {
      if (!isMounted.current) return;
      const cause = getPairingErrorCode(error);
      trackPairingFailed(method, cause);
      setErrorCode(cause);
    } finally {
      isRedeeming.current = false;
      if (isMounted.current) {
        setSubmitting(false);
        setFlashing(false);
      }
    }
  }

  const latestRedeem = useLatest(redeem);
  const lastLinkedCode = useRef<string>(undefined);
  useEffect(() => {
    if (!initialCode || initialCode === lastLinkedCode.current) return;
    lastLinkedCode.current = initialCode;
    // oxlint-disable-next-line react/set-state-in-effect -- a link can bring another code while the screen is open
    setCode(initialCode);
    void latestRedeem.current(initialCode, 'link');
  }, [initialCode, latestRedeem]);

  function scanAgain() {
    isScannerStopped.current = false;
    setErrorCode(null);
    setFlashing(false);
    setCode('');
    setStage('scan');
  }

  function finish() {
    if (pairedSerial) onPaired(pairedSerial);
  }

  useHardwareBack(() => {
    if (stage === 'success') finish();
    else if (hasCamera && (stage === 'code' || errorCode)) scanAgain();
    else return false;
    return true;
  });

  return {
    stage,
    code,
    isSubmitting,
    errorCode,
    pairedSerial,
    isFlashing,
    isFromCode,
    isBarVisible: isBarAllowed && stage !== 'code',
    // not while another pairing screen lies over this one
    isScanning: isFocused && camera === 'live' && stage === 'scan' && !isSubmitting && !errorCode,
    hasCamera,
    scanAgain,
    finish,
    enterCode() {
      setErrorCode(null); // it spoke of what was scanned
      setStage('code');
    },
    changeCode(typed: string) {
      setErrorCode(null);
      setCode(typed);
    },
    submitCode() {
      if (code.length === CODE_LEN) void redeem(code, 'code');
    },
    takeScanned(scanned: string) {
      if (isScannerStopped.current || isRedeeming.current) return;
      const found = getPairCodeFromQr(scanned);
      if (found) {
        setFlashing(true);
        void redeem(found, 'qr');
        return;
      }
      isScannerStopped.current = true;
      trackPairingFailed('qr', 'INVALID_QR');
      setErrorCode('INVALID_QR');
    },
  };
}

/** The bar comes a moment after the camera, and stays from then on. */
function useBarReveal(stage: PairingStage, isThereAtOnce: boolean): boolean {
  const [isAllowed, setAllowed] = useState(isThereAtOnce);
  useEffect(() => {
    if (stage !== 'scan') return undefined;
    const timer = setTimeout(() => setAllowed(true), BAR_REVEAL_DELAY_MS);
    return () => clearTimeout(timer);
  }, [stage]);
  return isAllowed;
}
