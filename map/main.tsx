// The map application. The page around its frame starts it with `go`.
import '@/theme/base.css';
import { createRoot } from 'react-dom/client';
import { fitScale } from '@/utils/num_ext';
import { map } from './bridge';
import { MapPage } from './map_page';
import { MapState } from './map_state';

const root = createRoot(document.getElementById('root') as HTMLElement);

fitScale();
addEventListener('resize', () => fitScale());

map.go = async (parameters) => {
  const state = new MapState(parameters);
  await state.open();
  root.render(<MapPage state={state} />);
  state.load();
};
