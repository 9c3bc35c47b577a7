/*
 * Draws one link for each folder above a canvas, then the canvas's own item. The folder comes with
 * the canvas, while its ancestors are looked up by id in the list of all folders. The trail can
 * therefore be drawn at once and grows when that list arrives.
 */
import { useQuery } from "@tanstack/react-query";
import { Fragment, type ReactNode } from "react";
import type { Folder } from "@/api/types";
import { getFolderAncestors } from "@/client/core/queries/folder-tree";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { AppLink } from "@/client/kit/basics/app-link";
import { BreadcrumbItem, BreadcrumbLink, BreadcrumbSeparator } from "@/client/kit/basics/breadcrumb";
import { FolderIcon } from "@/client/library/icons/folder-icon";

interface FolderBreadcrumbsProps {
  /** The folder that the canvas lies in. */
  readonly folder: Folder;
  /** The canvas itself, at the end of the way. */
  readonly currentItem: ReactNode;
}

/** The way to a canvas through its folders. Draws `li`s. */
export function FolderBreadcrumbs({ folder, currentItem }: FolderBreadcrumbsProps) {
  // Unwraps the list from the response. It is undefined until the query has loaded, and stays so
  // if the first load fails.
  const { data: folders } = useQuery({ ...allFoldersQueryOptions, select: ({ data }) => data });
  // The folder is appended last, so it shows even with an empty list. The ancestors have to come
  // outermost first and without the folder itself, or the trail would read wrongly and two items
  // would share a key.
  const way = [...getFolderAncestors(folders ?? [], folder.id), folder];
  return (
    <>
      {way.map(({ id, name, icon, icon_url }) => (
        <Fragment key={id}>
          <BreadcrumbItem className="max-w-48 shrink-3 @max-2xl:hidden">
            <BreadcrumbLink
              render={
                <AppLink
                  unstyled
                  to="/folders/$folderId"
                  params={{ folderId: id }}
                  analyticsId={`canvas-breadcrumb-folder-${id}`}
                  analyticsCategory="canvas-topbar"
                />
              }
              className="posthog-sensitive flex min-w-0 items-center gap-1.5"
            >
              {(icon || icon_url) && (
                <FolderIcon icon={icon} iconUrl={icon_url} className="text-icon-stroke" />
              )}
              <span className="truncate">{name}</span>
            </BreadcrumbLink>
          </BreadcrumbItem>
          <BreadcrumbSeparator className="@max-2xl:hidden" />
        </Fragment>
      ))}
      <BreadcrumbItem className="flex-1">{currentItem}</BreadcrumbItem>
    </>
  );
}
