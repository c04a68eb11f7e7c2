// What the insurer publishes on its content server.
import { settings } from '@/platform/settings';

const onServer = (path: string) => () => {
  // A page that came over HTTPS may not ask for pictures over plain HTTP.
  const server = settings.contentUrl.replace(/^http:(?!\/\/localhost)/, 'https:');
  return (server || location.origin) + path;
};

const document = (name: string) =>
  onServer(`/cms/uploads/15/internet-static/wyx-ovk/html/${name}.html`);

export const privacyPolicy = document('ovk_privacy_policy');
export const dataCollection = document('ovk-privacy-data-collection');
export const dataSharing = document('ovk-third-party-data-sharing');

export const banners = ['A', 'B', 'C'].map((name) =>
  onServer(`/cms/uploads/15/product/banner/img/app-list-def-v1/banner${name}.jpg`),
);
