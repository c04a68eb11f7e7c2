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
  // "14.0.0" is known as 14.
  const release = known?.platformVersion?.replace(/(\.0)+$/, '') ?? '';
  return { brand: '', name: known?.model ?? '', release };
}
