/*
 * Builds the breadcrumb above a wiki from the title of the open list. Without a title "Wiki" is
 * the current page and plain text; with one it becomes a link and the title follows as the current
 * page. The switcher stands next to "Wiki" in both cases.
 */
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { PageHeader } from "@/client/kit/chrome/page-header";
import { useWikiInstallation } from "./use-wiki-installation";
import { WikiSwitcher } from "./wiki-switcher";

interface WikiPageBarProps {
  /** What is listed; nothing on the wiki's first page. */
  readonly listTitle: string | undefined;
}

/** Says which wiki is open, and leads back to its first page. */
export function WikiPageBar({ listTitle }: WikiPageBarProps) {
  // This is the key as the address has it, even if it names the default wiki, so the link back
  // keeps the form of the address. When undefined, the optional segment is left out.
  const { wikiKey } = useWikiInstallation();
  return (
    <PageHeader analyticsCategory="wiki" className="justify-start">
      <Breadcrumb>
        <BreadcrumbList className="font-medium">
          <BreadcrumbItem>
            {listTitle ? (
              <BreadcrumbLink to="/wiki/{-$wikiKey}" params={{ wikiKey }}>
                Wiki
              </BreadcrumbLink>
            ) : (
              <BreadcrumbPage>Wiki</BreadcrumbPage>
            )}
            <WikiSwitcher />
          </BreadcrumbItem>
          {listTitle && (
            <>
              <BreadcrumbSeparator />
              <BreadcrumbItem>
                <BreadcrumbPage>{listTitle}</BreadcrumbPage>
              </BreadcrumbItem>
            </>
          )}
        </BreadcrumbList>
      </Breadcrumb>
    </PageHeader>
  );
}
