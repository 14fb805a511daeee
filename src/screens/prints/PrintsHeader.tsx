import { FilterTag, type FilterTagProps } from '../../ui/FilterTag';
import { ListHeader, type ListHeaderProps } from '../../ui/page/ListHeader';
import { SegTabs } from '../../ui/SegTabs';
import { EditTag, type EditTagProps } from './EditTag';
import type { PrintsTab } from './usePrintList';

export const PRINTS_TABS: readonly PrintsTab[] = ['queue', 'history', 'favorites'];

interface PrintsHeaderProps extends Pick<ListHeaderProps, 'title' | 'topPad'> {
  filter?: Pick<FilterTagProps, 'label' | 'accessibilityHint' | 'onPress'>;
  edit?: EditTagProps;
  tab: PrintsTab;
  onTabChange: (tab: PrintsTab) => void;
  labels: Record<PrintsTab, string>;
  /** With one, there is nothing to choose. */
  tabs?: readonly PrintsTab[];
}

/** Stands above the lists of prints. */
export function PrintsHeader({
  title,
  filter,
  edit,
  tab,
  onTabChange,
  labels,
  tabs = PRINTS_TABS,
  topPad,
}: PrintsHeaderProps) {
  return (
    <ListHeader
      title={title}
      topPad={topPad}
      actions={
        <>
          {edit && <EditTag {...edit} />}
          {filter && <FilterTag {...filter} variant="outline" testID="prints-filter-tag" />}
        </>
      }
    >
      {tabs.length > 1 && (
        <SegTabs
          animated
          analyticsName="prints"
          value={tab}
          onChange={onTabChange}
          options={tabs.map((value) => ({ value, label: labels[value], testID: `prints-segment-${value}` }))}
        />
      )}
    </ListHeader>
  );
}
