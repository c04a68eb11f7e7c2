import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { MapView } from '../../map/map_view';
import type { Plot } from '../../map/plots';
import { satellite } from '../../map/tiles';

test('plots that are known before the map is on the screen fill it', async () => {
  const [west, south, east, north] = [119.03, 33.02, 119.04, 33.03];
  const ring = [
    [west, south],
    [east, south],
    [east, north],
    [west, north],
    [west, south],
  ];
  const plot = { code: 'P1', name: '地块1', area: '1', bounds: { coordinates: [ring] } };
  const onTap = vi.fn();
  const view = new MapView(satellite(''), onTap);
  view.showPlots([plot as unknown as Plot], []);
  view.centreOnPlots();

  const element = document.body.appendChild(document.createElement('div'));
  Object.assign(element.style, { width: '375px', height: '600px' });
  onTestFinished(() => element.remove());
  view.attach(element);
  await page.elementLocator(element).click({ position: { x: 60, y: 240 } });
  expect(onTap).toHaveBeenCalledWith(expect.anything(), 'P1');
});
