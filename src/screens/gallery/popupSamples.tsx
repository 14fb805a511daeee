/*
 * Shows what appears over a page: toasts, trays, popups, the feedback form and the game. They are
 * opened in different ways. The confirmation and selection trays and the game follow a state held
 * here, which their callbacks have to set back on closing. The popup select and the filter trays
 * are told through a ref to present or dismiss themselves. A toast is handed to showToast and
 * needs nothing further from here.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ConfirmationTray, type ConfirmationType } from '../../ui/popup/ConfirmationTray';
import { FilterTray, type TrayHandle } from '../../ui/popup/FilterTray';
import { SentryFeedback, useSentryFeedback } from '../../ui/feedback/SentryFeedback';
import { FramedButton } from '../../ui/FramedButton';
import type { PopupHandle } from '../../ui/popup/PopupModal';
import { PopupSelect } from '../../ui/popup/PopupSelect';
import { SelectionTray } from '../../ui/SelectionTray';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { useToast } from '../../ui/toast/toast';
import { ToastView } from '../../ui/toast/ToastView';
import { EasterEgg } from '../game/EasterEgg';
import { Holding, Row, doNothing } from './sampleParts';
import { SettingsSamples, SORT_OPTIONS } from './controlSamples';

/**
 * The four views are drawn in place for comparison, and only the error is marked as sticky. The
 * button alone takes the real way, through showToast.
 */
export function ToastSamples() {
  const { showToast } = useToast();
  return (
    <>
      {(['info', 'success', 'warning', 'error'] as const).map((variant) => (
        <View key={variant} style={styles.toast}>
          <ToastView
            variant={variant}
            title={variant}
            message="AmberInlet finished “Gear housing v4”."
            isSticky={variant === 'error'}
          />
        </View>
      ))}
      <FramedButton
        label="Show a toast"
        testID="gallery-toast"
        onPress={() => showToast({ variant: 'warning', title: 'Resin is low', message: 'Enough for two more prints.' })}
      />
    </>
  );
}

export function ConfirmationSamples() {
  // One state for three trays: it holds the type of the open one, or null, so no two can be
  // visible at once. A press on "warning" makes only the second visible, and confirming and
  // closing both lead back to null.
  const [open, setOpen] = useState<ConfirmationType | null>(null);
  return (
    <Row>
      {(['dangerous', 'warning', 'positive'] as const).map((type) => (
        <View key={type}>
          <FramedButton shape="pill" label={type} testID={`gallery-confirm-${type}`} onPress={() => setOpen(type)} />
          <ConfirmationTray
            visible={open === type}
            type={type}
            operationName="Stop print"
            confirmationText="The part on the platform cannot be finished afterwards."
            onConfirm={() => setOpen(null)}
            onClose={() => setOpen(null)}
          />
        </View>
      ))}
    </Row>
  );
}

/**
 * The two filter trays differ in height: the short one asks for 398, the other gives none and
 * holds the long settings samples. Applying has to call dismiss itself, while resetting does
 * nothing here. The select's choice lives in the Holding around it, so it outlasts the popup's
 * closing.
 */
export function PopupSamples() {
  // A ref is null until its popup is mounted, hence the `?.` at each call. Each popup needs its
  // own, or a button would open the wrong one.
  const popup = useRef<PopupHandle>(null);
  const tray = useRef<TrayHandle>(null);
  const shortTray = useRef<TrayHandle>(null);
  return (
    <Row>
      <FramedButton shape="pill" label="Popup select" testID="gallery-popup" onPress={() => popup.current?.present()} />
      <FramedButton shape="pill" label="Filter tray" testID="gallery-tray" onPress={() => tray.current?.present()} />
      <FramedButton
        shape="pill"
        label="Short tray"
        testID="gallery-short-tray"
        onPress={() => shortTray.current?.present()}
      />
      <FilterTray sheetRef={shortTray} height={398} onReset={doNothing} onApply={() => shortTray.current?.dismiss()}>
        <SettingsGroup title="Sort by">
          <SettingsCheckRow label="Name (A–Z)" control="radio" checked onToggle={doNothing} />
          <SettingsCheckRow
            label="Last used"
            control="radio"
            checked={false}
            onToggle={doNothing}
            showSeparator={false}
          />
        </SettingsGroup>
      </FilterTray>
      <Holding<string> start="newest">
        {(value, set) => (
          <PopupSelect modalRef={popup} title="Sort prints" value={value} options={SORT_OPTIONS} onSelect={set} />
        )}
      </Holding>
      <FilterTray sheetRef={tray} onReset={doNothing} onApply={() => tray.current?.dismiss()}>
        <SettingsSamples />
      </FilterTray>
    </Row>
  );
}

/**
 * Starts with the tray in sight, and the button switches it off and on. The numbers are fixed at 3
 * of 12, which is why allSelected is false; the tray's own buttons change nothing.
 */
export function SelectionTraySamples() {
  const labels = {
    selectAll: 'Select All',
    deselectAll: 'Deselect All',
    delete: 'Delete',
    // A function, unlike the other labels, because it has to take in the number: 3 gives "Delete
    // (3)".
    deleteCount: (count: number) => `Delete (${count})`,
  };
  return (
    <Holding start={true}>
      {(shown, set) => (
        <View style={styles.window}>
          <FramedButton shape="pill" label="Edit" onPress={() => set(!shown)} />
          <SelectionTray
            shown={shown}
            count={3}
            total={12}
            allSelected={false}
            onToggleAll={doNothing}
            onDelete={doNothing}
            labels={labels}
          />
        </View>
      )}
    </Holding>
  );
}

/**
 * The button is a component of its own so that its hook runs beneath SentryFeedback. Called in
 * this function, the hook would run outside it.
 */
export function FeedbackSamples() {
  return (
    <SentryFeedback>
      <FeedbackButton />
    </SentryFeedback>
  );
}

function FeedbackButton() {
  const openFeedback = useSentryFeedback();
  return <FramedButton label="Report an issue" testID="gallery-feedback" onPress={openFeedback} />;
}

/**
 * The game is mounted only while it is open, so closing it drops its component state and the next
 * press begins afresh.
 */
export function GameSamples() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Row>
      <FramedButton label="Layer Runner" onPress={() => setIsOpen(true)} testID="gallery-game" />
      {isOpen && <EasterEgg onClose={() => setIsOpen(false)} />}
    </Row>
  );
}

/**
 * The minimum height keeps room for each toast drawn in place, and the window gives the selection
 * tray a box with bounds to lie in.
 */
const styles = StyleSheet.create({
  toast: { minHeight: 76 },
  window: { height: 160, borderRadius: 12, overflow: 'hidden' },
});
