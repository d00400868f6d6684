/*
 * Feeds the event quests into a wrapping list. EventTap hands over the filter and the quests;
 * EventListWrap sorts them and, while enabled, rebuilds its list at each OnUpdateEventWindow
 * event. InitItem then fills a row from the sorted list or hides it.
 */
#include "lobby/events/event_tap.h"

#include "events/event_hub.h"
#include "lobby/events/event_slot.h"
#include "social/quests/quest_manager.h"

REFLECT(EventListWrap, CustomWrap)
REFLECT(EventTap, QuestTap, FIELDS(m_ListWrap))

void EventListWrap::OnEnable() {
    EventHub::OnUpdateEventWindow.Add(this, &EventListWrap::UpdateList);
}

void EventListWrap::OnDisable() {
    EventHub::OnUpdateEventWindow.Remove(this, &EventListWrap::UpdateList);
}

void EventListWrap::SetItemInfo(const QuestTap::Quests& quests) {
    m_ItemInfo = QuestTap::SortList(quests, !m_isFilterComplete);
    SetRange(-std::max(int(quests.size()), QuestTap::ROWS_WITHOUT_SCROLLING), 0);
    SetScrollable(int(m_ItemInfo.size()) > QuestTap::ROWS_WITHOUT_SCROLLING);
    Reset();
}

void EventListWrap::UpdateList() {
    m_ItemInfo = QuestTap::SortList(QuestManager::Inst()->GetEventList(), !m_isFilterComplete);
    Reset();
}

void EventListWrap::InitItem(SceneObject& row, int, int realIndex) {
    // Real indexes run downward from 0, so -3 stands for the fourth quest; an index past the end
    // of the filtered list hides its row.
    auto index = size_t(-realIndex);
    row.SetName(std::to_string(-realIndex));
    Ref<EventSlot> slot = row.Get<EventSlot>();
    index < m_ItemInfo.size() ? slot->SetInfo(m_ItemInfo[index]) : slot->Hide();
}

void EventTap::Refill() {
    // SetItemInfo filters by this flag, so it must be set first.
    m_ListWrap->SetFilterComplete(!m_isViewAll);
    m_ListWrap->SetItemInfo(QuestManager::Inst()->GetEventList());
}
