// Stands in for the icon library's own maker of components: see metro.config.js.
import Svg, { Path, type SvgProps } from "react-native-svg";
import { outlineOf, type Stroke } from "./iconOutline";

/** One path for the whole icon. The library makes a view of each stroke, and a list has icons in every row. */
export default function createIcon({ node }: { node: Stroke[] }) {
  const outline = outlineOf(node);
  return ({ size = 24, color = "currentColor", strokeWidth = 2, fill = "none", ...rest }: IconProps) => (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden {...rest}>
      <Path
        d={outline}
        fill={fill}
        stroke={color}
        strokeWidth={strokeWidth}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}

type IconProps = SvgProps & { size?: number };
