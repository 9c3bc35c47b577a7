import { createContext, use } from "react";

/** A click as the page's views and as elements outside them report it. */
export type LinkClick = Pick<
  MouseEvent,
  | "type"
  | "button"
  | "metaKey"
  | "ctrlKey"
  | "shiftKey"
  | "altKey"
  | "currentTarget"
  | "defaultPrevented"
  | "preventDefault"
  | "stopPropagation"
>;

/** May cancel the click and open the link elsewhere. Without an anchor the event's current target is the link. */
export type LinkInterceptHandler = (event: LinkClick, anchor?: HTMLAnchorElement) => void;

const LinkInterceptContext = createContext<LinkInterceptHandler | undefined>(undefined);

/** Lets a window take over the clicks on in-app links below it: `<LinkInterceptProvider value={handler}>`. */
export const LinkInterceptProvider = LinkInterceptContext.Provider;

export function useLinkIntercept(): LinkInterceptHandler | undefined {
  return use(LinkInterceptContext);
}
