/*
 * Edits the draft of an audience without keeping state of its own. Each action builds a new draft
 * and hands it to the caller, who passes it back in. A change of the select or a removal clears
 * the error of the last pick, while a pick leaves it to addAudienceEntry to set or clear it.
 */
import type { ListingAccessReview } from "@/api/types";
import { type AudienceDraft, addAudienceEntry } from "@/client/things/publication/audience/audience";
import { AudiencePicker } from "@/client/things/publication/audience/audience-picker";
import { AudienceRows } from "@/client/things/publication/audience/audience-rows";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";
import { GeneralAccessSelect } from "@/client/things/sharing/grants/general-access-select";

interface AudienceFieldsProps {
  readonly draft: AudienceDraft;
  readonly onChange: (draft: AudienceDraft) => void;
  /**
   * Undefined until the first review has arrived. The rows are drawn without warnings then.
   */
  readonly access: ListingAccessReview | undefined;
  readonly disabled: boolean;
}

/** To whom a listing is offered: everybody in the organisation, or those who are added. */
export function AudienceFields({ draft, onChange, access, disabled }: AudienceFieldsProps) {
  // The entries outlast a switch to the whole organisation, where they are just hidden. With two
  // people added, switching over and back shows the same two again. Removing compares objects and
  // not keys, which works because a row hands back the very object it was given.
  const { isWholeOrganization, entries, error } = draft;
  return (
    <div className="flex flex-col">
      <h3 className="font-medium text-sm">Who can install it</h3>
      <GeneralAccessSelect
        value={isWholeOrganization ? "organization" : "private"}
        onChange={
          disabled
            ? undefined
            : (value) => onChange({ ...draft, isWholeOrganization: value === "organization", error: null })
        }
        privateLabel="Only those you add"
        analyticsId="agent-template-audience"
        optionAnalyticsIdPrefix="agent-template-audience"
        analyticsCategory={PUBLISHING_CATEGORY}
      />
      {!isWholeOrganization && (
        <>
          <AudiencePicker
            audience={entries}
            onPick={(picked) => onChange(addAudienceEntry(draft, picked))}
            disabled={disabled}
          />
          {error && (
            <p role="alert" className="mt-1.5 text-destructive text-xs">
              {error}
            </p>
          )}
          <AudienceRows
            entries={entries}
            access={access}
            onRemove={(removed) =>
              onChange({ ...draft, entries: entries.filter((entry) => entry !== removed), error: null })
            }
          />
        </>
      )}
    </div>
  );
}
