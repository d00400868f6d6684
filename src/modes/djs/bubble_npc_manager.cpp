/*
 * Remembers the DJs' scores from judgements and turns them into result rows on request. Each
 * judgement replaces the whole map, so the rows reflect the last one that was taken in. GetSlot is
 * separate from this: it looks a user up among the dancers.
 */
#include "modes/djs/bubble_npc_manager.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/team/judged_player.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(Bubble_NPC_Manager, Component)

Ref<Bubble_NPC_Manager> Bubble_NPC_Manager::Inst() {
    return Scene::FindFirst<Bubble_NPC_Manager>();
}

void Bubble_NPC_Manager::OnCreate() {
    EventHub::OnRecvScore_TS.Add(this, &Bubble_NPC_Manager::RecvScore_TS);
}

int Bubble_NPC_Manager::GetSlot(uint32_t uid, bool isNpc) {
    // A DJ's uid is stored as the complement of its number, so DJ 3 is sought as ~3. The m_isNPC
    // test keeps players and DJs apart.
    if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find())
        for (const auto& user : dancers->Info())
            if (user->m_isNPC == isNpc && user->m_UID == (isNpc ? ~uid : uid)) return user->m_SlotNum;
    return -1;
}

void Bubble_NPC_Manager::RecvScore_TS(bool, const std::vector<JudgedPlayer>& players) {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    if (!dancers) return Log::Error("IngameMananger NotFind");
    // Cleared first, so that a DJ missing from this judgement doesn't keep an old score. Without
    // dancers the method has already returned and the old scores stay.
    m_dicNPCScore.clear();
    for (const auto& user : dancers->Info())
        for (const JudgedPlayer& player : players)
            if (user->m_isNPC && player.slot == user->m_SlotNum) m_dicNPCScore[player.slot] = player.score;
}

ResultRows Bubble_NPC_Manager::GetNPCResultData() const {
    ResultRows rows;
    for (auto [slot, score] : m_dicNPCScore) {
        ResultSlot& row = *rows.emplace_back(std::make_shared<ResultSlot>());
        row.Slot = slot;
        row.Score = score;
        row.Level = ResultSlot::NPC_LEVEL;
    }
    // The map runs by slot and the sort is stable, so equal scores stay in slot order: 500, 900
    // and 500 in slots 10 to 12 give 11, 10, 12. They still get ranks 1, 2 and 3.
    std::ranges::stable_sort(rows, std::greater(), &ResultSlot::Score);
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->Rank = int(i) + 1;
    return rows;
}
