/*
 * Shows the print cards of the gallery in one group, each with a different set of props: queued,
 * blocked, every listed result, unread with a vote, without any props, and selectable. Most cards
 * spread the same HOUSING print and change only what their state needs. Nearly all handlers are
 * doNothing, so a press leads nowhere; only the selectable cards hold state, which they share.
 */
import { useState } from 'react';

import { PrintCard, type PrintCardAction } from '../../prints/PrintCard';
import { PrintCardGroup } from '../../prints/PrintCardGroup';
import { PrintVoteCard } from '../../prints/PrintVoteCard';
import { PrintJobListItemView } from '../../prints/PrintJobListItemView';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { useThemeColors } from '../../ui/theme/themeStore';
import { doNothing } from './sampleParts';

/**
 * The label doubles as key, so labels must differ within one list. The rest is spread last and can
 * therefore replace any default, even the icon or the handler.
 */
const action = (label: string, rest?: Partial<PrintCardAction>): PrintCardAction => ({
  key: label,
  label,
  renderIcon: (color: string, size: number) => <VelmarinIcon name={Icon.Prints} size={size} color={color} />,
  onPress: doNothing,
  ...rest,
});

const ACTIONS = [
  action('Start Job', { disabled: true }),
  action('Duplicate Job'),
  action('Delete Job', { danger: true }),
];

/**
 * The estimate comes to 5 h 24 min: 19,440,000 / 3,600,000 = 5.4 hours.
 */
const HOUSING = { name: 'Gear housing v4', materialName: 'Slate R5', volumeMl: 84, estimatedMs: 19_440_000 };
const LONG_NAME = 'Gear housing v4, left half, with the reinforced flange and the longer thread';

export function PrintCardSamples() {
  const { warning } = useThemeColors();
  const [isSelected, setSelected] = useState(true);
  // Both selectable cards get this object, the second with disabled set on top, so a toggle on the
  // first also shows on the second.
  const selection = {
    editing: true,
    selected: isSelected,
    disabled: false,
    onToggle: () => setSelected(!isSelected),
  };
  return (
    <PrintCardGroup>
      <PrintCard {...HOUSING} orderNumber={1} actions={ACTIONS} onJobDetails={doNothing} groupId="queued" />
      <PrintCard
        {...HOUSING}
        name={LONG_NAME}
        orderNumber={12}
        statusDotColor={warning}
        statusText="This print needs Slate R5, but Lucent R5 is loaded."
        actions={ACTIONS}
        groupId="blocked"
      />
      {(['successful', 'completed', 'failed', 'aborted'] as const).map((result) => (
        <PrintCard key={result} {...HOUSING} result={result} onJobDetails={doNothing} groupId={result} />
      ))}
      <PrintCard
        {...HOUSING}
        timeBadge="2h ago"
        unread
        vote={null}
        voting={<PrintVoteCard vote={null} onVote={doNothing} />}
        groupId="vote"
      />
      <PrintCard />
      <PrintCard {...HOUSING} selection={selection} />
      <PrintCard {...HOUSING} selection={{ ...selection, disabled: true }} />
      <PrintJobListItemView
        {...HOUSING}
        name={LONG_NAME}
        thumbnailReference={null}
        postPrintPhotoReference={null}
        result="completed"
        onPress={doNothing}
      />
    </PrintCardGroup>
  );
}
