import type { ReactNode } from "react";
import { Card } from "@/client/kit/basics/card";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import type { IconName } from "@/client/kit/icons/registry";

export const IMPORTS_CATEGORY = "meeting-imports";

/** Stands where a list comes. The spinner waits a moment, since most lists come at once. */
export function LoadingCard() {
  return (
    <Card className="min-h-14 items-center justify-center">
      <Spinner className="transition-opacity delay-300 starting:opacity-0" />
    </Card>
  );
}

interface EmptyCardProps {
  readonly icon: IconName;
  readonly title: string;
  readonly description: string;
}

export function EmptyCard(props: EmptyCardProps) {
  return (
    <Card>
      <EmptyState {...props} />
    </Card>
  );
}

interface NoticeCardProps {
  readonly title?: string;
  readonly children: ReactNode;
}

/** Says why there is nothing to do here. */
export function NoticeCard({ title, children }: NoticeCardProps) {
  return (
    <Card className="w-full gap-1 p-4">
      {title && <h3 className="font-medium">{title}</h3>}
      <p className="text-pretty text-secondary-foreground">{children}</p>
    </Card>
  );
}
