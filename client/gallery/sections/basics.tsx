/*
 * Lays out the small parts of the kit, one specimen for each kind: links, badges, button groups,
 * separators, parts that unfold and others. Lists at the top drive the specimens that repeat a
 * control for different variants, sizes or texts. Most of it is fixed markup; the list with scroll
 * edges has a component of its own because it needs a ref and a hook, and the breadcrumb has one
 * to keep its markup apart.
 */
import { useRef } from "react";
import { Specimen } from "@/client/gallery/specimen";
import { Accordion, AccordionContent, AccordionItem, AccordionTrigger } from "@/client/kit/basics/accordion";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbPage,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";
import { ButtonGroup } from "@/client/kit/basics/button-group";
import { Collapsible, CollapsiblePanel, CollapsibleTrigger } from "@/client/kit/basics/collapsible";
import { CopyButton } from "@/client/kit/basics/copy-button";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { Separator } from "@/client/kit/basics/separator";
import { TruncatedText } from "@/client/kit/basics/truncated-text";
import { useScrollEdges } from "@/client/kit/basics/use-scroll-edges";
import type { BadgeVariantProps } from "@/client/kit/buttons/badge-variants";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

/**
 * The type rejects a misspelled variant but doesn't report one that is missing, so a new variant
 * has to be added here by hand. The value serves as key, prop and visible label at once.
 */
const badges: NonNullable<BadgeVariantProps["variant"]>[] = [
  "default",
  "secondary",
  "outline",
  "ghost",
  "contrast",
  "success",
  "warning",
  "destructive",
];
/**
 * Goes through two loops, first with the outline look and then with the success look and full
 * rounding. The same keys may occur in both, since React compares keys within one array only.
 */
const badgeSizes: NonNullable<BadgeVariantProps["size"]>[] = ["xs", "sm", "default", "lg"];
/**
 * `as const` keeps each entry a pair of fixed length, so taking it apart gives two strings that
 * are certain to be there. The question is also the key and the value of its accordion item and
 * must therefore be unique.
 */
const questions = [
  ["Who can open a canvas?", "Its owner and everyone it was shared with, in person or through a group."],
  ["What does a guest see?", "Only the canvas itself. Folders and other canvases stay closed."],
] as const;

function Basics() {
  // `to="."` points to the route that is already open, so these links can be tried without leaving
  // the gallery. The badge that is a link passes an unstyled ExternalLink as `render`, which
  // leaves the look to the badge. The icon names carry `as const` because a plain array of strings
  // wouldn't keep the literal names that Icon is typed for. The two truncated texts have the same
  // width, so that a long one and a short one can be compared.
  return (
    <>
      <Specimen title="Links">
        <AppLink to=".">In the client</AppLink>
        <ExternalLink href="https://example.com">Outside</ExternalLink>
        <ExternalLink href="https://example.com" disabled>
          Disabled
        </ExternalLink>
        <AppLink to="." variant="outline" size="sm">
          As a button
        </AppLink>
      </Specimen>
      <Specimen title="Breadcrumb">
        <Trail />
      </Specimen>
      <Specimen title="Badges">
        {badges.map((variant) => (
          <Badge key={variant} variant={variant}>
            {variant}
          </Badge>
        ))}
        <Badge variant="success" render={<ExternalLink unstyled href="https://example.com" />}>
          <Icon name="IconCheckmark2" />A link
        </Badge>
      </Specimen>
      <Specimen title="Badge sizes">
        {badgeSizes.map((size) => (
          <Badge key={size} size={size} variant="outline">
            {size}
          </Badge>
        ))}
        {badgeSizes.map((size) => (
          <Badge key={size} size={size} variant="success" rounded="full">
            {size}
          </Badge>
        ))}
      </Specimen>
      <Specimen title="Button group">
        <ButtonGroup>
          {["Day", "Week", "Month"].map((name) => (
            <Button key={name} variant="outline" size="sm">
              {name}
            </Button>
          ))}
        </ButtonGroup>
        <ButtonGroup orientation="vertical">
          {(["IconPlusSmall", "IconMinusSmall"] as const).map((name) => (
            <Button key={name} variant="outline" size="iconSm" aria-label={name}>
              <Icon name={name} />
            </Button>
          ))}
        </ButtonGroup>
      </Specimen>
      <Specimen title="Feedback button">
        <FeedbackButton
          variant="outline"
          size="sm"
          feedbackContent={
            <>
              <Icon name="IconCheckmark2" size={14} />
              Copied
            </>
          }
        >
          <Icon name="IconSquareBehindSquare2" />
          Copy link
        </FeedbackButton>
        <CopyButton variant="ghost" size="iconXs" aria-label="Copy address" text="http://localhost" />
      </Specimen>
      <Specimen title="More on demand" className="block">
        <Collapsible>
          <CollapsibleTrigger>More details</CollapsibleTrigger>
          <CollapsiblePanel>
            <p className="pt-2 text-sm">
              Costs stay within the plan as long as few of the teams record daily.
            </p>
          </CollapsiblePanel>
        </Collapsible>
      </Specimen>
      <Specimen title="Separators" className="block">
        <div className="flex h-5 items-center gap-3 text-sm">
          Shared
          <Separator orientation="vertical" />
          Edited today
        </div>
        <Separator className="my-3" />
        <p className="text-muted-foreground text-sm">Below the line</p>
      </Specimen>
      <Specimen title="Accordion">
        <Accordion className="w-96 max-w-full">
          {questions.map(([question, answer]) => (
            <AccordionItem key={question} value={question}>
              <AccordionTrigger className="w-full justify-between px-0">{question}</AccordionTrigger>
              <AccordionContent className="text-secondary-foreground">{answer}</AccordionContent>
            </AccordionItem>
          ))}
        </Accordion>
      </Specimen>
      <Specimen title="Truncated text" note="Only text that is cut has a tooltip.">
        <TruncatedText className="w-48 text-sm">Questions before the beta opens on 14 March</TruncatedText>
        <TruncatedText className="w-48 text-sm">Launch plan</TruncatedText>
      </Specimen>
      <Specimen title="Scroll edges" note="A line says on which side more lies.">
        <ScrollingList />
      </Specimen>
    </>
  );
}

