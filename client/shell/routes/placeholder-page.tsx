import { Outlet, useChildMatches, useMatch } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";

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
      <PageSidebarTrigger className="absolute top-3 left-3" />
      <div className="m-auto flex max-w-md flex-col items-center px-6 py-12 text-center">
        <h1 className="font-medium text-lg">{title}</h1>
        <p className="mt-1.5 text-secondary-foreground text-sm">This page is still being built.</p>
      </div>
    </>
  );
}
