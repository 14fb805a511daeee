/*
 * Draws the board cell by cell and reports a touched defect by its id. The defects come as a flat
 * list, which is indexed by position so that each cell finds its own with one lookup. Whether a
 * defect is cleared is decided outside; a cell itself holds only the short flash after a hit. Grid
 * and cells are memoized, so a render without new props stops here.
 */
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CrtText, glow } from './CrtText';
import { CRT_PALETTE } from './crtPalette';
import { DEFECT_LOOKS, type Defect, GRID_COLS, GRID_ROWS } from './gameRules';

/**
 * Exported because the cell size is worked out elsewhere and has to leave room for this border on
 * both sides.
 */
export const GRID_BORDER = 2;
const FLASH_MS = 150;

const ROWS = Array.from({ length: GRID_ROWS }, (_, row) => row);
const COLS = Array.from({ length: GRID_COLS }, (_, col) => col);
/**
 * Unique as long as col stays below GRID_COLS. With 8 columns, row 2 and col 3 give 2 * 8 + 3 =
 * 19.
 */
const cellKey = (row: number, col: number) => row * GRID_COLS + col;

interface GridProps {
  defects: readonly Defect[];
  onTapDefect: (id: number) => void;
  cellSize: number;
}

export const Grid = memo(function Grid({ defects, onTapDefect, cellSize }: GridProps) {
  // Should two defects share a cell, the later one in the list wins, and only that one can be seen
  // and tapped.
  const byCell = useMemo(() => new Map(defects.map((defect) => [cellKey(defect.row, defect.col), defect])), [defects]);
  return (
    <View style={styles.grid}>
      {ROWS.map((row) => (
        <View key={row} style={styles.row}>
          {COLS.map((col) => (
            <Cell key={col} defect={byCell.get(cellKey(row, col))} onTap={onTapDefect} size={cellSize} />
          ))}
        </View>
      ))}
    </View>
  );
});

interface CellProps {
  defect: Defect | undefined;
  onTap: (id: number) => void;
  size: number;
}

/** Answers when the finger comes down, and flashes for a moment. */
const Cell = memo(function Cell({ defect, onTap, size }: CellProps) {
  const [isHit, setIsHit] = useState(false);
  // Kept in a ref since a new timer is no reason to render.
  const flashEnd = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(flashEnd.current), []);

  const style = [styles.cell, { width: size, height: size }, isHit && styles.hit];
  // The style still carries the flash here, so it stays visible after the tapped defect is gone.
  if (!defect || defect.cleared) return <View style={style} />;

  const { id, kind } = defect;
  const { symbol, label, color } = DEFECT_LOOKS[kind];
  function hit() {
    setIsHit(true);
    onTap(id);
    // A second hit within 150 ms restarts the flash, which the first timer would otherwise cut
    // short.
    clearTimeout(flashEnd.current);
    flashEnd.current = setTimeout(() => setIsHit(false), FLASH_MS);
  }
  // A pressable takes one finger at a time, and this is played with two. The mouse of a browser is no touch.
  return (
    <View accessible role="button" aria-label={label} onTouchStart={hit} onPointerDown={hit} style={style}>
      <CrtText style={[{ fontSize: 0.48 * size, color }, glow(color, 6)]}>{symbol}</CrtText>
    </View>
  );
});

/**
 * The border of a cell lies inside its width and height, so it doesn't add to the size of the
 * board.
 */
const styles = StyleSheet.create({
  grid: { overflow: 'hidden', borderWidth: GRID_BORDER, borderColor: CRT_PALETTE.gridBorder, borderRadius: 2 },
  row: { flexDirection: 'row' },
  cell: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: CRT_PALETTE.cellBorder,
    backgroundColor: CRT_PALETTE.cell,
  },
  hit: { backgroundColor: CRT_PALETTE.cellHit },
});
