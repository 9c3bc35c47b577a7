/*
 * Links to the start page from the screens that have nothing to show.
 */
import { AppLink } from "@/client/kit/basics/app-link";

interface HomeLinkProps {
  readonly analyticsId?: string;
  readonly analyticsCategory: string;
}

/**
 * A screen can pass its own analyticsId, as the folder screen does.
 */
export function HomeLink({ analyticsId = "go-to-home", analyticsCategory }: HomeLinkProps) {
  return (
    <AppLink
      to="/"
      variant="primary"
      size="sm"
      analyticsId={analyticsId}
      analyticsCategory={analyticsCategory}
    >
      Go to home
    </AppLink>
  );
}
