/*
 * Tells people that a page isn't there, and picks the way on by whether somebody is signed in.
 */
import { Link } from "@tanstack/react-router";
import { useSession } from "@/client/core/session/session";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { FullPageLoader } from "./full-page-loader";
import { Notice } from "./notice";
import { SignInButton } from "./sign-in-button";

export function NotFoundScreen() {
  const { user, isLoading } = useSession();
  // Waits only while the user is still unknown. Somebody already signed in keeps the message
  // during a refetch, and a visitor doesn't see "Sign in" too early.
  if (!user && isLoading) return <FullPageLoader />;
  return (
    <Notice
      icon="IconMagnifyingGlass"
      title="Page not found"
      message="We couldn't find what you were looking for. It may have been moved or deleted."
    >
      {user ? (
        <Link to="/" className={buttonVariants({ size: "sm" })}>
          Go to home
        </Link>
      ) : (
        <SignInButton size="sm" analyticsCategory="404-screen" />
      )}
    </Notice>
  );
}
