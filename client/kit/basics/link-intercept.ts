import { createContext, type MouseEvent, use } from "react";

/**
 * Takes over clicks on links inside the app. It may prevent the event's default and open the address elsewhere;
 * without an element the event's current target is the link.
 */
export type LinkInterceptHandler = (event: MouseEvent<HTMLElement>, link?: HTMLElement | null) => void;

const LinkInterceptContext = createContext<LinkInterceptHandler | undefined>(undefined);

/** Gives the links below it one handler, or none. */
export const LinkInterceptProvider = LinkInterceptContext.Provider;

/** The handler that links hand their clicks to; none where a window follows its links itself. */
export function useLinkIntercept(): LinkInterceptHandler | undefined {
  return use(LinkInterceptContext);
}
