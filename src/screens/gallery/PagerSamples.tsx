/*
 * Fills a pager with made-up content on which its gestures and its state can be tried. One index
 * says which pane is in front, and both the pager and the tab bar read and set it. The subject is
 * a number that goes to the panes and, as a string, to the pager; the drawer's second button
 * raises it. Panes and drawer count their own presses and show the count in their titles, which
 * tells whether their state has lasted.
 */
import { memo, useMemo, useState } from 'react';
import { FlatList, ScrollView, StyleSheet, Text, View } from 'react-native';

import { FramedButton } from '../../ui/FramedButton';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { createDrawer } from '../../ui/pager/drawer';
import { KeepsDrag } from '../../ui/pager/KeepsDrag';
import { Pager, type PagerPane } from '../../ui/pager/Pager';
import { MAIN_TAB_BAR_PILL_H, type MainTab, MainTabBar } from '../../ui/pager/MainTabBar';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';

/**
 * The panes are built from this list, so an index means the same in the bar and in the pager.
 * Reordering it also changes which pane is shown first.
 */
const TABS: readonly MainTab[] = [
  { key: 'left', icon: Icon.Queue, label: 'Left' },
  { key: 'middle', icon: Icon.Printers, label: 'Middle' },
  { key: 'right', icon: Icon.Notification, label: 'Right', useCount: () => 12 },
];
/**
 * Made once, outside the components, so the lists get the same array at each render: 0 to 59 here,
 * 0 to 19 for the tiles.
 */
const ROWS = Array.from({ length: 60 }, (_, row) => row);
const TILES = ROWS.slice(0, 20);

/** Three long panes, a list that scrolls sideways in the middle one, and a drawer. */
export function PagerSamples() {
  const [index, setIndex] = useState(1);
  // createDrawer is handed over uncalled, so React calls it for the initial state alone and later
  // renders keep the same drawer.
  const [drawer] = useState(createDrawer);
  const [subject, setSubject] = useState(1);
  // Depends on the subject alone: a change of index leaves the pager with the same array of panes.
  const panes = useMemo<PagerPane[]>(
    () => TABS.map(({ key }) => ({ key, render: () => <SamplePane name={key} subject={subject} /> })),
    [subject],
  );
  // Used from the drawer, so it also has to shut it. With subject 1 and the right pane in front,
  // it ends at subject 2, drawer closed, index 1.
  const showNext = () => {
    setSubject(subject + 1);
    drawer.setState({ isOpen: false });
    setIndex(1);
  };
  return (
    <Pager
      drawer={{ state: drawer, label: 'Drawer', closeLabel: 'Close', content: <SampleDrawer onNext={showNext} /> }}
      index={index}
      onIndexChange={setIndex}
      panes={panes}
      subject={String(subject)}
      testID="sample-pager"
    >
      <MainTabBar index={index} onSelect={setIndex} tabs={TABS} />
    </Pager>
  );
}

/**
 * Thanks to memo, a change of index does not draw the pane again, since its name and subject stay
 * the same.
 */
const SamplePane = memo(function SamplePane({ name, subject }: { name: string; subject: number }) {
  const styles = useThemedStyles(createStyles);
  // A new subject does not reset this as long as the pane stays mounted: "left 1: 3" then turns
  // into "left 2: 3".
  const [presses, setPresses] = useState(0);
  return (
    <FlatList
      data={ROWS}
      keyExtractor={String}
      contentContainerStyle={styles.list}
      ListHeaderComponent={
        <View style={styles.header}>
          <Text style={styles.title} testID={`${name}-title`}>{`${name} ${subject}: ${presses}`}</Text>
          {name === 'middle' && <SampleTiles />}
        </View>
      }
      renderItem={({ item }) => (
        <FramedButton
          label={`${name} ${item}`}
          icon={Icon.Queue}
          onPress={() => setPresses(presses + 1)}
          testID={`${name}-${item}`}
        />
      )}
      testID={`${name}-list`}
    />
  );
});

/**
 * A sideways drag could be meant for these tiles or for the pager around them, hence the
 * KeepsDrag.
 */
function SampleTiles() {
  const { iconMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <KeepsDrag>
      <ScrollView horizontal testID="tiles">
        {TILES.map((tile) => (
          <View key={tile} style={styles.tile}>
            <VelmarinIcon name={Icon.Printers} size={32} color={iconMuted} />
          </View>
        ))}
      </ScrollView>
    </KeepsDrag>
  );
}

function SampleDrawer({ onNext }: { onNext: () => void }) {
  const styles = useThemedStyles(createStyles);
  const [presses, setPresses] = useState(0);
  return (
    <View style={styles.list}>
      <Text style={styles.title} testID="drawer-title">{`Drawer: ${presses}`}</Text>
      <FramedButton label="Press" onPress={() => setPresses(presses + 1)} testID="drawer-press" />
      <FramedButton label="Next subject" onPress={onNext} testID="drawer-next" />
    </View>
  );
}

/**
 * The bottom padding leaves the height of the tab bar's pill and 40 more free under the last row.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    list: { gap: 8, padding: 20, paddingBottom: MAIN_TAB_BAR_PILL_H + 40 },
    header: { gap: 12 },
    title: { color: colors.text, fontFamily: fontFamily.bold, fontSize: 24 },
    tile: {
      width: 96,
      height: 96,
      marginRight: 8,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
  });
