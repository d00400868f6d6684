/*
 * Keeps the row of slots under one tab in step with the emotes the tab may hold. Enabling the
 * object rebuilds or updates the row from EmoteChoice, and count changes from the event hub
 * relabel or remove slots in between. On the bookmarks tab the positions of the slots are what the
 * stored order is taken from. While a row springs back to its start, the picker is told to refuse
 * a change of tab.
 */
#include "room/emotes/picker/emotion_tap.h"

#include "app/player_prefs_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "room/emotes/picker/emote_choice.h"
#include "room/emotes/picker/emotion_slot.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/room_records.h"

REFLECT(EmotionTap, Component, FIELDS(m_EmotionType, m_Sample, m_Grid, m_EmptyHint))

void EmotionTap::OnCreate() {
    EventHub::OnChangeEmotionCount.Add(this, &EmotionTap::ChangeCount);
}

void EmotionTap::OnDisable() {
    // The row can be hidden before SpringBack reaches its last line, and the picker would then go
    // on refusing other tabs.
    EmotionUI::LetTabsWait(false);
}

// ---- The slots

void EmotionTap::UpdateList() {
    using enum EMOTION_TYPE;
    EmotionManager::Emotions emotes = EmoteChoice::OfTab(m_EmotionType);
    // Where the order tells something it is made anew; elsewhere slots keep their places.
    bool isOrdered = m_EmotionType == USE || m_EmotionType == BOOKMARK || m_EmotionType == PET;
    // If the row shows A, B, C and the tab now holds B, C, D, then A goes, B and C are refreshed
    // and struck from the list, and the remaining D is added at the end.
    RemoveWhere([&](const EmotionSlot& slot) { return isOrdered || !std::ranges::count(emotes, slot.GetInfo()); });
    for (Ref<EmotionSlot> slot : m_EmotionList) {
        slot->UpdateItem();
        std::erase(emotes, slot->GetInfo());
    }
    for (const Emotion& emote : emotes) Add(emote);
    LayOut();
    m_WaitSpring.Stop();
    if (m_EmotionType == BOOKMARK || m_EmotionType == SPECIAL) m_WaitSpring = SpringBack();
}

// The bookmarks' grid sorts by these names.
void EmotionTap::Add(Emotion emote) {
    SceneObject& object = Scene::Copy(*m_Sample, m_Grid->Object());
    size_t place = m_EmotionList.size();
    // Place 9 becomes "A9", 10 becomes "B0" and 12 "B2". Plain numbers would sort wrongly as text,
    // with "10" ahead of "9".
    object.SetName({char('A' + place / 10), char('0' + place % 10)});
    m_EmotionList.push_back(object.Get<EmotionSlot>());
    m_EmotionList.back()->SetEmotion(std::move(emote), m_EmotionType);
}

void EmotionTap::RemoveWhere(const std::function<bool(const EmotionSlot&)>& isGone) {
    size_t removed = std::erase_if(m_EmotionList, [&](Ref<EmotionSlot> slot) {
        if (!isGone(*slot)) return false;
        // Hidden at once, so it is out of sight whenever the destruction takes effect.
        slot->Object().SetActive(false);
        Scene::Destroy(slot->Object());
        return true;
    });
    // A row that has become shorter could otherwise stay scrolled past its end.
    if (removed > 0) ScrollBack();
}

void EmotionTap::ChangeCount(int emotionID, int count) {
    auto isCounted = [&](const EmotionSlot& slot) {
        // Poses are left out because their use depends on an owned item and not on a count.
        return slot.GetInfo()->ID == emotionID && !EmoteChoice::IsPose(*slot.GetInfo());
    };
    for (Ref<EmotionSlot> slot : m_EmotionList)
        if (isCounted(*slot)) slot->ChangeCount(count);
    if (count >= 1 || m_EmotionType == EMOTION_TYPE::SHOP) return;
    RemoveWhere(isCounted);
    LayOut();
}

void EmotionTap::LayOut() const {
    m_Grid->Reposition();
    m_EmptyHint->SetActive(m_EmotionList.empty());
    Object().Get<ScrollView>()->InvalidateBounds();
    ScrollLock();
}

// ---- Order and scrolling

void EmotionTap::SaveBookMark() const {
    if (m_EmotionType != EMOTION_TYPE::BOOKMARK) return;
    std::vector<Ref<EmotionSlot>> slots = m_EmotionList;
    std::ranges::stable_sort(slots, {}, [](Ref<EmotionSlot> slot) { return slot->Object().LocalPosition().x; });
    std::vector<int> ids = PlayerPrefsManager::BookMarkEmotionList({}).value_or(std::vector<int>()), shown;
    // A slot whose star was just taken off is still in the row, but its id is no longer stored and
    // must not come back.
    for (Ref<EmotionSlot> slot : slots)
        if (std::ranges::count(ids, slot->GetInfo()->ID)) shown.push_back(slot->GetInfo()->ID);
    // A star whose emote can't be had just now keeps its place.
    auto next = shown.begin();
    // With 5, 8, 3, 9 stored, 8 not in the row and the slots standing as 9, 5, 3, the result is 9,
    // 8, 5, 3. The stored ids must be free of repeats, or next would run past the end of shown.
    for (int& id : ids)
        if (std::ranges::count(shown, id)) id = *next++;
    PlayerPrefsManager::BookMarkEmotionList(ids);
}

void EmotionTap::ScrollLock() const {
    constexpr size_t SLOTS_IN_SIGHT = 4;
    for (Ref<EmotionSlot> slot : m_EmotionList) slot->LetScroll(m_EmotionList.size() > SLOTS_IN_SIGHT);
}

void EmotionTap::ScrollBack() const {
    Object().SetLocalPosition(glm::vec3(0));
    // Position and clip offset belong together: resetting just one would shift the visible window
    // against the slots.
    Object().Get<Panel>()->SetClipOffset({0, 0});
}

bool EmotionTap::SptingEnable() const {
    return Object().Get<ScrollView>()->IsSpringing();
}

Routine EmotionTap::SpringBack() {
    constexpr float PAUSE = 0.5f, STRENGTH = 16, LONGEST_WAY = 1;
    EmotionUI::LetTabsWait(true);
    co_await Seconds(PAUSE);
    SpringPanel::Begin(Object(), glm::vec3(0), STRENGTH);
    // The wait has a limit, so a spring that doesn't settle can't block the tabs for good.
    co_await Within(LONGEST_WAY, [this] { return !SptingEnable(); });
    EmotionUI::LetTabsWait(false);
}
