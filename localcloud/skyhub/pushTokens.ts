/*
 * Records which account a push token belongs to, along with its locale. A token has one owner at a
 * time, so posting it from another account moves it there.
 */
import type { SkyhubData, SkyhubRoutes } from './routes';

export function pushTokensRoutes({ pushes: { owners } }: Pick<SkyhubData, 'pushes'>): SkyhubRoutes {
  return {
    'POST /skyhub/v1/my/push-tokens/': (account, { body }) => {
      const { token, locale } = body as { token: string; locale: string };
      owners.set(token, { account: account.id, locale });
      return { status: 201, json: body };
    },
    'POST /skyhub/v1/my/push-tokens/delete/': (account, { body }) => {
      const { token } = body as { token: string };
      // A token that has since moved to another account is left alone.
      if (owners.get(token)?.account === account.id) owners.delete(token);
      return { status: 204 };
    },
  };
}
