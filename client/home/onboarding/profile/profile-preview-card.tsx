import type { CurrentUser } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";

interface ProfilePreviewCardProps {
  readonly user: Pick<CurrentUser, "first_name" | "last_name" | "email" | "title" | "description">;
  /**
   * Any empty value gives the icon in place of a picture.
   */
  readonly pictureUrl: string | null | undefined;
}

/** How others will see the person. */
export function ProfilePreviewCard({ user, pictureUrl }: ProfilePreviewCardProps) {
  // Joining turns null into an empty string, so "Ana" and null become "Ana " and are trimmed to
  // "Ana". Two blank names trim to nothing and give way to the email, and an empty email to "You".
  const name = [user.first_name, user.last_name].join(" ").trim() || user.email || "You";
  return (
    <div aria-hidden className="h-fit overflow-hidden rounded-xl border border-border">
      <div className="h-18 bg-main-50" />
      <div className="-mt-8 p-4 pt-0">
        <div className="flex size-16 items-center justify-center overflow-hidden rounded-full bg-accent text-icon-stroke outline-4 outline-background">
          {pictureUrl ? (
            <img src={pictureUrl} alt="" className="size-full object-cover" />
          ) : (
            <Icon name="IconPeopleCircle" size={28} />
          )}
        </div>
        <p className="mt-3 truncate font-semibold">{name}</p>
        <p className="truncate text-secondary-foreground text-sm">{user.title?.trim() || "Your role"}</p>
        <p className="wrap-break-word mt-3 line-clamp-4 text-secondary-foreground text-sm">
          {user.description?.trim() || "Tell teammates what you work on and how Korvel can help you."}
        </p>
      </div>
    </div>
  );
}
