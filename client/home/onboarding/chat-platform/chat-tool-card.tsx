import type { ReactNode } from "react";
import { Badge } from "@/client/kit/basics/badge";
import { Card } from "@/client/kit/basics/card";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";

interface ChatToolCardProps {
  readonly name: string;
  /** The client's word for the tool, by which its logo is known. */
  readonly source: string;
  /** Connecting goes on there, outside the client. */
  readonly connectUrl: string;
  readonly isConnected: boolean;
  readonly isDisabled: boolean;
  readonly analyticsId: string;
  readonly children: ReactNode;
}

/** A chat tool that the whole organisation can use Korvel in. It can be connected again. */
export function ChatToolCard({
  name,
  source,
  connectUrl,
  isConnected,
  isDisabled,
  analyticsId,
  children,
}: ChatToolCardProps) {
  return (
    <Card
      render={
        <ExternalLink
          unstyled
          // Without an address it is no link, and keeps its look for the moment that it takes.
          href={isDisabled ? undefined : connectUrl}
          aria-disabled={isDisabled || undefined}
          analyticsId={analyticsId}
          analyticsCategory="onboarding"
        />
      }
      className="group/tool rounded-xl p-5 focus-visible:outline-2 focus-visible:outline-primary focus-visible:outline-offset-2 aria-disabled:pointer-events-none"
    >
      <span className="flex items-start justify-between">
        <IconTile className="size-11 rounded-lg">
          <ConnectionLogo
            connection={{ logo_url: resourceSource(source).logoUrl ?? null }}
            className="size-6"
          />
        </IconTile>
        {isConnected && (
          <Badge variant="success">
            <Icon name="IconCheckmark2" size={12} />
            Connected
          </Badge>
        )}
      </span>
      <span className="mt-4 font-semibold text-lg">{name}</span>
      <span className="mt-1 mb-5 text-secondary-foreground">{children}</span>
      <span
        className={cn(
          buttonVariants({ variant: "outline", size: "sm" }),
          "mt-auto w-full group-hover/tool:border-border-strong",
        )}
      >
        Add to {name}
      </span>
    </Card>
  );
}
