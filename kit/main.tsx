// Every control with its states on one page, for development only. Each file `*.kit.tsx` beside this
// one exports a `title` and, as default, a component that shows some controls.
import '@/platform/stand_ins';
import '@/theme/base.css';
import type { ComponentType } from 'react';
import { createRoot } from 'react-dom/client';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { EnglishKeyboard } from '@/packages/shield_keyboard/english_keyboard';
import { routerItemList } from '@/pages/router_item_list';
import { fitScale } from '@/utils/num_ext';
import { initLoadingDialog } from '@/widgets/base/loading_page';
import { RootWidget } from '@/widgets/base/root_widget';
import css from './main.module.css';

interface Chapter {
  title: string;
  default: ComponentType;
}

const chapters = Object.entries(import.meta.glob<Chapter>('./*.kit.tsx', { eager: true }));

function Kit() {
  return (
    <main className={css.page}>
      {chapters.map(([file, { title, default: Controls }]) => (
        <details key={file} open={decodeURIComponent(location.hash) === `#${title}`}>
          <summary>{title}</summary>
          <Controls />
        </details>
      ))}
    </main>
  );
}

fitScale();
EnglishKeyboard.register();
initLoadingDialog();
RouterUtil.intitRoutes(routerItemList);
navigator.push(new ScreenRoute('', Kit), () => {});
createRoot(document.getElementById('root') as HTMLElement).render(<RootWidget />);
