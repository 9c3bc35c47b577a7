/*
 * Draws the trail from the list of all folders through the ancestors to the current folder, with a
 * pin button at its end. The ancestors are worked out from the cached list of folders, while the
 * current folder comes from the prop. Each step but the last is a link, and `Crumb` gives
 * ancestors and current folder the same look.
 */
import { useQuery } from "@tanstack/react-query";
import { Fragment } from "react";
import type { Folder } from "@/api/types";
import { getFolderAncestors } from "@/client/core/queries/folder-tree";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { AppLink } from "@/client/kit/basics/app-link";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { PinToggleButton } from "@/client/library/pins/pin-toggle-button";

const ANALYTICS_CATEGORY = "folder-topbar";

/** The way to a folder from the list of all. */
export function FolderBreadcrumbs({ folder }: { readonly folder: Folder }) {
  // `select` takes the list out of the answer for this component only; the cache keeps the whole
  // answer for its other readers. Until the list has come, the ancestors are sought in an empty
  // one, but the first link and the current folder are drawn regardless, since they don't depend
  // on it.
  const { data: folders = [] } = useQuery({ ...allFoldersQueryOptions, select: ({ data }) => data });
  return (
    <Breadcrumb className="flex-[1_1_12rem]">
      <BreadcrumbList className="min-h-7">
        <BreadcrumbItem className="shrink-3">
          <BreadcrumbLink
            render={
              <AppLink
                unstyled
                to="/folders"
                analyticsId="folder-breadcrumb-all"
                analyticsCategory={ANALYTICS_CATEGORY}
              />
            }
          >
            Folders
          </BreadcrumbLink>
        </BreadcrumbItem>
        {getFolderAncestors(folders, folder.id).map((ancestor) => (
          <Fragment key={ancestor.id}>
            <BreadcrumbSeparator />
            <BreadcrumbItem className="shrink-3">
              <BreadcrumbLink
                render={
                  <AppLink
                    unstyled
                    to="/folders/$folderId"
                    params={{ folderId: ancestor.id }}
                    analyticsId={`folder-breadcrumb-${ancestor.id}`}
                    analyticsCategory={ANALYTICS_CATEGORY}
                  />
                }
                className="flex min-w-0 items-center gap-1.5"
              >
                <Crumb folder={ancestor} />
              </BreadcrumbLink>
            </BreadcrumbItem>
          </Fragment>
        ))}
        <BreadcrumbSeparator />
        <BreadcrumbItem>
          <BreadcrumbPage className="flex min-w-0 items-center gap-1.5 font-medium">
            <Crumb folder={folder} />
          </BreadcrumbPage>
          <PinToggleButton itemType="folder" itemId={folder.id} analyticsCategory={ANALYTICS_CATEGORY} />
        </BreadcrumbItem>
      </BreadcrumbList>
    </Breadcrumb>
  );
}

/**
 * Returns a fragment, so icon and name become direct children of the link or page element around
 * it and take their gap and alignment from there. That element also needs its `min-w-0`: without
 * it a long name would hold the row open instead of being cut short by `truncate`.
 */
function Crumb({ folder: { name, icon, icon_url } }: { readonly folder: Folder }) {
  return (
    <>
      <FolderIcon icon={icon} iconUrl={icon_url} className="text-icon-stroke" />
      <span className="posthog-sensitive truncate">{name}</span>
    </>
  );
}
