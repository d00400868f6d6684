/*
 * Chooses a grave stone by the dancer's figure and has the dancer's renderer load it as the object
 * to transform into.
 */
#include "modes/boss/grave_stone.h"

#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

void PrepareGraveStone(CharCtrl_Ingame& dancer, GraveStones stones) {
    using enum FIGURE;
    FIGURE figure = dancer.m_Figure;
    bool isMan = figure == M1 || figure == M3 || figure == M4, isWoman = figure == F2 || figure == F3 || figure == F4;
    // A figure outside the six listed above gets no stone; nor does one whose set isn't in the
    // table.
    if (!isMan && !isWoman) return;
    const SetInfo* stone = ItemManager::Item()->GetSetItem(isMan ? stones.ofMen : stones.ofWomen);
    if (stone) dancer.m_Info->GetCharRnd()->SetTransformObj(stone->ABInfo, true);
}
