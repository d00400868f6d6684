/*
 * Makes avatars out of the DJs and lends them to four spots, two for each door. A spot holds an
 * index into the list of avatars or FREE, and the methods share this assignment. CreateNpc comes
 * first, as it finds the places of the spots. Then a round fills the free spots, lets one side
 * walk and gesture, and frees spots with RemoveNpc for the next draw. Between uses avatars are
 * moved out of sight, and they are destroyed only with the component.
 */
#include "games/iq_tower/iq_tower_companions.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "games/iq_tower/tower_walk.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"

REFLECT(IQTowerCompanions, Component, FIELDS(tfNpcStartPoint, tfNpcEndPoint, npcSuccessEmotion, npcFailEmotion))

static int Any(size_t count) {
    // The result is used as an index, so count must not be 0; the callers look for that first.
    return Chance::Cosmetic().Int(0, int(count));
}

// ---- Who there is

Routine IQTowerCompanions::CreateNpc(int count) {
    constexpr glm::vec3 OUT_OF_SIGHT{-99999, 0, 0};
    for (size_t i = 0; i < m_spots.size(); ++i) {
        m_spots[i].start = tfNpcStartPoint->Child(i);
        m_spots[i].end = tfNpcEndPoint->Child(i);
    }
    std::vector<std::shared_ptr<UserInfo>> djs = BinaryDataReader::ReadDJInfo();
    while (int(npcs.size()) < count && !djs.empty()) {
        auto chosen = djs.begin() + Any(djs.size());
        std::shared_ptr<UserInfo> dj = *chosen;
        // Taken off the list, so nobody is drawn twice; the copy above keeps the DJ alive
        // afterwards.
        djs.erase(chosen);
        SceneObject& object = Scene::Create(dj->m_nickName);
        CharInfo& looks = object.Add<CharInfo>();
        looks.isNpc = true;
        // Listed before its looks have loaded, so OnDestroy also finds an avatar whose loading was
        // cut short.
        npcs.push_back(object.Add<CharCtrl>());
        CustomFunction::InputCharInfo(looks, *dj, false, false);
        co_await Within(LONGEST_WAIT, [avatar = Ref(looks)] { return !avatar->NowLoading(); });
        UIManager::Inst()->IncreaseProgress(dj->m_nickName);
        npcs.back()->Object().SetPosition(OUT_OF_SIGHT);
    }
}

void IQTowerCompanions::OnDestroy() {
    for (Ref<CharCtrl> npc : npcs)
        if (npc) Scene::Destroy(npc->Object());
}

Ref<CharCtrl> IQTowerCompanions::NpcOn(const Spot& spot) const {
    return spot.npc == FREE ? nullptr : npcs[size_t(spot.npc)];
}

// ---- Coming and going

// Where there are too few DJs, spots stay empty.
void IQTowerCompanions::ResetRandomNpc() {
    for (Spot& spot : m_spots) {
        if (spot.npc != FREE) continue;
        std::vector<int> idle;
        // With six avatars and spots that hold 0 and 4, the draw is among 1, 2, 3 and 5.
        for (int npc = 0; npc < int(npcs.size()); ++npc)
            if (std::ranges::find(m_spots, npc, &Spot::npc) == m_spots.end()) idle.push_back(npc);
        if (idle.empty()) return;
        // Noted at once, so the search for the next spot leaves this one out.
        spot.npc = idle[size_t(Any(idle.size()))];
        Ref<CharCtrl> npc = NpcOn(spot);
        npc->Object().SetRotation(spot.start->Rotation());
        npc->Object().SetPosition(spot.start->Position());
        npc->m_AniCtrl->PlayAni(AniState::IdleStart, false, true);
    }
}

void IQTowerCompanions::RemoveNpc(TowerDoor side) {
    constexpr glm::vec3 OUT_OF_SIGHT{0, -99999, 0};
    for (Spot& spot : SpotsOf(side)) {
        if (Ref<CharCtrl> npc = NpcOn(spot)) npc->Object().SetPosition(OUT_OF_SIGHT);
        spot.npc = FREE;
    }
}

// The outer one goes first.
void IQTowerCompanions::NpcMove(TowerDoor side) {
    constexpr float SOON = 0.4f, LATER = 1;
    std::span<Spot> spots = SpotsOf(side);
    for (size_t i = 0; i < spots.size(); ++i) {
        // Left sends spot 0 after 0.4 seconds and spot 1 after 1; Right sends spot 3 first and
        // then spot 2.
        bool isFirst = (i == 0) == (side == TowerDoor::Left);
        if (Ref<CharCtrl> npc = NpcOn(spots[i]))
            NpcMoveIn(isFirst ? SOON : LATER, npc, {spots[i].start->Position(), spots[i].end->Position()});
    }
}

Routine IQTowerCompanions::NpcMoveIn(float delayTime, Ref<CharCtrl> npc, std::vector<glm::vec3> movePoints) {
    co_await Seconds(delayTime);
    co_await TowerWalk::Along(npc, movePoints);
}

// ---- What they think of it

void IQTowerCompanions::NpcEndEmotion(TowerDoor side, Mood mood) {
    constexpr int TWICE = 2;
    const std::vector<std::string>& gestures = mood == Mood::Glad ? npcSuccessEmotion : npcFailEmotion;
    // Drawn once for the door, so both make the same gesture.
    std::string gesture = gestures.empty() ? "" : gestures[size_t(Any(gestures.size()))];
    std::span<Spot> spots = SpotsOf(side);
    for (size_t i = 0; i < spots.size(); ++i) {
        Ref<CharCtrl> npc = NpcOn(spots[i]);
        if (!npc) continue;
        if (mood == Mood::Shocked)
            INpcEndEmotion(npc, i == 0 ? "Bigfail_L" : "Bigfail_R", 1);
        else
            INpcEndEmotion(npc, gesture, TWICE);
    }
}

Routine IQTowerCompanions::INpcEndEmotion(Ref<CharCtrl> npc, std::string emotionName, int loopCount) {
    constexpr float WHOLE = 1;
    for (int i = 0; i < loopCount; ++i) {
        npc->m_AniCtrl->PlayEmotion(emotionName, -1, WHOLE);
        // Each gesture must end before the next begins, or the repeat would cut it off.
        co_await Until([npc] { return npc->m_AniCtrl->isEndEmotion; });
    }
}
