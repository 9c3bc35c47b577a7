/** A page on show, placed within the element that holds all pages. In CSS pixels at the current zoom. */
export interface PdfPageHost {
  readonly pageNumber: number;
  /** What the page is drawn on; none while it isn't. */
  readonly canvas: HTMLCanvasElement | null;
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

export interface PdfPageLayout {
  readonly width: number;
  readonly height: number;
  readonly hosts: readonly PdfPageHost[];
}

export const EMPTY_LAYOUT: PdfPageLayout = { width: 0, height: 0, hosts: [] };

/** Where the pages stand now. Their own sizes count, not those that a dialog's opening scales them to. */
export function measurePdfPageLayout(pages: HTMLElement | null): PdfPageLayout {
  if (!pages) return EMPTY_LAYOUT;
  const hosts = [...pages.querySelectorAll<HTMLElement>("[data-page-number]")].flatMap((page) => {
    const pageNumber = Number(page.dataset.pageNumber);
    if (!Number.isFinite(pageNumber)) return [];
    const { offsetLeft: left, offsetTop: top, offsetWidth: width, offsetHeight: height } = page;
    return { pageNumber, canvas: page.querySelector("canvas"), left, top, width, height };
  });
  return { width: pages.offsetWidth, height: pages.offsetHeight, hosts };
}

export function isSameLayout(one: PdfPageLayout, other: PdfPageLayout): boolean {
  return (
    one.width === other.width &&
    one.height === other.height &&
    one.hosts.length === other.hosts.length &&
    one.hosts.every((host, index) => isSameHost(host, other.hosts[index]))
  );
}

function isSameHost(one: PdfPageHost, other: PdfPageHost | undefined): boolean {
  return (
    one.pageNumber === other?.pageNumber &&
    one.canvas === other.canvas &&
    one.left === other.left &&
    one.top === other.top &&
    one.width === other.width &&
    one.height === other.height
  );
}