/**
 * Shows three kinds of entry: a link to a route, an entry rendered as a button for trails that act
 * instead of navigating, and the current page at the end. `type="button"` keeps the second from
 * submitting a form around it. Separators are written out between the items, so a further item
 * needs its own.
 */
function Trail() {
  return (
    <Breadcrumb>
      <BreadcrumbList>
        <BreadcrumbItem>
          <BreadcrumbLink to=".">Product</BreadcrumbLink>
        </BreadcrumbItem>
        <BreadcrumbSeparator />
        <BreadcrumbItem>
          <BreadcrumbLink render={<button type="button" />}>Beta</BreadcrumbLink>
        </BreadcrumbItem>
        <BreadcrumbSeparator />
        <BreadcrumbItem>
          <BreadcrumbPage>Launch plan</BreadcrumbPage>
        </BreadcrumbItem>
      </BreadcrumbList>
    </Breadcrumb>
  );
}

/**
 * Twelve weeks are enough to make the list scroll: with Tailwind's usual sizes a row takes 20
 * pixels of text and 8 of padding, 336 in all, while the list is 128 high.
 */
function ScrollingList() {
  // Empty during the first render. The hook therefore gets the ref itself and not its current
  // value, which would still be null.
  const list = useRef<HTMLUListElement>(null);
  const { isAtStart, isAtEnd } = useScrollEdges(list);
  // The strips above and below stay one pixel high whether or not they have a color. If they were
  // removed at the edges instead, the list would shift while someone scrolls. Where both flags are
  // false, both lines show.
  return (
    <div className="w-60 overflow-hidden rounded-lg border border-border text-sm">
      <div className={isAtStart ? "h-px" : "h-px bg-border-strong"} />
      <ul ref={list} className="h-32 overflow-y-auto px-3 py-2">
        {Array.from({ length: 12 }, (_, index) => `Week ${index + 1}`).map((week) => (
          <li key={week} className="py-1">
            {week}
          </li>
        ))}
      </ul>
      <div className={isAtEnd ? "h-px" : "h-px bg-border-strong"} />
    </div>
  );
}

/**
 * Order 2 puts this after a section with order 1 and before those without a number, which sort as
 * Infinity.
 */
export default { title: "Links, badges and small parts", order: 2, view: Basics };
