import { useEffect, useEffectEvent, useState } from "react";
import { Input } from "@/client/kit/forms/input";
import { MAX_NAME_LENGTH } from "@/shared/name-length";

interface ShareLabelFieldProps {
  readonly label: string | null;
  readonly onChange: (label: string | null) => void;
}

/** The owner's name for a share, saved when the field is left. */
export function ShareLabelField({ label, onChange }: ShareLabelFieldProps) {
  const [draft, setDraft] = useState<string>();
  const save = () => {
    if (draft === undefined) return;
    const next = draft.trim() || null;
    if (next !== label) onChange(next);
    setDraft(undefined);
  };
  // A dialog that closes takes the field with it before anybody has left it.
  const saveAtTheEnd = useEffectEvent(save);
  useEffect(() => () => saveAtTheEnd(), []);
  return (
    <Input
      size="sm"
      className="flex-1"
      aria-label="Share name"
      placeholder="Name this share (optional)"
      maxLength={MAX_NAME_LENGTH}
      value={draft ?? label ?? ""}
      onChange={({ target }) => setDraft(target.value)}
      onBlur={save}
      onKeyDown={({ key, currentTarget, nativeEvent }) => {
        if (key === "Enter" && !nativeEvent.isComposing) currentTarget.blur();
      }}
      analyticsId="connection-share-label"
      analyticsCategory="connection-sharing"
    />
  );
}
