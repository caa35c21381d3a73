import type { HomeEnterViewObject } from '#ui/views/home-enter-view-object';

/** Without the frame of the entrance behind which the page lies. */
export function showPage(page: HomeEnterViewObject): void {
  page.show();
  page.init();
}
