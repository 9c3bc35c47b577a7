import { Outlet, RouterContextProvider, useRouter } from "@tanstack/react-router";
import {
  Activity,
  type FocusEvent,
  startTransition,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { PageViewContext } from "@/client/core/ui/page-view";
import { type KeptPage, KeptPages } from "./kept-pages";

/** The page of the active tab. Those of other tabs wait out of sight, so that a switch back shows them as they were. */
export function TabPages() {
  const router = useRouter();
  const [kept] = useState(() => new KeptPages(router));
  const [{ pages, shown }, setSnapshot] = useState(kept.snapshot);
  useLayoutEffect(() => {
    // What a page does once it is back in view can wait until it is painted, as it does after a transition.
    const unsubscribe = kept.subscribe(() => startTransition(() => setSnapshot(kept.snapshot())));
    const end = kept.start();
    return () => {
      end();
      unsubscribe();
    };
  }, [kept]);
  return pages.map((page) => <TabPage key={page.key} page={page} isShown={page === shown} />);
}

interface TabPageProps {
  readonly page: KeptPage;
  readonly isShown: boolean;
}

function TabPage({ page, isShown }: TabPageProps) {
  const focused = useRef<HTMLElement>(null);
  useEffect(() => page.stay(), [page]);
  useLayoutEffect(() => {
    // Somebody who writes goes on writing.
    if (isShown) focused.current?.focus({ preventScroll: true });
  }, [isShown]);
  const rememberFocus = ({ target }: FocusEvent<HTMLElement>) => {
    focused.current = target;
  };
  return (
    <Activity mode={isShown ? "visible" : "hidden"}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only hears where the focus is among its controls. */}
      <div role="presentation" className="contents" onFocus={rememberFocus}>
        <PageViewContext value={page.view}>
          <RouterContextProvider router={page.router}>
            <Outlet />
          </RouterContextProvider>
        </PageViewContext>
      </div>
    </Activity>
  );
}
