/*
 * Collects who may install an automation and whether it lends them its access, then submits both
 * as a new version. PublishForm waits for the history, since SubmissionForm takes its first values
 * from the newest version. From the draft follows the audience, and from the audience the access
 * review, whose answer goes back into the rows and the section on the impact. While a submission
 * is under way the fields and both buttons are disabled.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { Alert, AlertDescription } from "@/client/kit/feedback/alert";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { DialogDescription, DialogFooter, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { AccessImpactSection } from "@/client/things/publication/access/access-impact-section";
import {
  type AudienceDraft,
  submittedAudience,
  toAudienceDraft,
} from "@/client/things/publication/audience/audience";
import { useAudienceNames } from "@/client/things/publication/audience/use-audience-names";
import { PUBLISHING_CATEGORY } from "@/client/things/publication/publishing-category";
import type { Publications } from "@/client/things/publication/use-publications";
import { AccessGrantSwitch } from "./access-grant-switch";
import { AudienceFields } from "./audience-fields";
import { useSubmitPublication } from "./use-submit-publication";

interface PublishFormProps {
  readonly publications: Publications;
  readonly onClose: () => void;
}

/**
 * Keeps SubmissionForm unmounted while the history is missing. The form brings its own footer with
 * both buttons, so a separate one with just the way out is added for the spinner and the error. A
 * failed refetch doesn't replace the form if a history is there.
 */
export function PublishForm(props: PublishFormProps) {
  const { history, isLoading, error, refetch } = props.publications;
  // Without them an update would be offered to everybody, whomever the version before it was for.
  const isHistoryMissing = isLoading || (error !== null && history.length === 0);
  return (
    <>
      <DialogHeader className="pr-0">
        <DialogTitle>Publish to Marketplace</DialogTitle>
        <DialogDescription>
          People install a copy of their own, which follows the versions you publish.
        </DialogDescription>
      </DialogHeader>
      {!isHistoryMissing ? (
        <SubmissionForm {...props} />
      ) : error ? (
        <ErrorState error={error} onRetry={() => void refetch()} analyticsCategory={PUBLISHING_CATEGORY} />
      ) : (
        <Spinner className="mx-auto my-6" />
      )}
      {isHistoryMissing && (
        <DialogFooter>
          <CancelButton onClick={props.onClose} />
        </DialogFooter>
      )}
    </>
  );
}

/** Who may install an automation, and whether that lets them do more than they may otherwise. */
function SubmissionForm({ publications, onClose }: PublishFormProps) {
  const { canvas, history } = publications;
  const organization = useSession().user?.organization;
  // Undefined until somebody changes something. Up to then the draft is worked out anew on each
  // render and follows the newest version in the history.
  const [changedDraft, setDraft] = useState<AudienceDraft>();
  const [changedGrant, setGrant] = useState<boolean>();
  const { submitPublication, isSubmitting, isSubmitted } = useSubmitPublication(publications, onClose);

  // An update is for the same people as before, unless somebody changes that.
  const last = history[0]?.snapshot;
  // Without an earlier version the draft begins with everybody. If the last one was for the
  // organisation and two people, it begins with the whole organisation and keeps the two as hidden
  // entries.
  const draft = changedDraft ?? toAudienceDraft(last?.audience);
  // Switching off must count as a choice: with a last version that granted access, a changed value
  // of false wins here, where an || would turn the switch on again.
  const grantsUserAccess = changedGrant ?? last?.grants_user_access ?? false;
  // Empty when just those who are added may install it and nobody is added yet. The review isn't
  // asked for then, and the button to submit is disabled.
  const audience = submittedAudience(draft);
  // A POST that is used as a query: it sends the audience as it stands, before anything is
  // submitted. While the answer for a changed audience is on its way, the previous one stays in
  // place so that the warnings don't flicker. It can stay for an emptied audience too, which is
  // why the section on the impact checks the length again.
  const access = useApiQuery(
    "post",
    "/canvas/{canvas_id}/agent_template_publications/access_review",
    { params: { path: { canvas_id: canvas.id } }, body: { audience: [...audience] } },
    { enabled: audience.length > 0, placeholderData: keepPreviousData },
  ).data?.data;
  // The owner in the review may not be part of the audience, so they are added here to have their
  // name loaded as well.
  const nameOf = useAudienceNames([...audience, ...(access?.owner ? [access.owner.audience] : [])]);
  // Decides the label of the button and nothing else. The submission is the same either way, and
  // its status comes from the service.
  const needsReview = grantsUserAccess || organization?.agent_publication_requires_approval === true;
  // The note on it is hidden after submitting, because the pending version in a newly loaded
  // history may be the one just sent.
  const pending = history.find(({ status }) => status === "pending");

  return (
    <>
      <AudienceFields draft={draft} onChange={setDraft} access={access} disabled={isSubmitting} />
      <AccessGrantSwitch checked={grantsUserAccess} onChange={setGrant} disabled={isSubmitting} />
      {access && audience.length > 0 && (
        <AccessImpactSection access={access} grantsUserAccess={grantsUserAccess} renderAudience={nameOf} />
      )}
      {pending && !isSubmitted && (
        <Alert variant="note">
          <Icon name="IconCircleInfo" />
          <AlertDescription>
            Version {pending.version} is in review. What you submit now takes its place.
          </AlertDescription>
        </Alert>
      )}
      <DialogFooter>
        <CancelButton disabled={isSubmitting} onClick={onClose} />
        <Button
          size="sm"
          disabled={isSubmitting || audience.length === 0}
          analyticsId="publish-agent-template-submit"
          analyticsCategory={PUBLISHING_CATEGORY}
          onClick={() => submitPublication(audience, grantsUserAccess)}
        >
          {needsReview ? "Submit for review" : "Publish"}
        </Button>
      </DialogFooter>
    </>
  );
}

interface CancelButtonProps {
  /**
   * Left out while the history is missing, so the dialog can be left during loading or after an
   * error.
   */
  readonly disabled?: boolean;
  readonly onClick: () => void;
}

function CancelButton(props: CancelButtonProps) {
  return (
    <Button
      {...props}
      variant="outline"
      size="sm"
      analyticsId="publish-agent-template-cancel"
      analyticsCategory={PUBLISHING_CATEGORY}
    >
      Cancel
    </Button>
  );
}
