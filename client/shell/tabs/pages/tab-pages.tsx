import { Outlet, RouterContextProvider, useRouter } from "@tanstack/react-router";
import {
  Activity,
  type CSSProperties,
  type FocusEvent,
  startTransition,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { focusAfterWait } from "@/client/core/ui/focus-after-wait";
import { PageViewContext } from "@/client/core/ui/page-view";
import { useTabStore } from "@/client/shell/tabs/store/use-tabs";
import { type KeptPage, KeptPages } from "./kept-pages";

/** A page keeps its layout, so that it is back at once, but isn't drawn and can't be reached. */
const OUT_OF_SIGHT: CSSProperties = { contentVisibility: "hidden", zIndex: -1 };

/** The page of the active tab. Those of other tabs wait out of sight, so that a switch back shows them as they were. */
export function TabPages() {
  const router = useRouter();
  const tabs = useTabStore();
  const [kept] = useState(() => new KeptPages(router, tabs));
  const [{ pages, awake }, setSnapshot] = useState(kept.snapshot);
  const [shown, setShown] = useState(awake);
  useLayoutEffect(() => {
    const unsubscribe = kept.subscribe(() => {
      const snapshot = kept.snapshot();
      setShown(snapshot.shown);
      startTransition(() => setSnapshot(snapshot));
    });
    const end = kept.start();
    return () => {
      end();
      unsubscribe();
    };
  }, [kept]);
  // A new page takes the place of the one before once it is drawn.
  const inView = pages.includes(shown) ? shown : awake;
  return (
    <div className="relative min-h-0 flex-1">
      {pages.map((page) => (
        <TabPage key={page.key} page={page} isInView={page === inView} isAwake={page === awake} />
      ))}
    </div>
  );
}

interface TabPageProps {
  readonly page: KeptPage;
  readonly isInView: boolean;
  readonly isAwake: boolean;
}

function TabPage({ page, isInView, isAwake }: TabPageProps) {
  const area = useRef<HTMLDivElement>(null);
  const focused = useRef<HTMLElement>(null);
  useEffect(() => page.stay(), [page]);
  useLayoutEffect(() => {
    // Somebody who writes goes on writing.
    if (isInView) focused.current?.focus({ preventScroll: true });
  }, [isInView]);
  useLayoutEffect(() => {
    // What a page does when it wakes may take the focus. Whoever has left the page by then keeps it.
    if (isInView && isAwake) focusAfterWait(focused.current, area.current);
  }, [isInView, isAwake]);
  const rememberFocus = ({ target }: FocusEvent<HTMLElement>) => {
    focused.current = target;
  };
  return (
    <div
      ref={area}
      role="presentation"
      aria-hidden={!isInView || undefined}
      className="absolute inset-0 flex flex-col"
      style={isInView ? undefined : OUT_OF_SIGHT}
      onFocus={rememberFocus}
    >
      <Activity mode={isAwake ? "visible" : "hidden"}>
        <div ref={keepBoxes} className="contents">
          <PageViewContext value={page.view}>
            <RouterContextProvider router={page.router}>
              <Outlet />
            </RouterContextProvider>
          </PageViewContext>
        </div>
      </Activity>
    </div>
  );
}

/** `Activity` hides an element by this function, and would take the layout of everything inside away. */
function keepBoxes(element: HTMLElement | null): void {
  if (element) element.style.setProperty = () => {};
}
