import Svg, { Path } from 'react-native-svg';

export interface IconProps {
  /** Path data in a 24 × 24 box, several paths joined by "|"; shared ones are in `icons`. */
  d: string;
  color: string;
  size?: number;
  stroke?: number;
}

/** A line icon. */
export function Icon({ d, color, size = 24, stroke = 1.8 }: IconProps) {
  return (
    // Browsers would draw it under a background that fills its parent, and squeeze it in a narrow row.
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      style={{ position: 'relative', flexShrink: 0 }}
    >
      {d.split('|').map((path, index) => (
        <Path
          key={index}
          d={path}
          stroke={color}
          strokeWidth={stroke}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      ))}
    </Svg>
  );
}
