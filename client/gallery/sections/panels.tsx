/*
 * Builds a gallery view of panels, drawers, fading lists, page parts, a time zone field, loading
 * bars and a value highlight. `Panels` only lays out the specimens; the demos that need state live
 * in small components of their own, so a click in one leaves the state of the others alone. No
 * data is fetched: the texts are fixed, and the `weeks` list serves wherever something long enough
 * to scroll is needed. The default export pairs the view with its title.
 */
import { type ReactNode, useRef, useState } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { PageHeading } from "@/client/kit/chrome/page-heading";
import { PageSideSwitch } from "@/client/kit/chrome/page-side-switch";
import { StickyFooter } from "@/client/kit/chrome/sticky-footer";
import { TopbarChrome } from "@/client/kit/chrome/topbar-chrome";
import { LoadingBar } from "@/client/kit/feedback/loading-bar";
import { Label } from "@/client/kit/forms/label";
import {
  Drawer,
  DrawerContent,
  DrawerDescription,
  DrawerHeader,
  DrawerTitle,
  DrawerTrigger,
} from "@/client/kit/panels/drawer";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { HighlightOnChange } from "@/client/kit/panels/highlight-on-change";
import { ResizableSidebar } from "@/client/kit/panels/resizable-sidebar";
import { useScrollOverflow } from "@/client/kit/panels/use-scroll-overflow";
import { TimezoneSelect } from "@/client/kit/pickers/timezone-select";

/**
 * The index starts at 0, so the lines run from "Week 1" to "Week 24". The length matters: the
 * lists must be taller than their boxes, or there would be nothing to scroll and no fade to see.
 */
const weeks = Array.from({ length: 24 }, (_, index) => `Week ${index + 1}`);

/**
 * The drawers come from one array in which each entry is key, prop and button text at once; `as
 * const` keeps the literal types that `direction` asks for. The third fading list joins the weeks
 * into a single line, and `whitespace-nowrap` makes it overflow sideways instead of wrapping.
 */
function Panels() {
  return (
    <>
      <Specimen
        title="Side panels"
        note="Drag an edge or move it with the arrow keys. The widths are there again after a reload."
        className="block"
      >
        <SidePanels />
      </Specimen>
      <Specimen title="Drawers" note="They can be swiped away.">
        {(["bottom", "right", "top", "left"] as const).map((direction) => (
          <Drawer key={direction} direction={direction}>
            <DrawerTrigger variant="outline">From the {direction}</DrawerTrigger>
            <DrawerContent>
              <DrawerHeader>
                <DrawerTitle>Meeting notes</DrawerTitle>
                <DrawerDescription>Korvel writes them once the recording stops.</DrawerDescription>
              </DrawerHeader>
              <div className="min-h-32 overflow-y-auto px-4 pb-4 text-sm">
                Ana opens the beta on 14 March, Ben owns the status page.
              </div>
            </DrawerContent>
          </Drawer>
        ))}
      </Specimen>
      <Specimen title="Scrolling lists that fade" className="items-start">
        <FadeScroll className="h-32 w-40 text-sm">
          <Weeks />
        </FadeScroll>
        <FadeScroll className="h-32 w-40 text-sm" fadeDistance="lg" disableEndFade>
          <Weeks />
        </FadeScroll>
        <FadeScroll axis="x" className="w-64 whitespace-nowrap pb-2 text-sm" fadeDistance="xl">
          {weeks.join(" · ")}
        </FadeScroll>
      </Specimen>
      <Specimen title="Page with heading and footer" className="block">
        <Page />
      </Specimen>
      <Specimen title="Sides of a page" note="Where a window has room for one of them.">
        <Sides />
      </Specimen>
      <Specimen title="Time zone">
        <Timezone id="gallery-timezone" label="Your time zone" initial="Europe/Berlin" />
        <Timezone id="gallery-timezone-none" label="None chosen" />
      </Specimen>
      <Specimen title="Loading bar" className="flex-col items-stretch gap-6">
        <LoadingBar duration={1200} />
        <LoadingBar duration={2000} height={3} color="var(--color-chart-2)" />
      </Specimen>
      <Specimen title="Highlight of a changed value">
        <Counter />
      </Specimen>
    </>
  );
}

/**
 * Returns a bare array without a wrapper, so the paragraphs become direct children of whatever
 * scrolls. The text doubles as the key and therefore has to stay unique within `weeks`.
 */
function Weeks() {
  return weeks.map((week) => (
    <p key={week} className="py-1">
      {week}
    </p>
  ));
}

