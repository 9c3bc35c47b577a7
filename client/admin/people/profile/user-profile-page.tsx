/*
 * Loads the user named in the address and draws the profile, or a spinner or an error with a retry
 * until there is one. Once the user is there, `Profile` works out what the viewer may do and
 * passes that to the header and the sections. Whether the restrictions dialog is open is kept in
 * the address and not in component state, so the header's button and the dialog both change it by
 * navigating.
 */
import { useNavigate, useParams, useSearch } from "@tanstack/react-router";
import type { User } from "@/api/types";
import { EffectiveRestrictionView } from "@/client/admin/restrictions/effective/effective-restriction-view";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { ProfileConnectorsSection } from "./chips/profile-connectors-section";
import { ProfileIdentitiesSection } from "./chips/profile-identities-section";
import { ProfileHeader } from "./profile-header";
import { ProfileHero } from "./profile-hero";
import { profileName, profileViewer } from "./profile-viewer";
import { RecentAutomationsSection } from "./recent/recent-automations-section";
import { RecentCanvasesSection } from "./recent/recent-canvases-section";

/** Who a person or a bot is, and what they made that the viewer may open. */
export function UserProfilePage() {
  // With `strict: false` the parameter may be missing from the type, hence the empty string.
  const userId = useParams({ strict: false, select: (params) => params.userId }) ?? "";
  const { data, error, isPending, isFetching, refetch } = useApiQuery("get", "/users/{user_id}", {
    params: { path: { user_id: userId } },
  });
  const user = data?.data;
  usePageTitle(user && profileName(user));

  // A loaded user comes before any error, so a failed refetch doesn't take away a profile that is
  // already shown. The key makes React mount a new `Profile` when the id changes, and no state of
  // the sections carries over from one user to the next.
  if (user) return <Profile key={user.id} user={user} />;
  return (
    <div className="flex h-full flex-col">
      <PageHeader />
      <div className="flex flex-1 items-center justify-center">
        {isPending ? (
          <span className="transition-opacity delay-300 starting:opacity-0">
            <Spinner size="sm" />
          </span>
        ) : (
          <ErrorState
            title="Failed to load profile"
            error={error}
            onRetry={() => void refetch()}
            isRetrying={isFetching}
            showHomeLink
            analyticsCategory="user-profile-error-state"
          />
        )}
      </div>
    </div>
  );
}

function Profile({ user }: { readonly user: User }) {
  const viewer = profileViewer(useSession().user, user);
  const name = profileName(user);
  // Absent from the address means closed. The parameter alone isn't enough to open the dialog: it
  // is drawn below only for the user themselves or an admin.
  const { agentRestrictions = false }: { readonly agentRestrictions?: boolean } = useSearch({
    strict: false,
  });
  const navigate = useNavigate();
  // Opening gives ?agentRestrictions=true; closing sets the field to undefined, which drops it
  // from the address instead of leaving "false" there. Other search fields are kept. `replace`
  // keeps the back button from stepping through each opening and closing.
  const showRestrictions = (isShown: boolean) =>
    void navigate({
      to: "/users/$userId",
      params: { userId: user.id },
      search: (current) => ({ ...current, agentRestrictions: isShown || undefined }),
      replace: true,
    });
  const section = { user, name, isSelf: viewer.isSelf };

  return (
    <div className="flex h-full flex-col">
      <ProfileHeader user={user} viewer={viewer} onShowRestrictions={() => showRestrictions(true)} />
      {(viewer.isSelf || viewer.isAdmin) && (
        <EffectiveRestrictionView
          open={agentRestrictions}
          onOpenChange={showRestrictions}
          userId={user.id}
          displayName={name}
        />
      )}
      <div className="min-h-0 flex-1 overflow-y-auto [scrollbar-gutter:stable]">
        <div className="mx-auto flex w-full max-w-200 flex-col gap-8 px-4.5 py-10">
          <ProfileHero user={user} />
          <div className="flex flex-col gap-4">
            <ProfileIdentitiesSection userId={user.id} />
            <ProfileConnectorsSection user={user} viewer={viewer} />
          </div>
          <RecentCanvasesSection {...section} />
          <RecentAutomationsSection {...section} />
        </div>
      </div>
    </div>
  );
}
