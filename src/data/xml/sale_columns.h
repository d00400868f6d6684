#pragma once

class SheetRow;
struct ItemInfo;

// What every item that is sold has: its texts, who may wear it, and its sale with the prices.
void SaleColumns(SheetRow& row, ItemInfo& item);
