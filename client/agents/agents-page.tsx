import { useNavigate, useSearch } from "@tanstack/react-router";
import { AutomationsTemplatesDialog } from "@/client/automations/create/automations-templates-dialog";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageHeader, PageHeaderTitle } from "@/client/kit/chrome/page-header";

/** Where automations are begun. An address that asks for it has the dialog open. */
export function AgentsPage() {
  usePageTitle("Automations");
  const navigate = useNavigate();
  const isCreating = useSearch({ strict: false, select: ({ create }) => create === true });
  return (
    <PageHeader>
      <PageHeaderTitle>Automations</PageHeaderTitle>
      <AutomationsTemplatesDialog
        isOpen={isCreating}
        // Once it is closed, the dialog takes the parameter out of the address by itself.
        setIsOpen={(isOpen) =>
          isOpen && void navigate({ to: "/agents", search: { create: true }, replace: true })
        }
      />
    </PageHeader>
  );
}
