/** Logs how long after its start each thing has come first. */
export function startTiming(natsSerial: string, isLogged: boolean): (label: string) => void {
  const startedAt = Date.now();
  const seen = new Set<string>();
  return (label) => {
    if (!isLogged || seen.has(label)) return;
    seen.add(label);
    console.log(`[sub-timing ${natsSerial}] ${label} +${Date.now() - startedAt}ms`);
  };
}
