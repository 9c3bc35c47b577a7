/*
 * Renders the bar over an app in one of two forms: a page header with breadcrumb and pin if a name
 * is given, otherwise a slim strip. The answer of the permissions query decides whether the
 * controls for the settings are added to either form. The breadcrumb depends on a feature flag for
 * its link back to the list of apps.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { useFeaturesConfig } from "@/client/core/features/features-store";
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
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { PinToggleButton } from "@/client/library/pins/pin-toggle-button";
import { AppPermissionsControls } from "./app-permissions-controls";
import { BarSeparator } from "./bar-separator";

interface AppAdminBarProps {
  readonly appId: string;
  /** With it the bar is the head of the app's own page. */
  readonly appName?: string | undefined;
}

/** Stands over a running app: where it belongs, and who may change it and see its data. */
export function AppAdminBar({ appId, appName }: AppAdminBarProps) {
  const { data } = useApiQuery("get", "/apps/{app_id}/permissions", { params: { path: { app_id: appId } } });
  const permissions = data?.data;
  // False as long as there is no answer, so the controls appear only once the level is known. The
  // check for undefined also lets TypeScript narrow the permissions wherever this constant guards
  // them.
  const canEdit = permissions !== undefined && permissions.your_level !== "viewer";
  // A viewer gets no strip at all, but with a name such as "Expenses" the same viewer still gets
  // the breadcrumb and the pin.
  if (appName === undefined && !canEdit) return null;

  const content = (
    <FadeScroll
      axis="x"
      className="-m-1 flex min-w-0 flex-1 items-center gap-1.5 p-1 [scrollbar-width:none] *:shrink-0"
    >
      {appName !== undefined && (
        <>
          <AppBreadcrumb name={appName} />
          <PinToggleButton itemType="app" itemId={appId} analyticsCategory="app" aria-description={appName} />
          {canEdit && <BarSeparator />}
        </>
      )}
      {canEdit && <AppPermissionsControls appId={appId} permissions={permissions} />}
    </FadeScroll>
  );
  // Compared with undefined as above, so an empty name still yields the header.
  if (appName !== undefined) return <PageHeader analyticsCategory="app">{content}</PageHeader>;
  return <div className="flex min-h-9 shrink-0 items-center border-border border-b px-2">{content}</div>;
}

function AppBreadcrumb({ name }: { readonly name: string }) {
  // A flag that is missing counts as off; the breadcrumb then consists of the app's name alone.
  const hasApps = useFeaturesConfig().features.data_stores === true;
  return (
    <Breadcrumb>
      <BreadcrumbList>
        {hasApps && (
          <>
            <BreadcrumbItem className="shrink-0">
              <BreadcrumbLink
                render={
                  <AppLink unstyled to="/apps" analyticsId="app-breadcrumb-apps" analyticsCategory="app" />
                }
              >
                Apps
              </BreadcrumbLink>
            </BreadcrumbItem>
            <BreadcrumbSeparator />
          </>
        )}
        <BreadcrumbItem>
          <h1 className="flex min-w-0">
            <BreadcrumbPage className="max-w-64 font-medium">{name}</BreadcrumbPage>
          </h1>
        </BreadcrumbItem>
      </BreadcrumbList>
    </Breadcrumb>
  );
}
