import { createContext, type ReactNode, use, useState } from 'react';
import { useStore } from 'zustand';
import { createStore, type StoreApi } from 'zustand/vanilla';

interface OpenCard {
  openId: string | null;
}

const createOpenCard = () => createStore<OpenCard>(() => ({ openId: null }));

const PrintCardGroupContext = createContext<StoreApi<OpenCard> | null>(null);

/** Of the cards inside, one at most is open. It stays so while others take the place of the cards. */
export function PrintCardGroup({ children }: { children: ReactNode }) {
  const [openCard] = useState(createOpenCard);
  return <PrintCardGroupContext value={openCard}>{children}</PrintCardGroupContext>;
}

/** Whether a card is open, and what opens and closes it. A card without a group or an id decides for itself. */
export function usePrintCardExpanded(groupId: string | null | undefined): [expanded: boolean, toggle: () => void] {
  const [ownCard] = useState(createOpenCard);
  const group = use(PrintCardGroupContext);
  const openCard = (groupId != null && group) || ownCard;
  const id = groupId ?? 'own';
  // only the card that opens or closes is drawn anew
  const isOpen = useStore(openCard, ({ openId }) => openId === id);
  return [isOpen, () => openCard.setState(({ openId }) => ({ openId: openId === id ? null : id }))];
}
