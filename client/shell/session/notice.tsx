/*
 * Lays out a full-page message: icon, title, text and a row for the caller's buttons. Notice
 * passes its icon props on to NoticeIcon, which draws either a plain badge or a button that throws
 * confetti. It reads the session too, so it must be rendered where useSession works.
 */
import type { ReactNode } from "react";
import { useSession } from "@/client/core/session/session";
import { useConfettiBurst } from "@/client/core/ui/confetti";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { PageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";
import { CenteredPage } from "./centered-page";

interface NoticeProps {
  readonly icon: IconName;
  readonly iconClassName?: string;
  /** What a click on the icon throws. Without any it can't be clicked. */
  readonly emojis?: readonly string[];
  readonly title: string;
  readonly message: string;
  /** The ways on from here. */
  readonly children?: ReactNode;
}

/** A whole page that says what is the matter and what can be done. */
export function Notice({ icon, iconClassName, emojis, title, message, children }: NoticeProps) {
  // Only people who are signed in get the button for the sidebar.
  const { user } = useSession();
  usePageTitle(title);
  return (
    <CenteredPage>
      {user && <PageSidebarTrigger className="absolute top-3 left-3" />}
      <NoticeIcon name={icon} className={iconClassName} emojis={emojis} />
      <h1 className="mt-5 text-balance font-semibold text-lg">{title}</h1>
      <p className="mt-1.5 text-balance text-secondary-foreground text-sm">{message}</p>
      <div className="mt-6 flex w-full flex-wrap justify-center gap-2 empty:hidden">{children}</div>
    </CenteredPage>
  );
}

/**
 * Unlike in NoticeProps, undefined is spelled out here, because Notice hands both optional props
 * on whether or not its caller gave them.
 */
interface NoticeIconProps {
  readonly name: IconName;
  readonly className?: string | undefined;
  readonly emojis?: readonly string[] | undefined;
}

function NoticeIcon({ name, className, emojis }: NoticeIconProps) {
  // Called before the early return below, since hooks must run in the same order in each render,
  // with emojis or without.
  const throwConfetti = useConfettiBurst(emojis);
  const classes = cn(
    "flex size-12 shrink-0 items-center justify-center rounded-full bg-muted text-icon-stroke",
    className,
  );
  const icon = <Icon name={name} size={22} />;
  // Only a missing list gives the plain badge; an empty one would still give a button.
  if (!emojis) return <span className={classes}>{icon}</span>;
  return (
    // Only for fun, and only for the pointer.
    <button
      type="button"
      aria-hidden
      tabIndex={-1}
      className={cn(classes, "transition-transform active:scale-95")}
      onClick={throwConfetti}
    >
      {icon}
    </button>
  );
}
