import { NavigationContext } from '@react-navigation/native';
import { Component, type ErrorInfo, type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { forgetReplies } from '../../session/forgetReplies';
import { useSignedIn } from '../../session/SignedIn';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { FailedState } from '../../ui/FailedState';
import { FramedButton } from '../../ui/FramedButton';
import { PageHeader } from '../../ui/page/PageHeader';
import { useThemeColors } from '../../ui/theme/themeStore';

interface ErrorBoundaryProps {
  /** What is inside, for the report. */
  name: string;
  children: ReactNode;
}

interface ErrorBoundaryState {
  isBroken: boolean;
  /** How often it broke since it was opened. */
  failures: number;
}

/**
 * Stands in for what cannot be drawn. The user can have it drawn again with what is known; when that fails too, a stored
 * reply of the service may be the reason, and a second fault must not lock him out: the replies go.
 */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { isBroken: false, failures: 0 };

  static getDerivedStateFromError(): Partial<ErrorBoundaryState> {
    return { isBroken: true };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo): void {
    const failures = this.state.failures + 1;
    this.setState({ failures });
    if (failures > 1) forgetReplies();
    reportUserFacingFailure({
      area: 'screen',
      op: this.props.name,
      cause: 'drawing',
      error,
      surface: 'inline',
      context: { componentStack, failures },
      fingerprint: ['{{ default }}'], // by where it broke
    });
  }

  override render(): ReactNode {
    if (!this.state.isBroken) return this.props.children;
    return <BrokenView canLogOut={this.state.failures > 1} onRetry={() => this.setState({ isBroken: false })} />;
  }
}

function BrokenView({ canLogOut, onRetry }: { canLogOut: boolean; onRetry: () => void }) {
  const { t } = useTranslation();
  const { logOut } = useSignedIn();
  const { background } = useThemeColors();
  const canGoBack = use(NavigationContext)?.canGoBack() ?? false;
  return (
    <View style={[styles.page, { backgroundColor: background }]} testID="broken-view">
      {canGoBack && <PageHeader title="" />}
      <FailedState onRetry={onRetry} name="broken">
        {canLogOut && (
          <FramedButton
            label={t('profile.logOut')}
            shape="pill"
            onPress={() => void logOut()}
            testID="broken-log-out"
          />
        )}
      </FailedState>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, justifyContent: 'center' } });