/**
 * The two sidebars use different storage keys; with a shared key they would write their widths
 * over each other. The middle column has `min-w-0` so that it can shrink below the width of its
 * content while a side is dragged.
 */
function SidePanels() {
  // Goes into the left sidebar inverted, as `collapsed`. The threshold callback can only set it to
  // false, so after a drag has closed the panel, the button in the middle is the way to open it
  // again.
  const [isOpen, setIsOpen] = useState(true);
  return (
    <div className="flex h-64 overflow-hidden rounded-lg border border-border text-sm">
      <ResizableSidebar
        storageKey="gallery-left-panel-width"
        defaultWidth={320}
        maxWidthRatio={0.4}
        collapsed={!isOpen}
        remainingWidthCollapseThreshold={240}
        onCollapseThresholdExceeded={() => setIsOpen(false)}
        className="border-border border-r"
      >
        <p className="p-4">A drag that leaves too little room closes this panel.</p>
      </ResizableSidebar>
      <div className="min-w-0 flex-1 p-4">
        <Button variant="outline" size="sm" onClick={() => setIsOpen(!isOpen)}>
          {isOpen ? "Close" : "Open"} the left panel
        </Button>
      </div>
      <ResizableSidebar
        side="left"
        resizeHandleVariant="gradient"
        storageKey="gallery-right-panel-width"
        defaultWidth={300}
        maxWidth={480}
        className="bg-elevation-2"
      >
        <p className="p-4">At most 480 px wide.</p>
      </ResizableSidebar>
    </div>
  );
}

function Sides() {
  // The union has to match the keys of `sides` below: a third side needs an entry in both. The
  // setter is passed on as it is, so the switch reports the new side itself, not an event.
  const [side, setSide] = useState<"document" | "chat">("document");
  return (
    <PageSideSwitch
      aria-label="Part of the page"
      sides={{ document: "Document", chat: "Chat" }}
      side={side}
      onSideChange={setSide}
      analyticsCategory="gallery"
    />
  );
}

/**
 * The outer box has a fixed height and hides its overflow, so the inner `flex-1` div is what
 * scrolls. The ref belongs on that inner div: on the outer box the hook would watch an element the
 * reader never scrolls. The footer sits inside the scroller, the top bar outside it.
 */
function Page() {
  const page = useRef<HTMLDivElement>(null);
  // Both flags end up as words in the top bar. A false flag is filtered out before the join, so
  // the top of the list gives "more below", the middle "more above, more below", and a page that
  // fits gives an empty text with no stray comma.
  const { canScrollUp, canScrollDown } = useScrollOverflow(page);
  return (
    <div className="flex h-72 flex-col overflow-hidden rounded-lg border border-border">
      <TopbarChrome>
        Onboarding
        <span className="text-muted-foreground">
          {[canScrollUp && "more above", canScrollDown && "more below"].filter(Boolean).join(", ")}
        </span>
      </TopbarChrome>
      <div ref={page} className="flex flex-1 flex-col overflow-y-auto px-6 pt-6">
        <PageHeading>Where will Korvel work?</PageHeading>
        <div className="pt-2 text-sm">
          <Weeks />
        </div>
        <StickyFooter className="flex justify-end py-3">
          <Button size="sm">Continue</Button>
        </StickyFooter>
      </div>
    </div>
  );
}

/**
 * The `id` ties the label to the select, so two instances on one page need different ones.
 * `initial` is read on the first render only; without it the zone starts as undefined, which is
 * the "None chosen" case.
 */
function Timezone({ id, label, initial }: { id: string; label: ReactNode; initial?: string }) {
  const [zone, setZone] = useState(initial);
  return (
    <div className="flex max-w-full flex-col gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      <TimezoneSelect id={id} value={zone} onChange={setZone} />
    </div>
  );
}

/**
 * The same `count` is both the text and the watched `property`, so the first click takes it from
 * 12 to 13 and changes the two in one render. `tabular-nums` gives the digits equal width, which
 * keeps the label steady while it counts.
 */
function Counter() {
  const [count, setCount] = useState(12);
  return (
    <>
      <Button variant="outline" size="sm" onClick={() => setCount(count + 1)}>
        Add an item
      </Button>
      <HighlightOnChange property={count}>
        <span className="rounded-md px-2 py-1 text-sm tabular-nums">{count} items</span>
      </HighlightOnChange>
    </>
  );
}

export default { title: "Panels and page parts", view: Panels };
