/*
 * Registers two record types with STORED, each with the names of its fields.
 */
#include "core/rules/mode_records.h"

#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "data/tables/nrbf.h"

STORED(MODEINFO, void, ID, Sorting, QuickJoin, MODE, ChannelType, isTest, Icon_Large, Icon_Small, Icon_RoomList)
STORED(BGTextureInfo, void, id, mode, condition, assetname, version, path)
