/** Asks the system for its review prompt. Whether it shows one is the system's choice. */
export async function requestStoreReview(): Promise<void> {
  try {
    const storeReview = await import('expo-store-review');
    if (await storeReview.hasAction()) await storeReview.requestReview();
  } catch {
    // a review that cannot be asked for is no failure of the app
  }
}
