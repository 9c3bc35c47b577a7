import type { ComponentProps, ReactNode } from "react";
import type { NotificationChannel } from "@/api/types";
import { cn } from "@/client/kit/cn";

/** Columns of all tables stand under each other. */
const CHANNEL_WIDTH_PX = 64;
/** What the last column has more than the others: the table's margin. */
const MARGIN_PX = 16;

interface NotificationTableProps extends ComponentProps<"table"> {
  readonly channels: readonly NotificationChannel[];
}

/** The frame of the page's tables: what it is about, then a narrow column for each channel. */
export function NotificationTable({ channels, className, children, ...props }: NotificationTableProps) {
  return (
    <table
      {...props}
      className={cn(
        "w-full table-fixed border-separate border-spacing-0 text-sm [&_tr>*:first-child]:pl-4 [&_tr>*:last-child]:pr-4",
        className,
      )}
    >
      <colgroup>
        <col />
        {channels.map(({ key }, index) => (
          <col
            key={key}
            style={{ width: CHANNEL_WIDTH_PX + (index === channels.length - 1 ? MARGIN_PX : 0) }}
          />
        ))}
      </colgroup>
      {children}
    </table>
  );
}

export function ChannelHead({ children }: { readonly children?: ReactNode }) {
  if (!children) return <td />;
  return (
    <th scope="col" className="whitespace-nowrap font-normal text-secondary-foreground text-xs">
      {children}
    </th>
  );
}

/** The place of a box; empty where the channel can't carry it. */
export function ChannelCell({ children }: { readonly children?: ReactNode }) {
  return (
    <td>
      <div className="flex justify-center">{children}</div>
    </td>
  );
}
