/*
 * Lays out the card components in three settings: a grid of cards that lead somewhere, one card
 * that asks for an answer, and a list of rows inside a card. Everything is static markup without
 * state or handlers, so the buttons do nothing when pressed. The links are real, though, and lead
 * to the wiki and skills routes.
 */
import { Specimen } from "@/client/gallery/specimen";
import { Card, CardFooter, CardGrid, CardList } from "@/client/kit/basics/card";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { ListRow } from "@/client/kit/lists/list-row";

/**
 * CoverLink has no text of its own, so each one needs an aria-label that repeats the card's
 * heading. The "New page" card is itself rendered as a button through the render prop and
 * therefore takes no CoverLink: a link inside a button is invalid HTML. ListRow uses the same
 * prop, so the first row is plain and the second can be pressed. Text lengths in the grid differ
 * on purpose of the layout, since uneven cards show whether the footers line up.
 */
function Cards() {
  return (
    <>
      <Specimen
        title="Cards that lead somewhere"
        note="The whole card is a link, its buttons keep their clicks, and feet stand on one line."
      >
        <CardGrid>
          <Card>
            <CoverLink to="/wiki/{-$wikiKey}" aria-label="Halden Freight" />
            <IconTile>🚚</IconTile>
            <h3 className="pt-3 font-medium">Halden Freight</h3>
            <p className="text-secondary-foreground text-xs">
              Two hundred people, four sites. Notes are taken on paper and typed in the evening, which is why
              many of them are late.
            </p>
            <CardFooter className="text-muted-foreground text-xs">Updated 2 hours ago</CardFooter>
          </Card>
          <Card>
            <CoverLink to="/skills" aria-label="Support Reply" />
            <IconTile>SR</IconTile>
            <h3 className="pt-3 font-medium">Support Reply</h3>
            <CardFooter>
              <Button variant="secondary" size="compact" className="w-full">
                Install
              </Button>
            </CardFooter>
          </Card>
          <Card render={<button type="button" />} className="border-dashed">
            <IconTile icon="IconPlusLarge" />
            <span className="pt-3 font-medium">New page</span>
          </Card>
        </CardGrid>
      </Specimen>
      <Specimen title="Cards to answer" className="max-w-md">
        <Card className="w-full">
          <p>Weekend mail has an owner: Ben answers from 13 March.</p>
          <CardFooter className="justify-end">
            <Button variant="ghost" size="compact">
              Reject
            </Button>
            <Button size="compact">Send message</Button>
          </CardFooter>
        </Card>
      </Specimen>
      <Specimen title="Rows in a card" className="max-w-md">
        <CardList className="w-full">
          <ListRow icon={<Icon name="IconClock" />} title="Every weekday at 9:00" detail="Europe/Madrid" />
          <ListRow render={<button type="button" />} icon={<Icon name="IconHash" />} title="launch" />
        </CardList>
      </Specimen>
    </>
  );
}

export default { title: "Cards", order: 4, view: Cards };
