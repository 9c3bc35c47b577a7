import { Link, type LinkComponent, type LinkProps } from "@tanstack/react-router";
import type { ComponentPropsWithRef, MouseEvent } from "react";
import { MIDDLE_BUTTON } from "@/client/core/ui/mouse-buttons";
import type { PartProps } from "@/client/kit/part-props";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { type LinkLook, linkClasses } from "./external-link";
import { useLinkIntercept } from "./link-intercept";

interface LinkClicks extends AnalyticsProps, Pick<ComponentPropsWithRef<"a">, "onClick" | "onAuxClick"> {
  /** Keeps the window from opening this link elsewhere. */
  disableIntercept?: boolean;
}

interface AppLinkProps
  extends Omit<PartProps<ComponentPropsWithRef<"a">>, keyof LinkClicks>,
    Omit<LinkLook, "className">,
    LinkClicks {}

function RouterLink({
  variant,
  size,
  unstyled,
  disableIntercept,
  analyticsId,
  analyticsCategory,
  onClick,
  onAuxClick,
  className,
  ...props
}: AppLinkProps) {
  const clicks = useLinkClicks({ disableIntercept, analyticsId, analyticsCategory, onClick, onAuxClick });
  return (
    <Link
      {...(props as LinkProps)}
      {...clicks}
      className={linkClasses({ variant, size, unstyled, className })}
    />
  );
}

/** The click handlers of every link to the client's own pages. */
export function useLinkClicks({
  disableIntercept = false,
  analyticsId,
  analyticsCategory,
  onClick,
  onAuxClick,
}: LinkClicks) {
  const windowIntercept = useLinkIntercept();
  const intercept = disableIntercept ? undefined : windowIntercept;
  const recordClick = useAnalyticsClick({ analyticsId, analyticsCategory });

  // The router navigates after this handler, and only while the event isn't cancelled.
  const handleClick = (event: MouseEvent<HTMLAnchorElement>) => {
    recordClick(event);
    onClick?.(event);
    intercept?.(event);
  };
  const handleAuxClick = (event: MouseEvent<HTMLAnchorElement>) => {
    onAuxClick?.(event);
    if (event.button !== MIDDLE_BUTTON || !intercept) return;
    event.preventDefault();
    intercept(event);
  };

  return { onClick: handleClick, onAuxClick: handleAuxClick };
}

/** A link to one of the client's own pages: takes a route's `to`, `params` and `search`. Draws an `a`. */
export const AppLink = RouterLink as LinkComponent<typeof RouterLink>;
