import { useState } from "react";
import { Input } from "@/client/kit/forms/input";

interface ShareLabelFieldProps {
  readonly label: string | null;
  readonly onChange: (label: string | null) => void;
}

/** The owner's name for a share, saved when the field is left. */
export function ShareLabelField({ label, onChange }: ShareLabelFieldProps) {
  const [text, setText] = useState(label ?? "");
  const [shownLabel, setShownLabel] = useState(label);
  if (shownLabel !== label) {
    setShownLabel(label);
    setText(label ?? "");
  }
  const save = () => {
    const next = text.trim() || null;
    if (next === label) setText(label ?? "");
    else onChange(next);
  };
  return (
    <Input
      size="sm"
      className="flex-1"
      aria-label="Share name"
      placeholder="Name this share (optional)"
      maxLength={LONGEST_LABEL}
      value={text}
      onChange={({ target }) => setText(target.value)}
      onBlur={save}
      onKeyDown={({ key, currentTarget }) => key === "Enter" && currentTarget.blur()}
      analyticsId="connection-share-label"
      analyticsCategory="connection-sharing"
    />
  );
}

/** What the service takes. */
const LONGEST_LABEL = 255;
