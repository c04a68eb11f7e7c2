import { expect, test } from 'vitest';
import { createGateway } from '../../gateway';

test("the insurer's pages open without a sign-in and stay away from the application's storage", async () => {
  const gateway = createGateway();
  for (const path of [
    '/cms/uploads/15/internet-static/wyx-ovk/html/ovk_privacy_policy.html',
    '/app/proposal/fieldline-web/apps/#/clause',
    '/uat/app/agriculture/ovk-map/#/?APP=1&latitude=33.1&longitude=118.9',
  ]) {
    const page = await gateway(new Request(`https://gateway.test${path}`));
    expect(page.status).toBe(200);
    expect(page.headers.get('Content-Security-Policy')).toMatch(/^sandbox (?!.*allow-same-origin)/);
  }
});
