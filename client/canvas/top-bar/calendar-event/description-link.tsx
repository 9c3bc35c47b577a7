import type { ReactNode } from "react";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { checkAddress } from "@/shared/address/check-address";

interface DescriptionLinkProps {
  readonly href?: string | undefined;
  readonly children: ReactNode;
}

/** A link of a calendar event. An address that must not be followed leaves its text. */
export function DescriptionLink({ href = "", children }: DescriptionLinkProps) {
  const address = checkAddress(href);
  // A path would lead to a page of ours, though it was written for another site.
  if (!address || address.kind === "path") return children;
  return (
    <ExternalLink
      unstyled
      href={address.href}
      className="rounded-sm text-link wrap-anywhere hover:underline"
      analyticsId="open-link"
      analyticsCategory="calendar-event-description"
    >
      {children}
    </ExternalLink>
  );
}
