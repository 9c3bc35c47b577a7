import type { ReactNode } from "react";

interface ChannelSettingGroupProps {
  readonly title: string;
  readonly description: ReactNode;
  /** Settings that go together. */
  readonly children: ReactNode;
}

/** One row of a channel's settings that holds several of them under a heading. */
export function ChannelSettingGroup({ title, description, children }: ChannelSettingGroupProps) {
  return (
    <section aria-label={title} className="py-4">
      <h3 className="font-medium text-sm">{title}</h3>
      <p className="mt-1 text-pretty text-secondary-foreground text-xs">{description}</p>
      <div className="mt-4 flex flex-col gap-4 *:border-b-0 *:py-0">{children}</div>
    </section>
  );
}
