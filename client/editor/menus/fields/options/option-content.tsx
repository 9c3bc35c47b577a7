import { useLayoutEffect, useRef } from "react";
import type { ActionItemOption } from "@/shared/document/schema/action-items/field-nodes";
import { parseChatOptionData } from "./chat-option";
import { createOptionMark } from "./option-mark";

interface OptionMarkProps {
  readonly option: ActionItemOption;
  readonly optionsEndpoint: string | null;
  readonly iconClassName: string;
}

/** The picture, icon or dot before an option's name. */
export function OptionMark({ option, optionsEndpoint, iconClassName }: OptionMarkProps) {
  const place = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    place.current?.replaceChildren(createOptionMark(option, { optionsEndpoint, iconClassName }));
  }, [option, optionsEndpoint, iconClassName]);
  return <span ref={place} className="contents" />;
}

/** An option as its list shows it: its picture and its name, and for a chat what tells it from others. */
export function OptionContent(props: OptionMarkProps) {
  const { option } = props;
  const subtitle = parseChatOptionData(option)?.subtitle;
  return (
    <>
      {option.key !== null && <OptionMark {...props} />}
      <span className="flex min-w-0 flex-1 flex-col">
        <span className="truncate">{option.label}</span>
        {subtitle && <span className="truncate text-muted-foreground text-xs">{subtitle}</span>}
      </span>
    </>
  );
}
