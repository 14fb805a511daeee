import { SERIALS } from '../localcloud/demoData';
import { GUEST } from '../e2e/steps';
import { journey, signIn } from './journey';

journey('what comes while the notifications are open is there after a pull, and counts', async (phone, { control }) => {
  await signIn(phone, GUEST);
  await phone.press('main-tab-2');
  await phone.press('group-invitation-decline');
  await phone.seeGone('group-invitation-banner');
  // the phone repeats nothing by itself
  control.failCalls({ match: 'PUT /skyhub/v1/my/events/', loseReply: true });
  await phone.press('notifications-mark-all-read');
  await phone.see('toast', 'marked as read');
  await phone.seeGone('main-tab-2-badge');
  await phone.settle();
  control.invite({ group: '3' });
  control.addEvents({ type: 'PRINT_FINISHED', serial: SERIALS.cieloMax });
  for (const found of phone.controls()) if (found.use === 'pull') phone.use(found);
  await phone.see('group-invitation-banner', 'Night shift');
  await phone.see('main-tab-2-badge', '2');
  await phone.press('group-invitation-accept');
  await phone.see('toast', 'Joined Night shift');
});

journey(
  'whoever has no printer yet is told of his invitations where he is, and answers them',
  async (phone, { control }) => {
    await signIn(phone, { username: 'newcomer', password: 'newcomer' });
    await phone.see('empty-add-printer-button');
    control.invite({ username: 'newcomer', group: '1' });
    control.invite({ username: 'newcomer', group: '3' });
    phone.receivePush({ type: 'GROUP_INVITATION' });
    await phone.see('group-invitation-banner', 'Workshop');
    await phone.press('group-invitation-decline');
    await phone.see('toast', 'Invitation declined');
    await phone.see('group-invitation-banner', 'Night shift');
    await phone.press('group-invitation-accept');
    await phone.see('printer-name', 'Robin');
  },
);
