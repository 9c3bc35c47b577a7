import type { ReactNode } from "react";
import { Card, CardFooter } from "@/client/kit/basics/card";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import type { SkillIconColors } from "@/client/things/skill/skill-icon-colors";

export interface SkillCardProps {
  /** Stands on the tile: initials, a picture, an icon. May carry a badge at the tile's corner. */
  readonly icon: ReactNode;
  /** Without them the tile is white, for logos. */
  readonly iconColors?: SkillIconColors | undefined;
  readonly title: string;
  /** An outside address, already checked. */
  readonly titleHref?: string | undefined;
  /** Marks behind the title. */
  readonly titleTrailing?: ReactNode;
  /** At the top right. */
  readonly headerAction?: ReactNode;
  /** One line under the title: who made it or where it comes from. */
  readonly source?: ReactNode;
  /** Cut after two lines, or as `descriptionClassName` says. */
  readonly description?: string | null | undefined;
  readonly descriptionClassName?: string | undefined;
  /** Lines at the foot of the card. */
  readonly meta?: ReactNode;
  /** A control as wide as the card. */
  readonly footer?: ReactNode;
  /** A `CoverLink`, which lies under everything else that can be pressed. */
  readonly overlay?: ReactNode;
  readonly className?: string | undefined;
}

/** How every skill and template is offered, wherever it comes from. */
export function SkillCard({
  icon,
  iconColors,
  title,
  titleHref,
  titleTrailing,
  headerAction,
  source,
  description,
  descriptionClassName,
  meta,
  footer,
  overlay,
  className,
}: SkillCardProps) {
  return (
    <Card className={cn("group/skill", className)}>
      {overlay}
      <div className="flex min-w-0 items-start gap-2.5">
        <SkillTile colors={iconColors}>{icon}</SkillTile>
        <div className={cn("min-w-0 flex-1", !source && "self-center")}>
          <div className="flex h-5 min-w-0 items-center gap-1.5">
            <SkillCardTitle title={title} href={titleHref} trailing={titleTrailing} />
          </div>
          {source}
        </div>
        {headerAction}
      </div>
      {description && (
        <p className={cn("mt-2 line-clamp-2 text-secondary-foreground text-sm", descriptionClassName)}>
          {description}
        </p>
      )}
      {meta && <div className="mt-auto flex min-w-0 flex-col gap-1 pt-2">{meta}</div>}
      {footer && <CardFooter className={cn("*:flex-1", meta && "mt-0")}>{footer}</CardFooter>}
    </Card>
  );
}

interface SkillTileProps {
  readonly colors: SkillIconColors | undefined;
  readonly children: ReactNode;
}

/** The coloured ground of a skill's or template's icon. */
export function SkillTile({ colors, children }: SkillTileProps) {
  return (
    <span
      data-slot="skill-tile"
      className={cn(
        "relative flex size-9 shrink-0 items-center justify-center rounded-md font-medium text-sm",
        !colors && "border border-border bg-white text-black",
      )}
      style={colors && { backgroundColor: colors.background, color: colors.foreground }}
    >
      {children}
    </span>
  );
}

interface TitleProps {
  readonly title: string;
  readonly href: string | undefined;
  readonly trailing: ReactNode;
}

function SkillCardTitle({ title, href, trailing }: TitleProps) {
  const name = (
    <h3 className="min-w-0 truncate font-medium text-sm" title={title}>
      {title}
    </h3>
  );
  if (!href) {
    return (
      <>
        {name}
        {trailing}
      </>
    );
  }
  return (
    <ExternalLink
      unstyled
      href={href}
      aria-label={`Open ${title}`}
      analyticsId="skill-card-title-link"
      analyticsCategory="skills"
      className="flex min-w-0 items-center gap-1.5 rounded-sm underline-offset-4 hover:underline"
    >
      {name}
      {trailing}
    </ExternalLink>
  );
}

/** One line of a card's `meta` or `source`: a mark of 14 px and a text that is cut where it doesn't fit. */
export function SkillCardLine({
  icon,
  children,
}: {
  readonly icon?: ReactNode;
  readonly children: ReactNode;
}) {
  return (
    <div className="flex min-h-5 min-w-0 items-center gap-1.5 text-secondary-foreground text-xs [&_svg]:shrink-0 [&_svg]:text-icon-stroke">
      {icon}
      {children}
    </div>
  );
}

/** Three cards that keep the place of a list while it loads. */
export const skillCardSkeletons: readonly ReactNode[] = ["1", "2", "3"].map((key) => (
  <Card key={key} aria-hidden className="min-h-29 gap-2 transition-opacity delay-300 starting:opacity-0">
    <Skeleton className="h-4 w-2/5" />
    <Skeleton className="h-3 w-4/5" />
    <Skeleton className="h-3 w-3/5" />
  </Card>
));
