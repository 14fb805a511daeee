import { fireEvent, screen } from '@testing-library/react-native';

import { MarqueeText } from './MarqueeText';
import { renderInApp } from './testing';

const layout = (width: number) => ({ nativeEvent: { layout: { width, height: 20, x: 0, y: 0 } } });
const everyCopy = () => screen.getAllByText('cube.stl', { includeHiddenElements: true });

async function renderMeasured(textWidth: number) {
  await renderInApp(<MarqueeText text="cube.stl" containerStyle={{ width: 100 }} />);
  const [ruler, still] = everyCopy();
  await fireEvent(ruler!, 'layout', layout(textWidth));
  await fireEvent(still!.parent!, 'layout', layout(100));
}

it.each([
  ['stands still when it fits', 101, 1],
  ['scrolls with a second copy behind it when it does not, and rests in between', 102, 3],
])('%s', async (_name, textWidth, copies) => {
  await renderMeasured(textWidth);
  expect(everyCopy()).toHaveLength(1 + copies);
});
