/*
 * Turns a run-as choice into what the reader sees: a short label, an avatar, a one-sentence
 * summary and a longer notice. The summary and the notice branch on the kind that is derived from
 * comparing the run-as user's id with the creator's. Wording for the creator is shared with the
 * menu, so the button and its choices read the same.
 */
import type { User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { AppLink } from "@/client/kit/basics/app-link";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { type RunAs, runAsBotLabel, runAsKind } from "./run-as";

const NOTICE_CLASSES = "px-3 py-2.5";
/**
 * Used within sentences when a bot has no name. Labels have their own fallback, which comes from
 * the bot label function.
 */
const UNNAMED_BOT = "the selected bot";

/** The choice in a few words. Draws its parts without an element around them. */
export function RunAsLabel({
  runAsUser,
  creator,
  currentUserId,
}: RunAs & { readonly currentUserId: string | undefined }) {
  // No user means the invoker, so there is no face to draw. Returning here also lets the rest rely
  // on a user being present.
  if (!runAsUser) return "Run as invoker";
  // Two different questions are asked: whether the automation runs as its creator, and whether
  // that creator is the one looking. With creator "a" chosen, "a" reads "Run as creator (you)" and
  // "b" reads "Run as creator".
  const isCreator = runAsKind({ runAsUser, creator }) === "creator";
  return (
    <>
      <RunAsFace user={runAsUser} />
      <span className="truncate">
        {isCreator ? creatorLabel(runAsUser.id === currentUserId) : runAsBotLabel(runAsUser)}
      </span>
    </>
  );
}

/** Stands before a text that says who it is. */
export function RunAsFace({ user }: { readonly user: User }) {
  return (
    <UserAvatar
      aria-hidden
      src={user.profile_picture_url}
      fullName={userDisplayName(user)}
      alt=""
      fallbackColorKey={user.id}
      size="sm"
      className="size-4 shrink-0"
    />
  );
}

/**
 * Takes a ready answer instead of ids because the callers compare different things: the menu
 * compares the viewer with the creator, the label with the chosen user.
 */
export function creatorLabel(isCurrentUser: boolean): string {
  return isCurrentUser ? "Run as creator (you)" : "Run as creator";
}

/** What the choice means, in a sentence. */
export function RunAsSummary({ runAsUser, creator }: RunAs) {
  // The three cases cover every kind the function can return, so no default is needed. A new kind
  // needs its own sentence here.
  switch (runAsKind({ runAsUser, creator })) {
    case "invoker":
      return "Acts as whoever triggers it — the creator for schedules and triggers, the sender for channel messages.";
    case "creator":
      return "Always acts as the creator, no matter who triggers it.";
    case "bot":
      // An empty name falls back just like a missing one, giving "Always acts as the selected bot,
      // no matter who triggers it."
      return `Always acts as ${runAsUser?.full_name || UNNAMED_BOT}, no matter who triggers it.`;
  }
}

/** What the automation can reach with the choice. */
export function RunAsNotice({ runAsUser, creator }: RunAs) {
  // The creator has to be ruled out first. Below this branch a user that is present can only be of
  // the bot kind, which is what the text and the profile link there assume.
  if (runAsKind({ runAsUser, creator }) === "creator") {
    return (
      <Alert variant="warning" className={NOTICE_CLASSES}>
        <Icon name="IconTriangleExclamation" />
        <AlertDescription className="text-xs [&_p]:leading-normal">
          <p>
            This automation always uses the creator's connected apps and permissions — even when someone else
            messages Korvel. Anyone who can trigger it effectively acts with the creator's access.
          </p>
          <p>Set restrictions below to limit what this automation can reach.</p>
        </AlertDescription>
      </Alert>
    );
  }
  return (
    <Alert variant="note" className={NOTICE_CLASSES}>
      <Icon name="IconCircleInfo" />
      <AlertDescription className="text-xs [&_p]:leading-normal">
        <p>
          {runAsUser ? (
            <>
              Korvel always acts as the bot{" "}
              <AppLink
                to="/users/$userId"
                params={{ userId: runAsUser.id }}
                className="text-xs"
                analyticsId="run-as-bot-profile-link"
                analyticsCategory="agent-canvas"
              >
                {runAsUser.full_name || UNNAMED_BOT}
              </AppLink>{" "}
              for this automation. It can only reach what's shared with everyone in the organization or
              granted to the bot directly — never an individual's private access.
            </>
          ) : (
            "Korvel borrows the permissions of whoever triggers this automation. Scheduled runs and event triggers use the creator's account; channel messages use the account of the person who messaged Korvel. It can only reach apps and data that person has connected."
          )}
        </p>
      </AlertDescription>
    </Alert>
  );
}
