/*
 * Shows the controls with which a user picks, types or switches, and the settings rows built
 * around them. A sample that should react stands in a Holding, which hands its child a value,
 * beginning with `start`, and the function that sets it; the control gets both as props. The other
 * samples have fixed values, which a press does not change. The settings samples also serve as
 * filling for the page and tray samples, so a change to them shows there too.
 */
import { Checkbox } from '../../ui/Checkbox';
import { FilterTag } from '../../ui/FilterTag';
import { Icon } from '../../ui/Icon';
import { Radio } from '../../ui/Radio';
import { RangeSlider } from '../../ui/RangeSlider';
import { SearchField } from '../../ui/SearchField';
import { SegTabs } from '../../ui/SegTabs';
import { SettingsCheckRow } from '../../ui/settings/SettingsCheckRow';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { SettingsHelperText } from '../../ui/settings/SettingsHelperText';
import { SettingsRow } from '../../ui/settings/SettingsRow';
import { SettingsSelect } from '../../ui/settings/SettingsSelect';
import { SettingsToggleRow } from '../../ui/settings/SettingsToggleRow';
import { TextInputField } from '../../ui/TextInputField';
import { Toggle } from '../../ui/Toggle';
import { Holding, Row, doNothing } from './sampleParts';

/**
 * Shared with the popup select in the popup samples. A Holding over this list has to start with
 * one of the values, not with a label: "newest" is shown as "Newest first".
 */
export const SORT_OPTIONS = [
  { value: 'newest', label: 'Newest first', icon: Icon.ClockNine },
  { value: 'name', label: 'By name', icon: Icon.Filter },
  { value: 'material', label: 'By material', icon: Icon.Materials },
] as const;

/**
 * One tab for each case: with a badge, plain, and disabled with a hint that gives the reason.
 */
const TABS = [
  { value: 'queue', label: 'Queue', badge: true },
  { value: 'history', label: 'History' },
  { value: 'live', label: 'Live Cam', disabled: true, disabledHint: 'The printer is off.' },
] as const;

/**
 * Draws the same tabs twice, animated and not. Each copy has a Holding of its own, so choosing
 * "history" in the first leaves the second at "queue". The boolean is turned into a string because
 * React's types take no boolean as a key.
 */
export function SegTabsSamples() {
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

/**
 * The checkboxes and radios have no handler and simply show checked against disabled, with the
 * indeterminate state for the checkbox besides. Of the four toggles only the first can be
 * switched. The slider starts at 60 between 0 and 100 and uses one setter both while it moves and
 * when it is let go, so the final value is the one that stays.
 */
export function ControlSamples() {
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

/**
 * The first group is the one that reacts. Its check row calls onToggle without a new value, unlike
 * onValueChange, so the handler works it out itself: a checked row sets `!true`. The second group
 * shows similar rows muted or disabled. The last row of each group has showSeparator off, as no
 * row follows it; whoever adds one at the end has to move that prop along. Each place that mounts
 * these samples has values of its own, since they live in the Holdings.
 */
export function SettingsSamples() {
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

/**
 * The first two fields keep what is typed. The third has a fixed text and no handler, and its
 * error look comes from the `error` prop: nothing here checks the address. The "(2)" in the filter
 * tag is likewise part of the label and not counted.
 */
export function FieldSamples() {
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
