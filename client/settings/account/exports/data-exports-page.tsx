/*
 * Puts together the settings page for data exports: a header with an introduction and a way to
 * send feedback, and below it the panel that starts and lists exports. Whether the user is an
 * admin is found out here once and handed down; the page itself is drawn for members too.
 */
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { useFeedbackDialog } from "@/client/core/ui/feedback-dialog";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsSectionTitle } from "@/client/things/setting/layout/settings-section";
import { DataExportsPanel } from "./data-exports-panel";

/** Where admins have files made of what the organisation does, and everybody sees which there are. */
export function DataExportsPage() {
  usePageTitle("Data exports");
  const isAdmin = useIsOrgAdmin();
  return (
    <SettingsPage>
      <DataExportsHeader />
      <DataExportsPanel isAdmin={isAdmin} />
    </SettingsPage>
  );
}

/**
 * The feedback link is a button in the middle of the sentence. It opens the app's shared dialog
 * with a first line already filled in, so a message sent from here names its subject. It needs the
 * dialog's context above the page.
 */
function DataExportsHeader() {
  const { openFeedbackDialog } = useFeedbackDialog();
  return (
    <SettingsSectionTitle
      title={
        <>
          Data exports
          <Badge variant="ghost" size="sm">
            Beta
          </Badge>
          <AdminBadge />
        </>
      }
      description={
        <>
          Create CSV exports for organization analytics. Share feedback on export types, fields, and formats
          in Slack or via{" "}
          <Button
            variant="link"
            size="fitContent"
            className="text-sm"
            analyticsId="data-exports-feedback"
            analyticsCategory="data-exports"
            onClick={() =>
              openFeedbackDialog({
                title: "Data export feedback",
                placeholder: "Tell us which export types, fields, or formats you need...",
                initialFeedback: "Data export feedback:\n\n",
              })
            }
          >
            feedback
          </Button>
          .
        </>
      }
    />
  );
}
