/*
 * Brings the items up to date without reloading the list: it goes from each cell to its row and
 * refreshes those children that are items, skipping cells that are still empty.
 */
#include "Toolkit/PbTableView.h"

void PbTableView::refreshCells()
{
    for (const Ref<ListCell>& cell : cells()) {
        if (cell->children().empty())
            continue;
        const Ref<Node> row = cell->children().front();
        for (const Ref<Node>& item : row->heldChildren())
            if (auto* tableItem = dynamic_cast<PbTableItem*>(item.get()))
                tableItem->refreshStatus();
    }
}
