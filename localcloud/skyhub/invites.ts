import type { SkyhubRoutes } from './routes';

export function invitesRoutes(): SkyhubRoutes {
  return { 'GET /skyhub/v1/my/invites/': () => ({ json: { results: [] } }) };
}
