// What the server lets the page know of its settings; one build serves every deployment.

export interface Settings {
  /** 2 production, 3 acceptance, anything else test. */
  environment: number;
  /** 16 characters, shared with the gateway. */
  aesKey: string;
  /** Where the insurer's own web pages live, for each environment; empty with the sample gateway. */
  webUrl: { production: string; uat: string; test: string };
  /** The insurer's content server: privacy documents and banners; empty with the sample gateway. */
  contentUrl: string;
  /** Where crash reports go; empty keeps them in the console. */
  crashUrl: string;
  /** The application's ids at the crash reporter: for production and for everything else. */
  crashId: { production: string; other: string };
  /** What the insurer's customer master knows this line of business by. */
  businessLine: string;
  /** The insurer's customer service. */
  servicePhone: string;
  /** The line at the foot of the about page. */
  makerNotice: string;
}

export const settings: Settings = {
  environment: 2,
  aesKey: '',
  webUrl: { production: '', uat: '', test: '' },
  contentUrl: '',
  crashUrl: '',
  crashId: { production: '', other: '' },
  businessLine: '',
  servicePhone: '',
  makerNotice: '',
};

/** Reads the settings; the service worker answers with the last ones when there is no network. */
export async function loadSettings(): Promise<void> {
  const response = await fetch('/settings.json');
  if (!response.ok) throw new Error(`settings.json: ${response.status}`);
  Object.assign(settings, await response.json());
}
