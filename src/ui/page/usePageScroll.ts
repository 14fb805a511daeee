import { useMemo } from 'react';
import type { ScrollViewProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { HEADER_BAR_HEIGHT, HEADER_FADE } from './BlurHeader';
import { PAGE_MAX_WIDTH, PAGE_SIDE_PADDING, topGap } from './pageMeasures';
import { scrollPadding } from './scrollPadding';

const END_GAP = 24;

interface PageScroll {
  /** Where the header ends: the `progressViewOffset` of a refresh control. */
  headerHeight: number;
  /** Where the content begins. */
  contentTop: number;
  /** For the list or scroll view that fills the page. */
  props: Pick<ScrollViewProps, 'style' | 'contentContainerStyle' | 'keyboardShouldPersistTaps'>;
}

/** Lets a list scroll under the header of its `PageFrame`, in a column of readable width. */
export function usePageScroll(): PageScroll {
  const { top, right, bottom, left } = useSafeAreaInsets();
  return useMemo(() => {
    const headerHeight = topGap(top) + HEADER_BAR_HEIGHT;
    const contentTop = headerHeight + HEADER_FADE;
    return {
      headerHeight,
      contentTop,
      props: {
        keyboardShouldPersistTaps: 'handled',
        style: scrollPadding(contentTop, bottom),
        contentContainerStyle: {
          width: '100%',
          maxWidth: PAGE_MAX_WIDTH + left + right,
          alignSelf: 'center',
          paddingTop: contentTop,
          paddingBottom: bottom + END_GAP,
          paddingLeft: left + PAGE_SIDE_PADDING,
          paddingRight: right + PAGE_SIDE_PADDING,
        },
      },
    };
  }, [top, right, bottom, left]);
}
