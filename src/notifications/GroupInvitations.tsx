/*
 * Shows the open group invitations as a stack of banners, each with a button to accept and one to
 * decline. Every invitation owns its two mutations, so answering one leaves the buttons of the
 * others usable. Both buttons go through the same function, which turns the outcome or the error
 * into one toast.
 */
import { StyleSheet, View, type ViewProps } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import { OfflineError } from '../session/askAnew';
import { type GroupInvite, useAcceptGroupInvite, useDeclineGroupInvite, useMyGroupInvites } from '../skyhub/invites';
import { InlineMessage } from '../ui/InlineMessage';
import { useThemeColors } from '../ui/theme/themeStore';
import { cornerRadius } from '../ui/theme/tokens';
import { useToast } from '../ui/toast/toast';

/** The groups that the user is invited to join. */
export function GroupInvitations({ style, ...view }: ViewProps) {
  // Until the query has data the list counts as empty, so loading takes up no room on the screen.
  const { data: invites = [] } = useMyGroupInvites();
  if (invites.length === 0) return null;
  return (
    <View {...view} style={[styles.invites, style]}>
      {invites.map((invite) => (
        <Invitation key={invite.id} invite={invite} />
      ))}
    </View>
  );
}

function Invitation({ invite }: { invite: GroupInvite }) {
  const { group = '' } = invite;
  const { t } = useTranslation();
  const { background } = useThemeColors();
  const { showToast } = useToast();
  const accept = useAcceptGroupInvite();
  const decline = useDeclineGroupInvite();
  // One flag covers both mutations: while an acceptance is under way, declining is disabled too,
  // and the other way round.
  const isAnswering = accept.isPending || decline.isPending;

  // Serves both mutations, as they are called alike. The second argument is spliced into the
  // translation key, so 'Accepted' gives notifications.groupInviteAcceptedToast; renaming it
  // breaks the text.
  async function answer({ mutateAsync }: typeof accept, success: 'Accepted' | 'Declined') {
    try {
      const outcome = await mutateAsync(invite);
      if (outcome === 'done') {
        showToast({ variant: 'success', message: t(`notifications.groupInvite${success}Toast`, { group }) });
        return;
      }
      // Reached when the call succeeded but the answer had no effect. Any outcome other than
      // 'done' and 'joined' is told as a closed invitation.
      const key = outcome === 'joined' ? 'notifications.groupInviteJoinedBefore' : 'notifications.groupInviteClosed';
      showToast({ variant: 'info', message: t(key, { group }) });
    } catch (error) {
      // the client of the queries has reported it
      const key = error instanceof OfflineError ? 'toasts.noInternet' : 'notifications.groupInviteError';
      showToast({ variant: 'error', message: t(key) });
    }
  }

  return (
    // its own colour is a tint, and a picture may lie behind
    <View style={[styles.ground, { backgroundColor: background }]}>
      <InlineMessage
        type="notification"
        title={t('notifications.groupInviteTitle')}
        message={t('notifications.groupInviteMessage', { group })}
        actions={[
          {
            label: t('notifications.groupInviteAccept'),
            disabled: isAnswering,
            // A rejected mutation is caught inside answer, so its promise can be dropped here.
            onPress: () => void answer(accept, 'Accepted'),
            testID: 'group-invitation-accept',
          },
          {
            label: t('notifications.groupInviteDecline'),
            disabled: isAnswering,
            onPress: () => void answer(decline, 'Declined'),
            testID: 'group-invitation-decline',
          },
        ]}
        testID="group-invitation-banner"
      />
    </View>
  );
}

const styles = StyleSheet.create({ invites: { gap: 8 }, ground: { borderRadius: cornerRadius.xl } });
