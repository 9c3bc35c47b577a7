/*
 * Explains a blocked host inside the hover card and offers the step that would unblock it. The
 * decision picks the sentence, and the admin check picks between direct wording and a hint to ask
 * an admin. Two of the cases lead to a settings page for both kinds of reader. For the allowlist
 * case an admin gets a button instead, which adds the host on the spot and reports its progress
 * upwards through `onAddingChange`.
 */
import type { ReactNode } from "react";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { useUserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import type { WebFetchDecision } from "@/shared/network-access/web-fetch-decision";
import { addToAllowlist } from "./add-to-allowlist";

interface AddingProps {
  readonly host: string;
  /**
   * Owned by the component that holds the card, which keeps the card open while this is true. The
   * button here reads it and asks for changes, but has no state of its own.
   */
  readonly isAdding: boolean;
  readonly onAddingChange: (isAdding: boolean) => void;
}

interface WebFetchBlockedReasonProps extends AddingProps {
  readonly decision: Exclude<WebFetchDecision, "allowed">;
}

/** Why the assistant can't reach a host, and who can change that. */
export function WebFetchBlockedReason({ decision, ...adding }: WebFetchBlockedReasonProps) {
  const isAdmin = useIsOrgAdmin();
  const host = <code className="wrap-anywhere rounded-sm bg-muted px-1 text-xs">{adding.host}</code>;
  // There is no default case, so a new kind of decision needs its own branch here: without one the
  // card would show its title and no reason.
  switch (decision) {
    case "blocked_by_policy":
      return (
        <Reason text={<>Your restrictions block Korvel from fetching {host}.</>}>
          {isAdmin ? "Change them in " : "An admin can change them in "}
          <SettingsLink to="/settings/org/restrictions" analyticsId="url-restrictions-chat-hint" />.
        </Reason>
      );
    case "blocked_by_org_network_off":
      return (
        <Reason text="Network access is off for your organization.">
          {isAdmin ? "Turn it on in " : "An admin can turn it on in "}
          <SettingsLink to="/settings/org/network" analyticsId="url-network-off-chat-hint" />.
        </Reason>
      );
    // The one case that uses `isAdding` and `onAddingChange`, which is why they travel together as
    // `adding`. The host goes to the button as the plain string, not as the styled element above.
    case "blocked_by_org_allowlist":
      return (
        <Reason text={<>Add {host} to your allowlist to let Korvel fetch it.</>}>
          {isAdmin ? (
            <AddToAllowlistButton {...adding} />
          ) : (
            <>
              An admin can add it in{" "}
              <SettingsLink to="/settings/org/network" analyticsId="url-allowlist-chat-hint" />.
            </>
          )}
        </Reason>
      );
  }
}

function Reason({ text, children }: { readonly text: ReactNode; readonly children: ReactNode }) {
  return (
    <div className="flex flex-col gap-1.5 text-secondary-foreground text-xs">
      <p>{text}</p>
      <div>{children}</div>
    </div>
  );
}

/**
 * The union limits the links to the two settings pages that the reasons lead to, so a mistyped
 * path fails to compile.
 */
interface SettingsLinkProps {
  readonly to: "/settings/org/network" | "/settings/org/restrictions";
  readonly analyticsId: string;
}

function SettingsLink(props: SettingsLinkProps) {
  return (
    <AppLink {...props} analyticsCategory="canvas-chat" className="font-normal text-xs">
      Settings
    </AppLink>
  );
}

function AddToAllowlistButton({ host, isAdding, onAddingChange }: AddingProps) {
  const organization = useSession().user?.organization;
  const settings = useUserAndOrgSettings();

  const add = async () => {
    // Returns before the flag is raised, so without an organization the button doesn't get stuck
    // on "Adding...".
    if (!organization) return;
    // Raised before the request starts: it disables the button against a second click and holds
    // the card open.
    onAddingChange(true);
    const isAdded = await addToAllowlist(host, organization, settings);
    // The toast comes only when the host was really added. The flag is lowered after either
    // result, so the button can be used again after a refusal.
    if (isAdded) showSuccessToast(`Successfully added ${host} to your allowlist`);
    onAddingChange(false);
  };

  return (
    <Button
      variant="secondary"
      size="sm"
      className="mt-1 w-full"
      disabled={isAdding}
      onClick={() => void add()}
      analyticsId="add-to-allowlist"
      analyticsCategory="canvas-chat"
    >
      {isAdding ? "Adding..." : "Add to allowlist"}
    </Button>
  );
}
