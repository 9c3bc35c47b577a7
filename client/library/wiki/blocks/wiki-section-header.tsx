import type { ReactNode } from "react";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { isIconName } from "@/client/kit/icons/registry";

interface WikiSectionHeaderProps {
  /** The name of an icon of ours, or an emoji. */
  readonly icon: string;
  readonly title: string;
  readonly count?: string | undefined;
  readonly onShowAllPages?: (() => void) | undefined;
  /** What else stands at the right. */
  readonly children?: ReactNode;
  readonly className?: string | undefined;
}

/** The head of each section of a wiki's first page. Where there is nothing, nothing leads to all of it. */
export function WikiSectionHeader({
  icon,
  title,
  count,
  onShowAllPages,
  children,
  className,
}: WikiSectionHeaderProps) {
  const isOurs = isIconName(icon);
  return (
    <SectionHeader
      icon={isOurs ? icon : undefined}
      title={
        <>
          {!isOurs && icon && <span aria-hidden>{icon} </span>}
          {title}
        </>
      }
      count={count}
      onShowAll={count === "0" ? undefined : onShowAllPages}
      analyticsId={`wiki-landing-${title.toLowerCase().replaceAll(" ", "-")}-all`}
      analyticsCategory="wiki"
      className={className}
    >
      {children}
    </SectionHeader>
  );
}
