import { Outlet, useChildMatches, useMatch } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";

/** Stands at an address whose page isn't built yet, under the name that its route gives it. */
export function PlaceholderPage() {
  const hasChild = useChildMatches().length > 0;
  return hasChild ? <Outlet /> : <Placeholder />;
}

function Placeholder() {
  const title = useMatch({ strict: false, select: (match) => match.staticData.placeholder });
  usePageTitle(title);
  return (
    <>
      <PageHeader>
        <PageHeaderTitle>{title}</PageHeaderTitle>
      </PageHeader>
      <p className="m-auto px-6 py-12 text-secondary-foreground text-sm">This page is still being built.</p>
    </>
  );
}
