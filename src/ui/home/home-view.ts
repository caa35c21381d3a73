import { ViewObject } from '../views/view-object';

/** The screen that everything starts from. */
export class HomeView extends ViewObject {
  /** Opens the view of a path. */
  openView: (path: string) => void = () => {};

  onclickOpen(_event: unknown, path: string): void {
    this.openView(path);
  }
}
