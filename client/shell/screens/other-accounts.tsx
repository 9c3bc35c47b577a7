import { TryAnotherAccountPanel } from "@/client/shell/accounts/try-another-account-panel";

/** Below what else a screen offers: the person's other accounts may see more. */
export function OtherAccounts({ analyticsCategory }: { readonly analyticsCategory: string }) {
  return (
    <div className="mt-4 flex basis-full justify-center">
      <TryAnotherAccountPanel analyticsCategory={analyticsCategory} />
    </div>
  );
}
