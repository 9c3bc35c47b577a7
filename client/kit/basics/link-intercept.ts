import { createContext, use } from "react";

/** A click as views report it, and as elements outside the view tree do. */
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

/**
 * Takes over clicks on links inside the app. It may prevent the event's default and open the address elsewhere;
 * without an element the event's current target is the link.
 */
export type LinkInterceptHandler = (event: LinkClick, link?: HTMLElement | null) => void;

const LinkInterceptContext = createContext<LinkInterceptHandler | undefined>(undefined);

/** Gives the links below it one handler, or none. */
export const LinkInterceptProvider = LinkInterceptContext.Provider;

/** The handler that links hand their clicks to; none where a window follows its links itself. */
export function useLinkIntercept(): LinkInterceptHandler | undefined {
  return use(LinkInterceptContext);
}
