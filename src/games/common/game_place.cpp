/*
 * Finds the table row of a place and loads a copy of the stage it names.
 */
#include "games/common/game_place.h"

#include "core/tables/table_manager.h"
#include "core/waiting/waits.h"
#include "games/game_records.h"
#include "platform/scene/scene_object.h"

Awaitable<Ref<SceneObject>> LoadPlace(GamePlace place) {
    std::shared_ptr<IQTOERINFO> row = TableManager::m_IQTowerTable.get(int(place));
    if (row) return LoadCopyOf(row->StageInfo);
    // Ready at once with an empty reference, so that whoever awaits it goes on instead of waiting
    // forever.
    return {[] { return true; }, [] { return Ref<SceneObject>(); }};
}
