/*
 * Draws one resource of a folder as a link with icon and label, plus a remove button if the caller
 * passes onDelete. What differs between files and URLs is settled in describe, which brings both
 * to a label, an icon and link props, so the row itself never asks for the type. Without an href
 * the link stays visible but disabled.
 */
import type { FolderResource } from "@/api/types";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { ResourceSourceIcon } from "@/client/kit/icons/resource-source-icon";
import { resourceKind } from "./resource-kinds";

const ANALYTICS_CATEGORY = "folder-sidebar";

interface FolderResourceRowProps {
  readonly resource: FolderResource;
  /** For those who may remove it. */
  readonly onDelete?: (() => void) | undefined;
}

/** One link or file that belongs to a folder. */
export function FolderResourceRow({ resource, onDelete }: FolderResourceRowProps) {
  // The icon is either the name of a drawn icon or an object with a source, and the markup below
  // tells them apart by typeof.
  const { label, icon, address } = describe(resource);
  return (
    <li className="group/resource relative flex min-w-0">
      <ExternalLink
        {...address}
        disabled={!address.href}
        aria-disabled={!address.href || undefined}
        variant="ghost"
        size="sm"
        analyticsId={`folder-sidebar-resource-${resource.id}`}
        analyticsCategory={ANALYTICS_CATEGORY}
        // Its icon stands on the margin, its ground outside.
        className="-mx-2 min-w-0 flex-1 justify-start px-2 font-normal group-focus-within/resource:pr-8 group-hover/resource:pr-8"
      >
        {typeof icon === "string" ? (
          <Icon name={icon} size={14} className="shrink-0 text-icon-stroke" />
        ) : (
          <ResourceSourceIcon source={icon.source} />
        )}
        <span className="posthog-sensitive truncate">{label}</span>
      </ExternalLink>
      {onDelete && (
        <IconButton
          label="Remove"
          aria-description={label}
          size="iconXs"
          analyticsId={`folder-sidebar-resource-delete-${resource.id}`}
          analyticsCategory={ANALYTICS_CATEGORY}
          onClick={onDelete}
          className="absolute top-1 -right-1 text-icon-stroke opacity-0 focus-visible:opacity-100 group-hover/resource:opacity-100 pointer-coarse:opacity-100"
        >
          <Icon name="IconCrossSmall" size={14} />
        </IconButton>
      )}
    </li>
  );
}

/**
 * Both returns have to keep the same three fields, as the row reads them without knowing which
 * case it got.
 */
function describe({ name, data }: FolderResource) {
  if (data.type === "file") {
    // A signed_url of null becomes undefined below, which leaves the link disabled. A file with no
    // name of its own and the filename "plan.pdf" is labelled "plan.pdf".
    const { filename, signed_url } = data.file;
    return {
      label: name || filename,
      icon: "IconFileBend",
      address: { href: signed_url ?? undefined },
    } as const;
  }
  // From here on the resource is a URL. Its kind gives the icon, and the label too if no title was
  // typed.
  const { label, icon } = resourceKind(data.url_type);
  // One member typed it, and everybody clicks on it.
  return { label: name || label, icon, address: checkedLink(data.url) };
}
