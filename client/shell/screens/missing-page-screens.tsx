/*
 * Chooses what to show in place of a page, going by the data of the not-found signal. Access
 * errors lead to the folder or the canvas screen; anything else ends in a general notice, whose
 * buttons depend on whether someone is signed in.
 */
import { readAccessError } from "@/client/core/api/access-error";
import { useSession } from "@/client/core/session/session";
import { FullPageLoader } from "@/client/shell/session/full-page-loader";
import { Notice } from "@/client/shell/session/notice";
import { SignInButton } from "@/client/shell/session/sign-in-button";
import { CanvasAccessScreen } from "./canvas-access-screen";
import { FolderAccessDeniedScreen } from "./folder-access-denied-screen";
import { HomeLink } from "./home-link";
import { OtherAccounts } from "./other-accounts";
import { SEARCH_EMOJIS } from "./screen-emojis";

const ANALYTICS_CATEGORY = "404-screen";

/** Which of the screens fits: the route's not-found signal says why. */
export function MissingPageScreens({ data }: { readonly data?: unknown }) {
  const { user, isLoading } = useSession();
  const accessError = readAccessError(data);
  // This comes before the next check because CanvasAccessScreen's data type excludes the folder
  // error.
  if (accessError?.errorCode === "folder_access_denied") return <FolderAccessDeniedScreen />;
  if (accessError) return <CanvasAccessScreen data={accessError} />;
  // Until the session is known, the notice below would offer signing in to someone who already is.
  // CanvasAccessScreen does its own waiting.
  if (!user && isLoading) return <FullPageLoader />;

  return (
    <Notice
      icon="IconMagnifyingGlass"
      emojis={SEARCH_EMOJIS}
      title="Page not found"
      message="We couldn't find what you were looking for. It may have been moved or deleted."
    >
      {user ? (
        <>
          <HomeLink analyticsCategory={ANALYTICS_CATEGORY} />
          <OtherAccounts analyticsCategory={ANALYTICS_CATEGORY} />
        </>
      ) : (
        <SignInButton size="sm" analyticsCategory={ANALYTICS_CATEGORY} />
      )}
    </Notice>
  );
}
