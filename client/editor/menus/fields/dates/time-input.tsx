import { DateTime } from "luxon";
import { Input } from "@/client/kit/forms/input";

interface TimeInputProps {
  readonly value: DateTime | undefined;
  readonly onChange: (value: DateTime) => void;
  /** Shown while the field is empty, and its name for screen readers. */
  readonly placeholder?: string;
  readonly className?: string;
  readonly disabled?: boolean;
}

/** A time of day. Its date is that of the value, or today. */
export function TimeInput({
  value,
  onChange,
  placeholder = "Select time",
  className,
  disabled = false,
}: TimeInputProps) {
  return (
    <Input
      type="time"
      size="sm"
      aria-label={placeholder}
      placeholder={placeholder}
      value={value?.toFormat("HH:mm") ?? ""}
      disabled={disabled}
      className={className}
      onChange={({ target }) => {
        const time = DateTime.fromFormat(target.value, "HH:mm");
        if (!time.isValid) return;
        const { hour, minute } = time;
        onChange((value ?? DateTime.now()).set({ hour, minute, second: 0, millisecond: 0 }));
      }}
    />
  );
}
