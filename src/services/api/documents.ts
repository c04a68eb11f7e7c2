// The insurer's published documents on privacy, on its content server.
import { settings } from '@/platform/settings';

const folder = '/cms/uploads/15/internet-static/wyx-ovk/html/';

const document = (name: string) => () => (settings.contentUrl || location.origin) + folder + name;

export const privacyPolicy = document('ovk_privacy_policy.html');
export const dataCollection = document('ovk-privacy-data-collection.html');
export const dataSharing = document('ovk-third-party-data-sharing.html');
