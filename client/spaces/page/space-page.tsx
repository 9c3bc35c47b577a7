import type { ReactNode } from "react";
import { useSpaces } from "@/client/core/queries/spaces";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";
import type { SpaceKey } from "@/client/things/connection/space-keys";
import { SpaceChatInput } from "./space-chat-input";
import { SpaceIcon, type SpaceIconProps } from "./space-icon";

interface SpacePageProps extends Pick<SpaceIconProps, "icon"> {
  readonly spaceKey: SpaceKey;
  readonly title: string;
  readonly titleAccessory?: ReactNode;
  /** People can talk about the space once the organization can use it. */
  readonly showChatInput?: boolean;
  readonly children: ReactNode;
}

/** What the pages of all spaces have: a head, what there is to see, and a way to talk about it. */
export function SpacePage({
  spaceKey,
  icon,
  title,
  titleAccessory,
  showChatInput = true,
  children,
}: SpacePageProps) {
  const isAvailable = useSpaces().some(({ key, available }) => key === spaceKey && available);
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PageHeader>
        <div className="flex min-w-0 items-center gap-2">
          <SpaceIcon icon={icon} className="size-4 shrink-0 text-icon-stroke" />
          <PageHeaderTitle>{title}</PageHeaderTitle>
          {titleAccessory}
        </div>
      </PageHeader>
      <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">{children}</div>
      {showChatInput && isAvailable && <SpaceChatInput spaceKey={spaceKey} title={title} />}
    </div>
  );
}
