import { Icon } from '../ui/Icon';
import { InlineMessage } from '../ui/InlineMessage';
import type { StartBlockMessage } from './startBlockDisplay';

/** Stands beside a job that cannot start, or of which the user should know something before. */
export function StartBlockCard(block: StartBlockMessage) {
  return <InlineMessage type="notification" icon={Icon.ExclamationOctagon} {...block} testID="start-block" />;
}
