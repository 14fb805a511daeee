import type { BottomSheetModal } from '@gorhom/bottom-sheet';
import { type ComponentType, type ReactNode, useRef, useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';

import { PrinterAvatar } from '../../printer/PrinterAvatar';
import { PRINTER_PICTURES } from '../../printer/catalogue/printerPictures';
import { TavoCieloIcon } from '../../printer/TavoCieloIcon';
import { ActionPairButton, ActionPairRow } from '../../ui/ActionPair';
import { AnimatedChevron } from '../../ui/AnimatedChevron';
import { BlurHeader, HEADER_BAR_HEIGHT } from '../../ui/page/BlurHeader';
import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { CartridgeLevelGauge } from '../../ui/CartridgeLevelGauge';
import { Checkbox } from '../../ui/Checkbox';
import { CollapsibleSection } from '../../ui/CollapsibleSection';
import { ConfirmationTray, type ConfirmationType } from '../../ui/popup/ConfirmationTray';
import { FilterTray } from '../../ui/popup/FilterTray';
import { EmptyState } from '../../ui/EmptyState';
import { SentryFeedback, useSentryFeedback } from '../../ui/feedback/SentryFeedback';
import { FilterTag } from '../../ui/FilterTag';
import { FramedButton } from '../../ui/FramedButton';
import { GradientScrim } from '../../ui/GradientScrim';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { InlineMessage } from '../../ui/InlineMessage';
import { InlineMessageActions } from '../../ui/InlineMessageActions';
import { LoadingOverlay } from '../../ui/LoadingOverlay';
import { MarqueeText } from '../../ui/MarqueeText';
import type { PopupHandle } from '../../ui/popup/PopupModal';
import { PopupSelect } from '../../ui/popup/PopupSelect';
import { PrintCardSkeletonList } from '../../ui/PrintCardSkeletonList';
import { ProgressBar } from '../../ui/ProgressBar';
import { Radio } from '../../ui/Radio';
import { RangeSlider } from '../../ui/RangeSlider';
import { RoundIconButton } from '../../ui/RoundIconButton';
import { SearchField } from '../../ui/SearchField';
import { SelectionTray } from '../../ui/SelectionTray';
import { SegTabs } from '../../ui/SegTabs';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsHelperText } from '../../ui/settings/SettingsHelperText';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { SettingsSelect } from '../../ui/settings/SettingsSelect';
import { SettingsToggleRow } from '../../ui/settings/SettingsToggleRow';
import { Skeleton } from '../../ui/Skeleton';
import { StatusDot } from '../../ui/StatusDot';
import { TextInputField } from '../../ui/TextInputField';
import { withAlpha } from '../../ui/theme/colors';
import { AccentScope, useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily, sharedStyles } from '../../ui/theme/tokens';
import { useToast } from '../../ui/toast/toast';
import { ToastView } from '../../ui/toast/ToastView';
import { ThemedRefreshControl } from '../../ui/ThemedRefreshControl';
import { Toggle } from '../../ui/Toggle';
import { Touchable } from '../../ui/Touchable';
import { TouchIconMarkView } from '../../ui/TouchIconMarkView';
import { VanguardWordmark } from '../../ui/VanguardWordmark';
import { EasterEgg } from '../game/EasterEgg';
import { PagerSamples } from './PagerSamples';
import { IllustrationSamples, SensorSamples } from './printerSamples';
import { PrintCardSamples } from './printSamples';

const doNothing = () => {};

function Row({ children }: { children: ReactNode }) {
  return <View style={styles.row}>{children}</View>;
}

/** Keeps the value of a controlled component. */
function Holding<Value>({
  start,
  children,
}: {
  start: Value;
  children: (value: Value, set: (value: Value) => void) => ReactNode;
}) {
  const [value, setValue] = useState(start);
  return children(value, setValue);
}

