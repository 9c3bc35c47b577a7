/*
 * Sets the window's title and draws the breadcrumb above a connector's or a channel's page. The
 * `list` prop picks an entry of `LISTS`, which supplies the first crumb's text and its link, while
 * `name` serves as both the title and the last crumb.
 */
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { PageHeader } from "@/client/kit/chrome/page-header";

interface DetailPageBarProps {
  readonly name: string;
  /** The list that the page was opened from. */
  readonly list: "connectors" | "channels";
}

/**
 * The keys are the values that `list` may take, so a new list needs an entry here. `as const`
 * keeps each `to` as its literal path instead of a plain string.
 */
const LISTS = {
  connectors: {
    label: "Connectors",
    to: "/customize/connectors",
    analyticsId: "connector-page-connectors-breadcrumb",
    analyticsCategory: "connector-page",
  },
  channels: {
    label: "Channels",
    to: "/customize/channels",
    analyticsId: "channel-page-channels-breadcrumb",
    analyticsCategory: "channel-page",
  },
} as const;

/** Names the page of one connector or channel, and leads back to their list. */
export function DetailPageBar({ name, list }: DetailPageBarProps) {
  usePageTitle(name);
  // Everything but the label is spread onto the link, so a field added to an entry becomes a prop
  // of `AppLink`.
  const { label, ...link } = LISTS[list];
  return (
    <PageHeader>
      <Breadcrumb>
        <BreadcrumbList>
          <BreadcrumbItem className="shrink-0">
            <BreadcrumbLink render={<AppLink unstyled {...link} />}>{label}</BreadcrumbLink>
          </BreadcrumbItem>
          <BreadcrumbSeparator />
          <BreadcrumbItem>
            <BreadcrumbPage>{name}</BreadcrumbPage>
          </BreadcrumbItem>
        </BreadcrumbList>
      </Breadcrumb>
    </PageHeader>
  );
}
