import type { SkyhubRoutes } from './routes';

export function pushTokensRoutes(): SkyhubRoutes {
  const pushTokens = new Map<string, Record<string, unknown>>();

  return {
    'POST /skyhub/v1/my/push-tokens/': (_, { body }) => {
      const row = body as { token: string };
      pushTokens.set(row.token, row);
      return { status: 201, json: row };
    },
    'POST /skyhub/v1/my/push-tokens/delete/': (_, { body }) => {
      pushTokens.delete((body as { token: string }).token);
      return { status: 204 };
    },
  };
}
