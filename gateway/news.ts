// The news of the home page, which is read before anyone has signed in.
import { type Endpoints, open } from './endpoint';

export const newsEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/general/notification/queryNoticeByNowDate': open(() => ({
    result: { content: [] },
  })),
};
