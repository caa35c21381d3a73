/** Where a list that is read page by page stands. Pages count from 1, positions from 0. */
export class PageData {
  /** The last page has been read. */
  pageFinish = false;

  constructor(
    public page: number,
    public pageSize: number,
  ) {}

  /** Both ends belong to the page. */
  getPageIndex(): { startPos: number; endPos: number } {
    const startPos = (this.page - 1) * this.pageSize;
    return { startPos, endPos: startPos + this.pageSize - 1 };
  }

  nextPage(): void {
    this.page++;
  }

  reset(page: number, pageSize: number): void {
    this.page = page;
    this.pageSize = pageSize;
    this.pageFinish = false;
  }
}
