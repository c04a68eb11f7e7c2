// What the browser tells of the phone.

interface UserAgentData {
  getHighEntropyValues(hints: string[]): Promise<{ model?: string; platformVersion?: string }>;
}

export interface Device {
  /** Browsers keep the brand to themselves. */
  brand: string;
  name: string;
  release: string;
}

export async function readDevice(): Promise<Device> {
  const { userAgentData } = navigator as { userAgentData?: UserAgentData };
  const known = await userAgentData?.getHighEntropyValues(['model', 'platformVersion']);
  return { brand: '', name: known?.model ?? '', release: known?.platformVersion ?? '' };
}
