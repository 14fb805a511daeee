/*
 * Shows a card of tiles built from a fixed table of rows, leaving out those whose page has no
 * address. A press either hands the address to the system or opens it as a page within the app,
 * depending on the table entry. If no tile is left, the card is not drawn at all.
 */
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { openExternalUrl } from '../../platform/openExternalUrl';
import { Icon } from '../../ui/Icon';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius } from '../../ui/theme/tokens';
import { MAKER_PAGES } from './makerPages';
import { ShortcutButton } from './ShortcutButton';
import { useOpenPage } from './useOpenPage';

/**
 * The key also picks the translation and, unless testID is given, the test id: 'support' becomes
 * profile-shortcut-live-support. Only the presence of isOutside is tested, so an entry with
 * isOutside: false would still open outside.
 */
const ROWS = [
  [
    { key: 'orders', icon: Icon.Orders, url: MAKER_PAGES.orders, isOutside: true },
    { key: 'vendora', icon: Icon.Orders, url: MAKER_PAGES.vendoraOrders, isOutside: true },
  ],
  [
    { key: 'materials', icon: Icon.Materials, url: MAKER_PAGES.materials },
    { key: 'support', icon: Icon.LiveSupport, url: MAKER_PAGES.support, testID: 'live-support' },
  ],
  [{ key: 'settings', icon: Icon.Settings, url: MAKER_PAGES.userSettings }],
] as const;

/** The maker's pages that a user needs most. */
export function Shortcuts() {
  const { t } = useTranslation();
  const openPage = useOpenPage();
  const styles = useThemedStyles(createStyles);
  // Tiles go first and emptied rows second; this order is what makes row[0] certain to exist
  // below, where it gives the row its key.
  const rows = ROWS.map((row) => row.filter(({ url }) => url)).filter((row) => row.length > 0);
  if (rows.length === 0) return null;
  return (
    <View style={styles.card}>
      {rows.map((row) => (
        <View key={row[0]!.key} style={styles.row}>
          {row.map(({ key, icon, url, ...tile }) => {
            // Serves as the tile's text and as the title of the page it opens. Only the support
            // tile asks for the support form to be filled.
            const label = t(`profile.shortcuts.${key}`);
            return (
              <ShortcutButton
                key={key}
                icon={icon}
                label={label}
                onPress={() =>
                  'isOutside' in tile
                    ? void openExternalUrl(url!)
                    : openPage(url!, label, { fillsSupportForm: key === 'support' })
                }
                testID={`profile-shortcut-${'testID' in tile ? tile.testID : key}`}
              />
            );
          })}
        </View>
      ))}
    </View>
  );
}

/**
 * The card's colour has to differ from that of the tiles, or the 1-point gaps would not show as
 * lines. overflow clips the square tiles to the rounded corners.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    // the lines between the tiles are the card showing through
    card: {
      gap: 1,
      overflow: 'hidden',
      borderRadius: cornerRadius.xl,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.s6,
    },
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: 1 },
  });
