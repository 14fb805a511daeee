import { type ReactNode, useEffect, useRef } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PAGE_COLUMN } from '../../ui/page/pageMeasures';
import { useThemeColors } from '../../ui/theme/themeStore';
import { useIsSideways } from '../../ui/useFormFactor';
import { AuthTitle } from './AuthTitle';

interface AuthFormLayoutProps {
  header?: ReactNode;
  title: string;
  /** The rows of the form. */
  children: ReactNode;
  /** The last row says why the form was refused. */
  hasFailure: boolean;
  /** Stay in sight above the keyboard; on a phone held sideways beside the form, which has no room above them. */
  actions: ReactNode;
}

export function AuthFormLayout({ header, title, children, hasFailure, actions }: AuthFormLayoutProps) {
  const { background } = useThemeColors();
  const insets = useSafeAreaInsets();
  const isSideways = useIsSideways();
  const scrollView = useRef<ScrollView>(null);
  useEffect(() => {
    if (hasFailure) {
      // a browser ends a scroll that still goes on when a field takes the focus
      scrollView.current?.scrollToEnd({ animated: false });
    }
  }, [hasFailure]);

  return (
    <KeyboardAvoidingView behavior="height" style={[styles.screen, { backgroundColor: background }]}>
      {header}
      <View style={[styles.body, isSideways && styles.sideways]}>
        <ScrollView
          ref={scrollView}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          style={styles.scrollArea}
          contentContainerStyle={styles.content}
        >
          <AuthTitle label={title} />
          <View style={styles.form}>{children}</View>
        </ScrollView>
        <View
          style={[
            styles.actions,
            isSideways ? styles.actionsBeside : { paddingBottom: Math.max(insets.bottom + 14, 48) },
          ]}
        >
          {actions}
        </View>
      </View>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  body: { flex: 1 },
  sideways: { flexDirection: 'row', ...PAGE_COLUMN },
  scrollArea: { flex: 1 },
  content: {
    flexGrow: 1,
    justifyContent: 'center',
    gap: 32,
    ...PAGE_COLUMN,
    paddingHorizontal: 20,
    paddingVertical: 12,
  },
  form: { gap: 16 },
  actions: {
    alignItems: 'center',
    gap: 16,
    ...PAGE_COLUMN,
    paddingHorizontal: 20,
    paddingTop: 20,
  },
  actionsBeside: { width: '40%', paddingTop: 0 },
});
