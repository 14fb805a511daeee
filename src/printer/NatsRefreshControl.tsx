import { useNatsRefresh } from '../realtime/PrinterNatsProvider';
import { ThemedRefreshControl, type ThemedRefreshControlProps } from '../ui/ThemedRefreshControl';

/** Connects the current printer's realtime link anew. */
export function NatsRefreshControl(props: Omit<ThemedRefreshControlProps, 'onRefresh'>) {
  const refresh = useNatsRefresh();
  return <ThemedRefreshControl {...props} onRefresh={async () => refresh?.()} />;
}
