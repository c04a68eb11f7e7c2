// The picture that index.html shows from the first moment, until a screen is drawn below it.

/** How long it stands at least. */
const leastMs = 300;

export async function removeWelcomePicture(): Promise<void> {
  const picture = document.getElementById('welcome');
  if (!picture) return;
  const now = performance.now();
  const [painted] = performance.getEntriesByType('paint');
  const stood = now - (painted?.startTime ?? now);
  await new Promise((resolve) => setTimeout(resolve, leastMs - stood));
  picture.remove();
}
