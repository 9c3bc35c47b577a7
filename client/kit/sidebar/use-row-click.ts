import type { MouseEvent } from "react";
import { useSidebar } from "./sidebar-context";

type ClickHandler = (event: MouseEvent<HTMLElement>) => void;

export interface RowClick {
  /** On a narrow window the sidebar covers the page, so following a row closes it. */
  closeMobileOnClick?: boolean;
  onClick?: ClickHandler | undefined;
}

export function useRowClick({ closeMobileOnClick = true, onClick }: RowClick): ClickHandler {
  const { isMobile, setIsOpenOnMobile } = useSidebar();
  return (event) => {
    onClick?.(event);
    if (isMobile && closeMobileOnClick) setIsOpenOnMobile(false);
  };
}
