import type { ReactNode } from "react";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { CenteredPage } from "./centered-page";

interface NoticeProps {
  readonly icon: IconName;
  readonly title: string;
  readonly message: string;
  /** The ways on from here. */
  readonly children?: ReactNode;
}

/** A whole window that says what is the matter and what can be done. */
export function Notice({ icon, title, message, children }: NoticeProps) {
  return (
    <CenteredPage>
      <span className="flex size-12 items-center justify-center rounded-full bg-muted text-icon-stroke">
        <Icon name={icon} size={22} />
      </span>
      <h1 className="mt-5 font-semibold text-lg">{title}</h1>
      <p className="mt-1.5 text-balance text-secondary-foreground text-sm">{message}</p>
      <div className="mt-6 flex flex-wrap justify-center gap-2">{children}</div>
    </CenteredPage>
  );
}
