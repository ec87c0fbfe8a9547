import { Routes } from '@angular/router';
import { NewsType } from '@app/constants/news';
import { EntitledTabPageComponent } from '@app/widget-framework/symbol-pages/entitled-tab-page.component';
import { tabRoutes } from '@app/widget-framework/symbol-pages/tab-routes';
import { NewsPageComponent } from './news-page.component';

/** The tabs of news and announcements. */
export const newsAnnRoutes: Routes = [
  {
    path: '',
    component: EntitledTabPageComponent,
    ...tabRoutes([
      { url: 'news', label: 'NEWS', component: NewsPageComponent },
      {
        url: 'announcements',
        label: 'ANNOUNCEMENTS',
        entitlement: 'newsAnn|ann',
        component: NewsPageComponent,
        data: { mode: NewsType.Ann },
      },
    ]),
  },
];
