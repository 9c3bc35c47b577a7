/*
 * Draws the bar above a profile: a breadcrumb on the left, and on the right the buttons that this
 * viewer is entitled to. Everything is decided from the user shown and the ProfileViewer flags,
 * with one's own profile taking precedence over the user's type. The restrictions themselves are
 * not drawn here; the button only calls back to the parent.
 */
import type { User } from "@/api/types";
import { useIsMobile } from "@/client/core/ui/use-is-mobile";
import { AppLink } from "@/client/kit/basics/app-link";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { Icon } from "@/client/kit/icons/icon";
import { type ProfileViewer, profileName } from "./profile-viewer";

const CATEGORY = "user-profile";

interface ProfileHeaderProps {
  readonly user: User;
  readonly viewer: ProfileViewer;
  readonly onShowRestrictions: () => void;
}

/** Leads back to where people and bots are listed, and to what the viewer may see or change. */
export function ProfileHeader({ user, viewer, onShowRestrictions }: ProfileHeaderProps) {
  // The restrictions button is for the owner and for admins. EditLink applies its own, narrower
  // conditions and may draw nothing.
  return (
    <PageHeader analyticsCategory={CATEGORY}>
      <Breadcrumb>
        <BreadcrumbList>
          <BreadcrumbItem className="shrink-0">
            <ParentLink user={user} viewer={viewer} />
          </BreadcrumbItem>
          <BreadcrumbSeparator />
          <BreadcrumbItem>
            <BreadcrumbPage className="font-medium">{profileName(user)}</BreadcrumbPage>
          </BreadcrumbItem>
        </BreadcrumbList>
      </Breadcrumb>
      <div className="flex shrink-0 items-center gap-1.5">
        {(viewer.isSelf || viewer.isAdmin) && <RestrictionsButton onClick={onShowRestrictions} />}
        <EditLink user={user} viewer={viewer} />
      </div>
    </PageHeader>
  );
}

type ParentLinkProps = Pick<ProfileHeaderProps, "user" | "viewer">;

/** Where the profile's owner is listed. */
function ParentLink({ user, viewer }: ParentLinkProps) {
  // The id serves only to tell the breadcrumbs apart in analytics, for instance
  // "user-profile-bots-breadcrumb".
  const { to, label, id } = parentOf(user, viewer);
  return (
    <BreadcrumbLink
      render={
        <AppLink
          unstyled
          to={to}
          analyticsId={`user-profile-${id}-breadcrumb`}
          analyticsCategory={CATEGORY}
        />
      }
    >
      {label}
    </BreadcrumbLink>
  );
}

/**
 * The order matters: one's own profile leads to the account settings whatever the user's type, and
 * only then do bots part from members. The const assertions keep each path a literal type rather
 * than a plain string, as typed routes need.
 */
function parentOf(user: User, { isSelf }: ProfileViewer) {
  if (isSelf) return { to: "/settings/account/profile", label: "Profile", id: "account" } as const;
  if (user.type === "bot") return { to: "/settings/org/bots", label: "Bots", id: "bots" } as const;
  return { to: "/settings/org/members", label: "Members", id: "members" } as const;
}

function RestrictionsButton({ onClick }: { readonly onClick: () => void }) {
  const isMobile = useIsMobile();
  // Shared by both forms of the button, so the handler and the analytics can't drift apart between
  // screen sizes.
  const button = {
    variant: "outline",
    onClick,
    analyticsId: "view-user-agent-restrictions",
    analyticsCategory: CATEGORY,
  } as const;
  // The narrow form has no visible text, so the word is passed as the icon button's label instead.
  if (isMobile) {
    return (
      <IconButton {...button} size="iconXs" label="Restrictions">
        <Icon name="IconShield" size={14} />
      </IconButton>
    );
  }
  return (
    <Button {...button} size="xs">
      <Icon name="IconShield" size={14} />
      Restrictions
    </Button>
  );
}

/**
 * There are three outcomes. Owners go to their own profile settings, admins looking at a bot go to
 * the list of bots, and everyone else gets no link. An admin who looks at another person's profile
 * therefore sees the restrictions button but no edit link.
 */
function EditLink({ user, viewer }: ParentLinkProps) {
  const content = (
    <>
      <Icon name="IconPencil" size={14} />
      Edit
    </>
  );
  if (viewer.isSelf) {
    return (
      <AppLink
        variant="outline"
        size="xs"
        to="/settings/account/profile"
        analyticsId="edit-own-profile"
        analyticsCategory={CATEGORY}
      >
        {content}
      </AppLink>
    );
  }
  // Owners have already returned above, so this concerns other people's profiles alone. The bot's
  // id travels in the search, which tells the bots page which one is to be edited.
  if (!viewer.isAdmin || user.type !== "bot") return null;
  return (
    <AppLink
      variant="outline"
      size="xs"
      to="/settings/org/bots"
      search={{ editBotId: user.id }}
      analyticsId="edit-bot-profile"
      analyticsCategory={CATEGORY}
    >
      {content}
    </AppLink>
  );
}
