// Keeps the usage events that the application reports.
import type { Endpoints } from './endpoint';

export const usageEndpoints: Endpoints = {
  'POST /api/v1/open-app-manage/operation-strategy-monitor/auth/customBurialPoint/saveCustomBurialPointInfo':
    ({ body, state }) => {
      state.usageEvents.push(body);
      return {};
    },
};
