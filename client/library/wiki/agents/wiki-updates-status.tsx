/*
 * Draws a status card with a row for each agent that works on a wiki. Given an extra wiki, it
 * takes the maintainer and its activity from that object; otherwise two hooks supply the
 * organization's maintainer and researcher. Both paths meet in the same frame, which places the
 * heading, and in the same row layout, which turns a flag into a badge. Where there is no
 * maintainer nothing is drawn at all, not even the heading.
 */
import type { ReactNode } from "react";
import type { WikiInstallation } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { CardList } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import { WikiSectionHeader } from "@/client/library/wiki/blocks/wiki-section-header";
import { useOrgWikiMaintainer } from "./use-org-wiki-maintainer";
import { useOrgWikiResearcher } from "./use-org-wiki-researcher";

interface WikiUpdatesStatusProps {
  /** With its heading inside the card, or above it as the sections beside it. */
  readonly variant?: "card" | "sidebar";
  /** The wiki unless it is the default one. */
  readonly extraWiki: WikiInstallation | undefined;
}

/** Who lets the wiki grow, and whether they are at work. */
export function WikiUpdatesStatus({ variant = "card", extraWiki }: WikiUpdatesStatusProps) {
  // The organization's hooks live in a component of their own because hooks can't be called after
  // a condition. An extra wiki therefore never runs them.
  if (!extraWiki) return <OrganizationWikiStatus variant={variant} />;
  // An extra wiki gets a maintainer row only, and it is the one case where the row can say
  // "Paused".
  const { maintainer, is_active } = extraWiki;
  return (
    maintainer && (
      <StatusFrame variant={variant}>
        <MaintainerRow agentId={maintainer.canvas_id} isActive={is_active} />
      </StatusFrame>
    )
  );
}

function OrganizationWikiStatus({ variant }: Required<Pick<WikiUpdatesStatusProps, "variant">>) {
  const { maintainer } = useOrgWikiMaintainer();
  // With the check flag taken out, the rest is exactly what the researcher's row accepts and can
  // be spread into it.
  const { isCheckingInstallation, ...researcher } = useOrgWikiResearcher();
  // Waits for the check of the installation, since a row drawn before its end could say "Not
  // installed" and offer a button for a researcher that is there.
  if (!maintainer || isCheckingInstallation) return null;
  return (
    <StatusFrame variant={variant}>
      <ResearcherRow {...researcher} />
      <MaintainerRow agentId={maintainer.canvas_id} isActive />
    </StatusFrame>
  );
}

function StatusFrame({
  variant,
  children,
}: Pick<WikiUpdatesStatusProps, "variant"> & { readonly children: ReactNode }) {
  // Built once and placed in one of two spots: as the first row inside the card, or above the card
  // for the sidebar.
  const heading = <WikiSectionHeader icon="IconSearchIntelligence" title="Wiki updates" />;
  const isInside = variant === "card";
  return (
    <section role="status" aria-label="Wiki updates" className="flex flex-col gap-2">
      {!isInside && heading}
      <CardList>
        {isInside && <div className="py-2">{heading}</div>}
        {children}
      </CardList>
    </section>
  );
}

/**
 * Derived from the hook, so a field added there becomes a required prop here and the two can't
 * drift apart.
 */
type ResearcherRowProps = Omit<ReturnType<typeof useOrgWikiResearcher>, "isCheckingInstallation">;

/**
 * The right end of the row has three outcomes: a link if there is a researcher, a button if there
 * is none but the user may install one, and otherwise nothing beside the badge. The button is also
 * disabled while the installation is being fetched, but its text changes only during the install
 * itself.
 */
function ResearcherRow({
  researcher,
  canInstall,
  isInstalling,
  isFetchingInstallation,
  handleInstall,
}: ResearcherRowProps) {
  return (
    <AgentRow
      name="Researcher"
      isActive={Boolean(researcher)}
      inactiveLabel="Not installed"
      description="Records durable findings for the Maintainer. Uses shared connections only."
    >
      {researcher ? (
        <OpenAgentLink
          agentId={researcher.id}
          label="Open Wiki Researcher"
          analyticsId="wiki-researcher-open"
        />
      ) : (
        canInstall && (
          <Button
            size="xs"
            disabled={isInstalling || isFetchingInstallation}
            onClick={handleInstall}
            analyticsId="wiki-researcher-install"
            analyticsCategory="wiki"
          >
            {isInstalling ? "Installing..." : "Install"}
          </Button>
        )
      )}
    </AgentRow>
  );
}

/**
 * The organization's status passes a constant true for isActive, so a row there reads "Active"
 * whenever it is shown.
 */
function MaintainerRow({ agentId, isActive }: { readonly agentId: string; readonly isActive: boolean }) {
  return (
    <AgentRow
      name="Maintainer"
      isActive={isActive}
      inactiveLabel="Paused"
      description="Reviews new findings and proposed changes, then decides what belongs in the wiki."
    >
      <OpenAgentLink agentId={agentId} label="Open Wiki Maintainer" analyticsId="wiki-maintainer-open" />
    </AgentRow>
  );
}

interface AgentRowProps {
  readonly name: string;
  readonly isActive: boolean;
  /**
   * Badge text when isActive is false; the active text is the same for every agent.
   */
  readonly inactiveLabel: string;
  readonly description: string;
  /**
   * Pushed to the right end of the name's line; may be empty.
   */
  readonly children: ReactNode;
}

function AgentRow({ name, isActive, inactiveLabel, description, children }: AgentRowProps) {
  return (
    <div className="flex flex-col gap-0.5 py-2.5">
      <div className="flex min-h-6 items-center gap-2">
        <span className="font-medium">{name}</span>
        <Badge size="sm" variant={isActive ? "success" : "secondary"}>
          {isActive ? "Active" : inactiveLabel}
        </Badge>
        <span className="ml-auto">{children}</span>
      </div>
      <p className="text-muted-foreground text-xs">{description}</p>
    </div>
  );
}

interface OpenAgentLinkProps {
  readonly agentId: string;
  /**
   * Read out in place of the visible text, which is "Open" in each row and wouldn't tell the
   * agents apart.
   */
  readonly label: string;
  readonly analyticsId: string;
}

function OpenAgentLink({ agentId, label, analyticsId }: OpenAgentLinkProps) {
  return (
    <AppLink
      to="/agents/$agentId"
      params={{ agentId }}
      variant="ghost"
      size="xs"
      aria-label={label}
      analyticsId={analyticsId}
      analyticsCategory="wiki"
      // Its text ends on the card's margin, its own edge outside.
      className="-mr-1.5"
    >
      Open
    </AppLink>
  );
}
