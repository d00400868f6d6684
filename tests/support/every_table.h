#pragma once
#include "support/table_bundle.h"

// Rows for every table that the client loads, but for the three merged catalogues.
void AddEveryTable(TableBundle& bundle, int rows);

// Leaves the client without any table.
void ClearTables();