function TextSamples() {
  const colors = useThemeColors();
  const roles = ['text', 'textSecondary', 'textMuted', 'accent', 'positiveText', 'warningText', 'dangerText'] as const;
  return (
    <>
      {(['background', 'card'] as const).map((ground) => (
        <View key={ground} style={[styles.texts, { backgroundColor: colors[ground] }]}>
          {roles.map((role) => (
            <Text key={role} style={[sharedStyles.bodyText, { color: colors[role] }]}>
              {role} on {ground}
            </Text>
          ))}
        </View>
      ))}
      <Text style={[sharedStyles.capsLabel, { color: colors.text }]}>Caps label</Text>
      {(['thin', 'extralight', 'light', 'regular', 'medium', 'bold', 'extrabold'] as const).map((weight) => (
        <Text key={weight} style={{ fontFamily: fontFamily[weight], fontSize: 20, color: colors.text }}>
          Velmarin {weight} 0123456789
        </Text>
      ))}
    </>
  );
}

function IconSamples() {
  const { accent } = useThemeColors();
  return (
    <Row>
      {Object.entries(Icon).map(([name, glyph], index) => (
        <VelmarinIcon key={name} name={glyph} color={index % 8 === 7 ? accent : undefined} />
      ))}
    </Row>
  );
}

function FramedButtonSamples() {
  return (
    <>
      {(['neutral', 'brand', 'inverse', 'danger'] as const).map((variant) => (
        <FramedButton key={variant} variant={variant} label={`Resume print, ${variant}`} icon={Icon.ArrowRight} />
      ))}
      <FramedButton label="Disabled" variant="brand" disabled />
      <FramedButton label="Loading" variant="brand" loading />
      <Row>
        <FramedButton shape="pill" label="Pill" icon={Icon.Plus} iconPosition="leading" />
        <FramedButton shape="pill" variant="brand" label="Brand pill" />
        <FramedButton shape="compact" label="Compact" icon={Icon.Pencil} iconPosition="leading" />
        <FramedButton shape="compact" variant="danger" label="Stop" icon={Icon.Stop} iconPosition="leading" />
      </Row>
    </>
  );
}

function ActionPairSamples() {
  const colors = useThemeColors();
  const label = (text: string) => <Text style={[sharedStyles.bodyText, { color: colors.text }]}>{text}</Text>;
  return (
    <>
      <ActionPairRow>
        <ActionPairButton onPress={doNothing}>
          <VelmarinIcon name={Icon.Pause} size={16} />
          {label('Pause')}
        </ActionPairButton>
        <ActionPairButton onPress={doNothing}>
          <VelmarinIcon name={Icon.Stop} size={16} color={colors.dangerText} />
          {label('Stop')}
        </ActionPairButton>
      </ActionPairRow>
      <ActionPairRow>
        <ActionPairButton onPress={doNothing} disabled>
          {label('Disabled')}
        </ActionPairButton>
      </ActionPairRow>
    </>
  );
}

function RoundIconButtonSamples() {
  return (
    <Row>
      <RoundIconButton icon={<VelmarinIcon name={Icon.ArrowLeft} />} accessibilityLabel="Back" onPress={doNothing} />
      <RoundIconButton icon={<VelmarinIcon name={Icon.Settings} />} accessibilityLabel="Settings" onPress={doNothing} />
    </Row>
  );
}

const MANY_ACTIONS = ['Continue', 'Abort print', 'Retry', 'Switch off'].map((label) => ({ label, onPress: doNothing }));

function InlineMessageSamples() {
  const actions = [
    { label: 'Retry', onPress: doNothing },
    { label: 'Dismiss', onPress: doNothing, disabled: true },
  ];
  return (
    <>
      {(['error', 'notification', 'subtle'] as const).map((type) => (
        <InlineMessage
          key={type}
          type={type}
          title={`The resin tank is missing (${type})`}
          message="Insert the tank and close the cover. The print goes on where it stopped."
          actions={actions}
        />
      ))}
      <InlineMessage type="subtle" title="Title alone" />
      <InlineMessageActions type="error" actions={MANY_ACTIONS} />
    </>
  );
}

