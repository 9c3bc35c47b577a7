import { atom, useSetAtom } from "jotai";
import { useEffect } from "react";

const PRODUCT_NAME = "Korvel";

/** What the page in view calls itself; null while it doesn't. Tabs take their titles from it. */
export const pageTitleAtom = atom<string | null>(null);

/** Names the window and its tab for as long as the view lives; without a title, while it loads, they stay unnamed. */
export function usePageTitle(title: string | null | undefined): void {
  const setPageTitle = useSetAtom(pageTitleAtom);
  useEffect(() => {
    if (!title) return undefined;
    setPageTitle(title);
    document.title = `${title} · ${PRODUCT_NAME}`;
    return () => {
      setPageTitle(null);
      document.title = PRODUCT_NAME;
    };
  }, [title, setPageTitle]);
}
