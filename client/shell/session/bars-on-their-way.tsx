import { FullPageLoader } from "./full-page-loader";

const BAR = <div className="h-11 shrink-0 border-border border-b" />;

/** Keeps the place of a page's bar while the record that the page is about loads. */
export const barOnItsWay = () => (
  <div className="flex min-w-0 flex-1 flex-col">
    {BAR}
    <FullPageLoader />
  </div>
);

/** The same for pages that have a strip of tabs under their bar. */
export const barsOnTheirWay = () => (
  <div className="flex min-w-0 flex-1 flex-col">
    {BAR}
    {BAR}
    <FullPageLoader />
  </div>
);