function ToastSamples() {
  const { showToast } = useToast();
  return (
    <>
      {(['info', 'success', 'warning', 'error'] as const).map((variant) => (
        <View key={variant} style={styles.toast}>
          <ToastView variant={variant} title={variant} message="AmberInlet finished “Gear housing v4”." />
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

function ConfirmationSamples() {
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

const SORT_OPTIONS = [
  { value: 'newest', label: 'Newest first', icon: Icon.ClockNine },
  { value: 'name', label: 'By name', icon: Icon.Filter },
  { value: 'material', label: 'By material', icon: Icon.Materials },
] as const;

function PopupSamples() {
  const popup = useRef<PopupHandle>(null);
  const tray = useRef<BottomSheetModal>(null);
  const shortTray = useRef<BottomSheetModal>(null);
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

function ControlSamples() {
  return (
    <>
      <Row>
        <Checkbox checked={false} />
        <Checkbox checked />
        <Checkbox checked={false} indeterminate />
        <Checkbox checked disabled />
        <Checkbox checked={false} disabled />
        <Radio selected={false} />
        <Radio selected />
        <Radio selected disabled />
        <Radio selected={false} disabled />
      </Row>
      <Row>
        <Holding start={true}>
          {(value, set) => <Toggle value={value} onValueChange={set} accessibilityLabel="Notifications" />}
        </Holding>
        <Toggle value={false} accessibilityLabel="Off" />
        <Toggle value disabled accessibilityLabel="On, disabled" />
        <Toggle value={false} disabled accessibilityLabel="Off, disabled" />
      </Row>
      <Holding start={60}>
        {(value, set) => (
          <RangeSlider
            min={0}
            max={100}
            value={value}
            onValueChange={set}
            onSlidingComplete={set}
            accessibilityLabel="Brightness"
          />
        )}
      </Holding>
    </>
  );
}

function SettingsSamples() {
  return (
    <>
      <SettingsGroup title="Printer">
        <SettingsRow label="Name" value="AmberInlet" onPress={doNothing} />
        <SettingsRow label="Serial number" value="CIEL-7F3A" />
        <Holding<string> start="newest">
          {(value, set) => <SettingsSelect label="Order" value={value} options={SORT_OPTIONS} onValueChange={set} />}
        </Holding>
        <Holding start={true}>
          {(value, set) => (
            <SettingsToggleRow
              label="Tell me when a print ends"
              value={value}
              onValueChange={set}
              helperText="Also at night."
            />
          )}
        </Holding>
        <Holding start={true}>
          {(value, set) => (
            <SettingsCheckRow label="Finished prints" checked={value} onToggle={() => set(!value)} icon={Icon.Prints} />
          )}
        </Holding>
        <SettingsCheckRow label="By radio" checked control="radio" onToggle={doNothing} showSeparator={false} />
      </SettingsGroup>
      <SettingsGroup title="Without the right to change">
        <SettingsRow label="Muted" value="Set by the group’s owner" muted />
        <SettingsToggleRow label="Toggle" value onValueChange={doNothing} disabled />
        <SettingsCheckRow label="Checkbox" checked onToggle={doNothing} disabled />
        <SettingsCheckRow
          label="Radio"
          checked
          control="radio"
          onToggle={doNothing}
          helperText="A helper text that is long enough to go on in a second line."
          disabled
          showSeparator={false}
        />
      </SettingsGroup>
      <SettingsHelperText text="These settings hold for all printers of the group." />
      <SettingsGroup title="Danger zone" variant="danger">
        <SettingsRow label="Remove printer" dangerous onPress={doNothing} showSeparator={false} />
      </SettingsGroup>
    </>
  );
}

const TABS = [
  { value: 'queue', label: 'Queue', badge: true },
  { value: 'history', label: 'History' },
  { value: 'live', label: 'Live Cam', disabled: true, disabledHint: 'The printer is off.' },
] as const;

function SegTabsSamples() {
  return (
    <>
      {[true, false].map((animated) => (
        <Holding<string> key={String(animated)} start="queue">
          {(value, set) => (
            <SegTabs
              options={TABS}
              value={value}
              onChange={set}
              // one of the two can tell why a tab is disabled
              onDisabledPress={animated ? doNothing : undefined}
              animated={animated}
            />
          )}
        </Holding>
      ))}
    </>
  );
}

function SkeletonSamples() {
  return (
    <>
      <Skeleton width="60%" />
      <Skeleton height={24} />
      <PrintCardSkeletonList count={2} />
    </>
  );
}

function GaugeSamples() {
  return (
    <Row>
      <View style={styles.column}>
        {[0, 0.1, 0.3, 0.55, 1].map((fill) => (
          <CartridgeLevelGauge key={fill} fillFraction={fill} />
        ))}
      </View>
      {[0.1, 0.5, 1].map((fill) => (
        <CartridgeLevelGauge key={fill} fillFraction={fill} orientation="vertical" />
      ))}
    </Row>
  );
}

function FieldSamples() {
  return (
    <>
      <Holding start="">
        {(value, set) => (
          <SearchField value={value} onChangeText={set} placeholder="Search printer name" testID="gallery-search" />
        )}
      </Holding>
      <Holding start="">
        {(value, set) => <TextInputField value={value} onChangeText={set} placeholder="Email" />}
      </Holding>
      <TextInputField value="not an address" placeholder="Email" error />
      <Row>
        <FilterTag label="Name (A–Z)" onPress={doNothing} />
        <FilterTag label="Filter (2)" filtered onPress={doNothing} />
        <FilterTag label="All" variant="outline" onPress={doNothing} />
      </Row>
    </>
  );
}

function ProgressSamples() {
  const colors = useThemeColors();
  return (
    <>
      {[0, 35, 100].map((progress) => (
        <ProgressBar key={progress} progress={progress} />
      ))}
      <ProgressBar progress={60} color={colors.warning} />
      <Row>
        {([colors.positiveStrong, colors.warning, colors.danger, colors.textSecondary] as const).map((color) => (
          <StatusDot key={color} color={color} />
        ))}
        <Holding start={false}>
          {(expanded, set) => (
            <Touchable accessibilityLabel="Chevron" aria-expanded={expanded} onPress={() => set(!expanded)}>
              <AnimatedChevron expanded={expanded} />
            </Touchable>
          )}
        </Holding>
      </Row>
    </>
  );
}

function PageSamples() {
  return (
    <View style={styles.page}>
      <PageFrame
        title="Notification settings"
        actions={<FramedButton shape="pill" label="Reset (2)" variant="brand" />}
      >
        <PageContent
          refreshControl={<ThemedRefreshControl progressViewOffset={HEADER_BAR_HEIGHT} onRefresh={async () => {}} />}
        >
          <SettingsSamples />
        </PageContent>
      </PageFrame>
    </View>
  );
}

function SelectionTraySamples() {
  const labels = { selectAll: 'Select All', deselectAll: 'Deselect All', delete: 'Delete', deleteCount: 'Delete (3)' };
  return (
    <Holding start={true}>
      {(shown, set) => (
        <View style={styles.window}>
          <FramedButton shape="pill" label="Edit" onPress={() => set(!shown)} />
          <SelectionTray
            shown={shown}
            count={3}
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

function SectionSamples() {
  return (
    <>
      <CollapsibleSection title="Models" defaultOpen>
        <SettingsRow label="Gear housing v4" showSeparator={false} />
      </CollapsibleSection>
      <EmptyState icon={Icon.Timelapse} title="No timelapses yet" message="Try clearing your filters or search.">
        <FramedButton shape="pill" label="Reset" />
      </EmptyState>
    </>
  );
}

function FeedbackSamples() {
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

function MarqueeSamples() {
  const { text } = useThemeColors();
  return ['Gear housing v4', 'Gear housing v4, left half, with the reinforced flange and the longer thread'].map(
    (name) => <MarqueeText key={name} text={name} style={[sharedStyles.bodyText, { color: text }]} />,
  );
}

function BackdropSamples() {
  const { background, text, accent } = useThemeColors();
  return (
    <View style={[styles.window, { backgroundColor: accent }]}>
      <BlurHeader>
        <Text style={[sharedStyles.bodyText, styles.header, { color: text }]}>Header over content</Text>
      </BlurHeader>
      <GradientScrim style={styles.scrim} colors={[withAlpha('#000000', 0), background]} />
    </View>
  );
}

function BrandSamples() {
  return (
    <>
      <View style={styles.window}>
        <LoadingOverlay />
      </View>
      <Row>
        {([undefined, 'vanguard-violet', 'vanguard-aqua', 'vanguard-teal', 'vanguard-graphite'] as const).map(
          (variant) => (
            <AccentScope key={variant ?? 'none'} variant={variant}>
              <TouchIconMarkView width={56} />
            </AccentScope>
          ),
        )}
      </Row>
      <VanguardWordmark size={22} />
    </>
  );
}

function PrinterSamples() {
  const { s11 } = useThemeColors();
  return (
    <>
      <Row>
        <PrinterAvatar state="printing" progressPct={68} name="AmberInlet" />
        <PrinterAvatar state="printing" progressPct={12} name="Lab printer" />
        <PrinterAvatar state="paused" progressPct={50} name="Printer 2" />
        <PrinterAvatar state="ready" />
        <PrinterAvatar state="printing" progressPct={100} name="CoralBay" size={40} />
        <TavoCieloIcon size={56} color={s11} />
      </Row>
      <Row>
        {Object.entries(PRINTER_PICTURES).map(([name, picture]) => (
          <Image key={name} source={picture} style={styles.printer} accessibilityLabel={name} />
        ))}
      </Row>
    </>
  );
}

function PagerInFrame() {
  return (
    <View style={styles.pager}>
      <PagerSamples />
    </View>
  );
}

function GameSamples() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Row>
      <FramedButton label="Layer Runner" onPress={() => setIsOpen(true)} testID="gallery-game" />
      {isOpen && <EasterEgg onClose={() => setIsOpen(false)} />}
    </Row>
  );
}

/** Everything that the gallery shows. A new component gets a line here. */
export const SAMPLES: readonly { title: string; Samples: ComponentType }[] = [
  { title: 'Text', Samples: TextSamples },
  { title: 'Icons', Samples: IconSamples },
  { title: 'Framed buttons', Samples: FramedButtonSamples },
  { title: 'Action pair', Samples: ActionPairSamples },
  { title: 'Round buttons', Samples: RoundIconButtonSamples },
  { title: 'Segmented tabs', Samples: SegTabsSamples },
  { title: 'Inline messages', Samples: InlineMessageSamples },
  { title: 'Toasts', Samples: ToastSamples },
  { title: 'Confirmations', Samples: ConfirmationSamples },
  { title: 'Popups and trays', Samples: PopupSamples },
  { title: 'Controls', Samples: ControlSamples },
  { title: 'Settings', Samples: SettingsSamples },
  { title: 'Fields and tags', Samples: FieldSamples },
  { title: 'Progress and states', Samples: ProgressSamples },
  { title: 'Page', Samples: PageSamples },
  { title: 'Pager', Samples: PagerInFrame },
  { title: 'Selection tray', Samples: SelectionTraySamples },
  { title: 'Prints in lists', Samples: PrintCardSamples },
  { title: 'Sections and empty lists', Samples: SectionSamples },
  { title: 'Feedback', Samples: FeedbackSamples },
  { title: 'Skeletons', Samples: SkeletonSamples },
  { title: 'Cartridge levels', Samples: GaugeSamples },
  { title: 'Marquee', Samples: MarqueeSamples },
  { title: 'Backdrops', Samples: BackdropSamples },
  { title: 'Brand', Samples: BrandSamples },
  { title: 'Printers', Samples: PrinterSamples },
  { title: 'Game', Samples: GameSamples },
  { title: 'Printer parts', Samples: IllustrationSamples },
  { title: 'Powder sensors', Samples: SensorSamples },
];

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  column: { gap: 8 },
  texts: { gap: 8, padding: 12, borderRadius: 12 },
  toast: { minHeight: 76 },
  window: { height: 160, borderRadius: 12, overflow: 'hidden' },
  page: { height: 360, borderRadius: 12, overflow: 'hidden' },
  pager: { height: 560, borderRadius: 12, overflow: 'hidden' },
  header: { padding: 16 },
  scrim: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 64 },
  printer: { width: 76, height: 101 },
});
