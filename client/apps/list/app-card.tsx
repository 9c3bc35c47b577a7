/*
 * Draws one app of the list: a small running preview on top, its name and origin beneath, and a
 * link that opens it. The preview is mounted only while the band counts as near the viewport, so a
 * long list doesn't start all its apps at once. The skeleton shares the band's shape, which keeps
 * the layout steady when the real cards arrive.
 */
import type { App } from "@/api/types";
import { AppCardPreview } from "@/client/apps/running/app-card-preview";
import { userDisplayName } from "@/client/core/format/people";
import { useSession } from "@/client/core/session/session";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { useRelativeTime } from "@/client/core/ui/use-relative-time";
import { Card } from "@/client/kit/basics/card";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Icon } from "@/client/kit/icons/icon";
import { AppCardMenu } from "./app-card-menu";

/** A card's app begins to run this far outside of what is seen. */
const PREVIEW_MARGIN_PX = 200;

/** An app as it looks now, with its name and who made it. */
export function AppCard({ app }: { readonly app: App }) {
  const { id, name } = app;
  return (
    <Card render={<article />} className="p-0">
      <AppPreviewBand app={app} />
      <CoverLink
        to="/apps/$appId"
        params={{ appId: id }}
        data-tab-title={name}
        aria-label={`Open ${name}`}
        analyticsId="apps-open-app"
        analyticsCategory="apps"
      />
      <div className="flex min-w-0 items-center gap-2 p-3">
        <div className="flex min-w-0 flex-1 flex-col gap-0.5">
          <h2 className="truncate font-medium" title={name}>
            {name}
          </h2>
          <AppOrigin app={app} />
        </div>
        <AppCardMenu app={app} />
      </div>
    </Card>
  );
}

/**
 * Shared by the preview and the skeleton, so that both keep the same three-to-one shape.
 */
const BAND_CLASSES = "relative aspect-3/1 shrink-0 overflow-hidden rounded-t-[inherit]";

/** The app in a window three times as large as the band, which shows it small enough to see what it is. */
function AppPreviewBand({ app: { id, name, current_revision } }: { readonly app: App }) {
  const { containerRef, isNearViewport } = useNearViewport({ marginPx: PREVIEW_MARGIN_PX });
  // A band of 360 by 120 pixels gives the app about 1080 by 360 to lay itself out in, then draws
  // that at a third. The app is inert and takes no pointer events, so neither focus nor clicks end
  // up in it. The revision is the key: a new one mounts the preview again, any other change to the
  // app leaves it running.
  return (
    <div ref={containerRef} className={`${BAND_CLASSES} border-border border-b bg-elevation-2`}>
      {isNearViewport && (
        <div
          inert
          className="pointer-events-none absolute top-0 left-0 size-[300%] origin-top-left scale-[calc(1/3)]"
        >
          <AppCardPreview key={current_revision} appId={id} name={name} revision={current_revision} />
        </div>
      )}
    </div>
  );
}

function AppOrigin({ app: { creator, updated_at } }: { readonly app: App }) {
  const { user } = useSession();
  const time = useRelativeTime(updated_at);
  // Without a creator this is empty and the filter below drops it, so the line holds the time
  // alone, with no stray dot.
  const creatorName = creator && (creator.id === user?.id ? "You" : userDisplayName(creator));
  return (
    <p className="flex min-w-0 items-center gap-1.5 text-secondary-foreground text-xs">
      <Icon name="IconPeopleCircle" size={14} className="shrink-0 text-icon-stroke" />
      <span className="truncate">{[creatorName, time].filter(Boolean).join(" · ")}</span>
    </p>
  );
}

/** Keeps a card's place while the list loads. */
export function AppCardSkeleton() {
  // Hidden from screen readers, as the grid around it already says that apps are loading. It fades
  // in after 300 ms, so a quick answer shows no flash of grey.
  return (
    <Card aria-hidden className="p-0 transition-opacity delay-300 starting:opacity-0">
      <Skeleton className={`${BAND_CLASSES} rounded-b-none`} />
      <div className="flex flex-col gap-2 p-3">
        <Skeleton className="h-4 w-2/5" />
        <Skeleton className="h-3 w-3/5" />
      </div>
    </Card>
  );
}
