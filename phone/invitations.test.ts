import { GUEST } from '../e2e/steps';
import { journey, signIn } from './journey';

journey('an invitation that comes while the notifications are open is there after a pull', async (phone, cloud) => {
  await signIn(phone, GUEST);
  await phone.press('main-tab-2');
  await phone.press('group-invitation-decline');
  await phone.seeGone('group-invitation-banner');
  await phone.settle();
  cloud.control.invite({ group: '3' });
  for (const control of phone.controls()) if (control.use === 'pull') phone.use(control);
  await phone.see('group-invitation-banner', 'Night shift');
  await phone.press('group-invitation-accept');
  await phone.see('toast', 'Joined Night shift');
});
