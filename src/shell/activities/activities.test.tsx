import { fireEvent, render, screen } from "@testing-library/react-native";
import type { AccueilActivity, ActivityState } from "@/contract/accueil";
import { ERP_DOMAINS } from "@/shell/domains/manifests";
import { withTexts } from "@/ui/testing/withTexts";
import { ActivitySheet } from "./ActivitySheet";
import { inSections, sectionCounts } from "./sections";

const anActivity = (more: Partial<AccueilActivity> = {}): AccueilActivity => ({
  id: 1,
  title: "Relancer",
  state: "overdue",
  kind: "call",
  deadline: "2026-03-02",
  app: "facturation",
  record: { name: "FAC/7" },
  type: "",
  note: "",
  automated: false,
  ...more,
});
const loaded = (...states: ActivityState[]) => states.map((state, id) => anActivity({ id, state }));

test.each([
  // loaded, total, the home's counts, ids marked done: overdue, today, upcoming
  [loaded("overdue", "today", "planned"), 40, { overdue: 12, today: 3 }, [], [12, 3, 25]],
  [loaded("overdue", "overdue", "planned"), 3, undefined, [], [2, 0, 1]],
  [loaded("planned", "planned"), 3, { overdue: 3, today: 0 }, [], [3, 0, 2]], // the home is older than the list
  [loaded("today", "planned"), 2, { overdue: 0, today: 0 }, [], [0, 1, 1]], // it was read before this one was planned
  [loaded("overdue", "today", "planned"), 40, { overdue: 12, today: 3 }, [0, 2, 99], [11, 3, 24]],
])("sections count what is still to be loaded too", (activities, total, home, marked, counts) => {
  const given = home && { ...home, items: [] };
  expect(Object.values(sectionCounts(activities, total, given, new Set(marked)))).toEqual(counts);
});

test("a section stays whole when two pages disagree on the day", () => {
  const states = inSections(loaded("overdue", "planned", "today", "overdue")).map(({ id }) => id);
  expect(states).toEqual([0, 3, 2, 1]);
});

test.each([
  [anActivity(), ERP_DOMAINS, ["Marquer comme fait", "Ouvrir Facturation"]],
  [anActivity({ automated: true }), ERP_DOMAINS, ["Ouvrir Facturation", "Marquer comme fait"]],
  [anActivity({ automated: true }), [], ["Marquer comme fait"]], // the space lacks the app
  [anActivity({ app: undefined }), ERP_DOMAINS, ["Marquer comme fait"]],
])("the sheet offers first what helps", (activity, domains, buttons) => {
  render(<ActivitySheet activity={activity} space="kivu" domains={domains} onClose={() => {}} onDone={() => {}} />, {
    wrapper: withTexts(),
  });
  const shown = screen.getAllByRole("button", { name: /^(Ouvrir|Marquer)/ });
  expect(shown.map(({ props }) => props.accessibilityLabel)).toEqual(buttons);
});

test("what was typed goes with its own activity, and the sheet keeps its content while it closes", () => {
  const onDone = jest.fn();
  const sheet = (activity?: AccueilActivity) => (
    <ActivitySheet activity={activity} space="kivu" domains={[]} onClose={() => {}} onDone={onDone} />
  );
  const { rerender } = render(sheet(), { wrapper: withTexts() });
  expect(screen.queryByText("Relancer")).toBeNull();
  rerender(sheet(anActivity()));
  fireEvent.changeText(screen.getByLabelText(/Compte rendu/), "Promis lundi");
  rerender(sheet());
  expect(screen.getByText("Relancer")).toBeOnTheScreen();
  rerender(sheet(anActivity({ id: 2, title: "Livrer" })));
  fireEvent.press(screen.getByRole("button", { name: "Marquer comme fait" }));
  expect(onDone).toHaveBeenCalledWith(expect.objectContaining({ id: 2 }), "");
});
