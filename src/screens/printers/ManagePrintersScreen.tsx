import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useMemo, useState } from 'react';
import { ActivityIndicator } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { setHiddenPrinters, useHiddenPrinters } from '../../printer/choice/hiddenPrinters';
import { usePrinterLabels, usePrinters } from '../../printer/choice/printersQuery';
import { splitByGroup } from '../../printer/groups/groupSplit';
import { PrinterGroupChecklist } from '../../printer/groups/PrinterGroupChecklist';
import { otherGroupsOf, useAdministeredGroups, useRemovePrinter } from '../../printer/groups/useRemovePrinter';
import { UnansweredError } from '../../session/askAnew';
import { useGroups } from '../../skyhub/groups';
import { AnalyticsEvent, trackEvent } from '../../telemetry/analytics';
import { GROUPS_REQUEST, PRINTERS_REQUEST, useScreenLoad } from '../../telemetry/screenLoad';
import { FailedState } from '../../ui/FailedState';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { PageContent, PageFrame } from '../../ui/page/PageFrame';
import { type PendingConfirmation, PendingConfirmTray } from '../../ui/popup/PendingConfirmTray';
import { RoundIconButton } from '../../ui/RoundIconButton';
import { SettingsGroup } from '../../ui/settings/SettingsGroup';
import { useThemeColors } from '../../ui/theme/themeStore';
import { useToast } from '../../ui/toast/toast';

const LOAD_PHASES = { printers: PRINTERS_REQUEST, groups: GROUPS_REQUEST };
const NO_GROUPS: readonly never[] = [];
/** Whom a removal concerns is not to be an hour old. */
const GROUPS_FRESH_MS = 30_000;

/** Which printers the app shows, by group, and the way to take one out of a group. */
export function ManagePrintersScreen() {
  const { t } = useTranslation();
  const { accent, background, text } = useThemeColors();
  const navigation = useNavigation();
  const printers = usePrinters();
  const groups = useGroups(GROUPS_FRESH_MS);
  const label = usePrinterLabels();
  const hidden = useHiddenPrinters();
  const [pending, setPending] = useState<PendingConfirmation | null>(null);

  const split = useMemo(() => {
    const flags = Object.fromEntries(printers.data?.map(({ serial }) => [serial, !hidden.has(serial)]) ?? []);
    return splitByGroup({ printers: flags }, groups.data ?? NO_GROUPS, label);
  }, [groups.data, hidden, label, printers.data]);

  const administered = useAdministeredGroups();
  const removal = useRemoval(label);

  useScreenLoad('manage_printers', {
    active: useIsFocused(),
    ready: Boolean(printers.data && groups.data) && !printers.isFetching && !groups.isFetching,
    empty: printers.data?.length === 0,
    failReason: (printers.isError && !printers.data) || (groups.isError && !groups.data) ? 'load_failed' : null,
    cachedContent: Boolean(printers.data && groups.data),
    phases: LOAD_PHASES,
  });

  return (
    <PageFrame
      title={t('manage.showHideTitle')}
      backTestID="manage-printers-back"
      actions={
        <RoundIconButton
          accessibilityLabel={t('printersSheet.addPrinter')}
          icon={<VelmarinIcon name={Icon.Plus} size={24} color={background} />}
          onPress={() => navigation.navigate('QRPairing')}
          style={{ backgroundColor: text }}
          testID="manage-printers-add-button"
        />
      }
    >
      <PageContent>
        {/* without a network the groups may stay unknown; the printers can be shown and hidden all the same */}
        {printers.isPending || groups.isLoading ? (
          <ActivityIndicator
            accessibilityLabel={t('printerView.loading')}
            color={accent}
            size="large"
            testID="manage-printers-loading"
          />
        ) : printers.isLoadingError ? (
          <FailedState
            isRetrying={printers.isFetching}
            onRetry={() => void printers.refetch()}
            name="manage-printers"
          />
        ) : (
          <SettingsGroup title={t('manage.groupsAndPrinters')}>
            <PrinterGroupChecklist
              split={split}
              label={label}
              onTogglePrinter={setShown}
              onToggleGroup={setAllShown}
              remove={{
                label: t('manage.removePrinter'),
                enabled: (_serial, groupId) => administered.has(groupId),
                onPress: (serial, groupId) => setPending(removal({ serial, groupId })),
              }}
              emptyText={t('printersSheet.noPrintersFound')}
              testIDPrefix="manage"
            />
          </SettingsGroup>
        )}
      </PageContent>
      <PendingConfirmTray pending={pending} onDone={() => setPending(null)} />
    </PageFrame>
  );
}

const setShown = (serial: string, isShown: boolean) => setAllShown([serial], isShown);
const setAllShown = (serials: string[], isShown: boolean) => void setHiddenPrinters(serials, !isShown);

/** Gives the question that has to be answered before a printer leaves its group. */
function useRemoval(label: (serial: string) => string) {
  const { t } = useTranslation();
  const { showToast } = useToast();
  const { data: groups } = useGroups();
  const { mutateAsync: removePrinter } = useRemovePrinter();

  return (removed: { serial: string; groupId: string }): PendingConfirmation => {
    const { serial, groupId } = removed;
    const name = label(serial);
    const { name: group = '', memberships = [] } = groups?.find(({ id }) => id === groupId) ?? {};
    const isKept = otherGroupsOf(groups, removed).length > 0;
    const question = isKept
      ? t('confirmation.removeFromGroupMessage', { name, group })
      : t('confirmation.removePrinterMessage', { name });
    const hasOtherMembers = memberships.length > 1;
    return {
      type: 'dangerous',
      operationName: t('confirmation.removePrinter'),
      confirmationText: hasOtherMembers
        ? `${question}\n\n${t('confirmation.removeForMembersMessage', { group })}`
        : question,
      async run() {
        try {
          await removePrinter(removed);
        } catch (error) {
          // the client of the queries has reported it
          const isUnanswered = error instanceof UnansweredError;
          const message = t(isUnanswered ? 'manage.removePrinterUnanswered' : 'manage.removePrinterFailed', { name });
          showToast({ variant: 'error', message });
          return;
        }
        // one that is added again later is to be seen
        if (!isKept) void setHiddenPrinters([serial], false);
        trackEvent(AnalyticsEvent.PrinterRemove, { printer: serial, group: groupId });
        showToast({
          variant: 'success',
          message: isKept ? t('manage.removedFromGroup', { name, group }) : t('manage.removedPrinter', { name }),
        });
      },
    };
  };
}
