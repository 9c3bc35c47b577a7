import { Fragment, memo, type ReactNode } from "react";
import { ChatListRow, type ChatListRowProps } from "./chat-list-row";
import { RowInViewContext } from "./list-context";
import "./message-list.css";
import { useIsInView } from "./use-is-in-view";

/** The height of rows that were never drawn, as it is on average. */
const RAIL_PX = 44;
const ROW_PX = 96;

export interface ShownRow extends ChatListRowProps {
  readonly id: string;
  readonly above: ReactNode;
  readonly below: ReactNode;
}

interface MessageRowBlockProps {
  readonly rows: readonly ShownRow[];
}

/** Rows that the browser draws together once they come near, and that rest together while none of them changes. */
export const MessageRowBlock = memo(function MessageRowBlock({ rows }: MessageRowBlockProps) {
  const [ref, isInView] = useIsInView();
  const heightPx = rows.reduce((sum, { unit }) => sum + (unit.kind === "rail" ? RAIL_PX : ROW_PX), 0);
  return (
    <div ref={ref} className="message-row-block" style={{ containIntrinsicBlockSize: `auto ${heightPx}px` }}>
      <RowInViewContext value={isInView}>
        {rows.map(({ id, above, below, ...row }) => (
          <Fragment key={id}>
            {above}
            <ChatListRow {...row} />
            {below}
          </Fragment>
        ))}
      </RowInViewContext>
    </div>
  );
}, hasSameRows);

function hasSameRows({ rows: before }: MessageRowBlockProps, { rows }: MessageRowBlockProps): boolean {
  return before.length === rows.length && before.every((row, index) => isSameRow(row, rows[index]));
}

/** A long chat compares all its rows with every word of an answer, so this makes no lists of their properties. */
function isSameRow(first: ShownRow, second: ShownRow | undefined): boolean {
  for (const name in first) {
    if (first[name as keyof ShownRow] !== second?.[name as keyof ShownRow]) return false;
  }
  return true;
}
