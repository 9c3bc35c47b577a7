/*
 * Sets the organisation's defaults for meetings: terms to know, the transcription language and how
 * long transcripts are kept. What is shown comes from `org`, and a change goes straight to
 * `setOrg` with the one field it concerns, so there is no save button. The one piece of state held
 * here is the term still being typed.
 */
import { useState } from "react";
import { TagsInput } from "@/client/kit/forms/tags-input";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { TranscriptionLanguageSelect } from "@/client/things/model/languages/transcription-language-select";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { organizationSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/organization";
import { OrgFieldRow, type OrgSettings } from "../org-settings-row";
import { TranscriptRetentionSelect } from "./transcript-retention-select";

/**
 * Each id goes to a row and to the control inside it, and has to be the same in both for the label
 * to find its control.
 */
const LANGUAGE_ID = "org-transcription-language";
const RETENTION_ID = "org-transcript-retention-period";

/** What the service takes of one term and of all. */
const LONGEST_TERM = 100;
/**
 * Handed to the field as its limit on items, while the length of a term is checked in
 * `onValidate`.
 */
const MOST_TERMS = 500;

/** How meetings are written down, and for how long. */
export function MeetingDefaults(settings: OrgSettings) {
  const { org, setOrg, disabledReason } = settings;
  return (
    <>
      <KeyTermsRow {...settings} />
      <OrgFieldRow setting={entries.transcriptionLanguage} id={LANGUAGE_ID} disabledReason={disabledReason}>
        <TranscriptionLanguageSelect
          id={LANGUAGE_ID}
          value={org.default_transcription_language ?? null}
          onChange={(default_transcription_language) => void setOrg({ default_transcription_language })}
          disabled={disabledReason !== null}
        />
      </OrgFieldRow>
      <OrgFieldRow setting={entries.transcriptRetention} id={RETENTION_ID} disabledReason={disabledReason}>
        <TranscriptRetentionSelect {...settings} id={RETENTION_ID} />
      </OrgFieldRow>
    </>
  );
}

/**
 * The field works with pairs of value and label, the organisation with plain strings, so a term
 * serves as both: "Kanban" becomes `{ value: "Kanban", label: "Kanban" }`. An organisation without
 * terms gets an empty list. In `onValidate`, `null` accepts a term: one of 100 characters passes,
 * one of 101 gets the message.
 */
function KeyTermsRow({ org, setOrg, disabledReason }: OrgSettings) {
  // A term being written isn't saved yet; it reaches `org` through `onValueChange`.
  const [text, setText] = useState("");
  return (
    <SettingsRow
      setting={entries.keyTerms}
      below={
        <DisabledReason reason={disabledReason} className="w-full">
          <TagsInput
            value={(org.key_terms ?? []).map((term) => ({ value: term, label: term }))}
            onValueChange={(key_terms) => void setOrg({ key_terms })}
            inputValue={text}
            setInputValue={setText}
            allowsNewTags
            maxItems={MOST_TERMS}
            onValidate={(term) =>
              term.length > LONGEST_TERM ? `A term can have at most ${LONGEST_TERM} characters` : null
            }
            placeholder="Add a term..."
            disabled={disabledReason !== null}
          />
        </DisabledReason>
      }
    />
  );
}
