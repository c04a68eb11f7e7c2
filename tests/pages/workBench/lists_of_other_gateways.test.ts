// Every list shows the same, however its gateway writes it.
import { beforeAll, expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { netUtils } from '@/services/api/net_utils';
import { useSignedInGateway } from '../../support/gateway';
import { answerIn, dialects } from '../../support/gateway_dialects';
import { openRoute } from '../../support/screens';

/** The linter takes it for a hook of React. */
const newGateway = useSignedInGateway;

const lists = [
  '/temporary_page/',
  '/queryPolicy/',
  '/oneKeyPolicy/',
  '/customerCollection/',
  '/newCheckItemAssis/',
  '/notesVerification/',
  '/publicInquiry/',
  '/underwitingManagement/',
  '/payment_manager/',
  '/surveyAssisant/',
  '/filing_case/',
  '/adjustment_list/',
  '/claimCheckListPage/',
  '/compensateQuery/',
  '/quick_claims/',
];

// Rows that haven't been painted yet would have no text.
beforeAll(() => {
  const style = document.head.appendChild(document.createElement('style'));
  style.textContent = '* { content-visibility: visible !important }';
});

/** What a list shows when nothing is asked any more. */
async function textOf(path: string, prepare = () => {}): Promise<string> {
  await CacheManager.openCache().clear();
  await newGateway();
  prepare();
  const { fetch: ask } = netUtils;
  let waiting = 0;
  netUtils.fetch = (...request) => {
    waiting++;
    return ask(...request).finally(() => waiting--);
  };
  await openRoute(path);
  let text = '';
  await vi.waitFor(async () => {
    const before = text;
    // biome-ignore lint/performance/useDomNodeTextContent: it would join the texts of neighbours
    text = document.body.innerText;
    expect(text).toContain('刷新成功');
    expect([waiting, text]).toEqual([0, before]);
  });
  return text.replace('刷新成功', '');
}

test.each(lists)('%s is the same in every writing', async (path) => {
  const expected = await textOf(path);
  for (const write of Object.values(dialects)) {
    expect(await textOf(path, () => answerIn(write))).toBe(expected);
  }
});
