import { render, screen } from "@testing-library/react-native";
import { ListRow } from "@/ui/ListRow";
import { withTexts } from "@/ui/testing/withTexts";
import { RowGroup } from "./Facts";

test.each([
  ["", "", false],
  ["+243 84 726 6437", "", true],
  [null, "amani@exemple.cd", true],
])("ways to reach somebody (%p, %p): does the group show", (phone, email, isShown) => {
  render(
    <RowGroup title="Contacter">
      {phone && <ListRow title={phone} />}
      {email && <ListRow title={email} />}
    </RowGroup>,
    { wrapper: withTexts() },
  );
  expect(!!screen.queryByText("Contacter")).toBe(isShown);
});
