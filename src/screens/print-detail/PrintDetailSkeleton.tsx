import { StyleSheet, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { Skeleton } from '../../ui/Skeleton';
import { cornerRadius } from '../../ui/theme/tokens';
import { useHeroHeight } from './heroMeasures';

/** Has the places of the details while they load. */
export function PrintDetailSkeleton({ showHero }: { showHero: boolean }) {
  const { t } = useTranslation();
  const heroHeight = useHeroHeight();
  return (
    <PageFrame title={t('printDetail.title')} backTestID="print-detail-back" testID="print-detail-skeleton">
      <PageContent>
        <View aria-busy aria-label={t('printerView.loading')} accessible role="progressbar" style={styles.blocks}>
          {showHero && <Skeleton height={heroHeight} radius={cornerRadius.xl} />}
          <Skeleton height={300} radius={cornerRadius.xl} />
          <Skeleton height={120} radius={cornerRadius.xl} />
        </View>
      </PageContent>
    </PageFrame>
  );
}

const styles = StyleSheet.create({ blocks: { gap: 12 } });
