/*
 * Offers each signed-in account but the active one as a button that opens the same page as that
 * account, and below them a sign-in with one more. Both ways run through `useAccountSessions`,
 * which asks before running work is ended and shows a failed switch, so the clicks handle neither.
 */
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { useAccountSessions } from "./use-account-sessions";

/** Offers the client's other accounts where the current one may not see a page. */
export function TryAnotherAccountPanel({ analyticsCategory }: { readonly analyticsCategory: string }) {
  const { user } = useSession();
  // `sessions` is empty until the accounts are read, which leaves the sign-in button alone.
  const { sessions, switchTo, addAccount } = useAccountSessions();
  // Stands after the hooks, which have to run on each render, and before the text that needs the
  // user's address.
  if (!user) return null;
  return (
    <div className="flex w-full max-w-80 flex-col gap-2">
      <p className="text-secondary-foreground text-sm">
        Signed in as {user.email}. It may be visible to another account.
      </p>
      {sessions
        .filter((session) => !session.active)
        .map((session) => (
          <Button
            key={session.userId}
            variant="outline"
            size="sm"
            className="w-full min-w-0"
            analyticsId="try-another-account-switch"
            analyticsCategory={analyticsCategory}
            onClick={() => switchTo(session.userId, { stay: true })}
          >
            <span className="truncate">Switch to {session.email}</span>
            <span className="shrink-0 font-normal text-muted-foreground">{session.organizationName}</span>
          </Button>
        ))}
      <Button
        variant="ghost"
        size="sm"
        className="w-full"
        analyticsId="try-another-account-add"
        analyticsCategory={analyticsCategory}
        onClick={() => addAccount({ returnTo: location.href })}
      >
        Sign in with another account
      </Button>
    </div>
  );
}
