/** How far the phone's clock is at least ahead of the service's, behind it below 0; 0 while the two may agree. */
export function clockLeadMs(serviceDate: string | null, askedAt: number, answeredAt: number): number {
  const servedAt = Date.parse(serviceDate ?? '');
  if (Number.isNaN(servedAt)) return 0;
  // The service tells whole seconds, cut off.
  return Math.max(askedAt - servedAt - 1000, Math.min(0, answeredAt - servedAt));
}
