/*
 * Fills two scrolling lists, mails one to a row and rooms two to a row. Each class keeps its
 * entries in a vector and gives CustomWrap a range of row numbers that runs from 0 downwards;
 * InitItem turns such a number back into an index. Setting mails also asks for a reload, while
 * after SetRoomInfo the caller has to do that.
 */
#include "core/widgets/list_wraps.h"

#include "lobby/rooms/room_container.h"
#include "lobby/rooms/room_info.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "social/mail/mail_list.h"

REFLECT(MailListWrap, CustomWrap)
REFLECT(RoomListWrap, CustomWrap)

static int RowsFor(size_t count, int perRow) {
    // Rounds up: five rooms at two a row give (5 + 1) / 2 = 3 rows.
    return (int(count) + perRow - 1) / perRow;
}

// ---- Mails

void MailListWrap::OnCreate() {
    CustomWrap::OnCreate();
    m_Scroll = Object().Get<Panel>();
}

void MailListWrap::SetItemInfo(Mails mails) {
    int count = int(mails.size());
    m_ItemInfoList = std::move(mails);
    // Seven mails give the range -6 to 0. With five or fewer it still reaches -4, and InitItem
    // disables the rows that have no mail.
    SetRange(std::min(-m_ScrollMinCount, 1 - count), 0);
    if (!m_scroll) return;
    SetScrollable(count > m_ScrollMinCount);
    Reset();
}

void MailListWrap::Reset() {
    // Calls made while a reload is waiting are folded into it. It reads the list at the end of the
    // frame, so the last one set counts.
    if (Object().IsActive() && !m_reloading.IsRunning()) m_reloading = ReLoadLater();
}

Routine MailListWrap::ReLoadLater() {
    co_await EndOfFrame();
    ReLoad();
}

void MailListWrap::InitItem(SceneObject& row, int, int realIndex) {
    // Row -3 shows mail 3. A positive row number would become a huge size_t and fail the bounds
    // check as well.
    size_t index = size_t(-realIndex);
    Ref<MailItem> item = row.Get<MailItem>();
    index < m_ItemInfoList.size() ? item->Init(m_ItemInfoList[index]) : item->DisableItem();
}

void MailListWrap::SetItemInfo(int64_t uniqueID) {
    for (Ref<MailItem> item : Object().GetAllInChildren<MailItem>(true))
        if (item->GetItem(uniqueID)) return;
}

// ---- Rooms

void RoomListWrap::OnCreate() {
    CustomWrap::OnCreate();
    m_scroll = Object().GetInParents<ScrollView>(true);
    if (!m_scroll) return;
    m_ScrollTR = m_scroll->Object();
    m_ScrollPanel = m_scroll->GetPanel();
}

// Lower numbers come first. A waiting room gets 3, or 4 if its m_WRType is 0; the others get 5 or
// 6 in the same way.
static int RoomGroup(const RoomInfo& room) {
    if (room.m_IsQuickMenu) return 0;
    if (room.m_isPackageShopMenu) return 1;
    if (room.m_isMeetingRoomMenu || room.m_isRotationModeMenu) return 2;
    return (room.m_isWait ? 3 : 5) + (room.m_WRType == 0);
}

RoomListWrap::Rooms RoomListWrap::SortRoomList(const Rooms& rooms) {
    Rooms sorted = rooms;
    std::ranges::stable_sort(sorted, {}, [](const auto& room) { return RoomGroup(*room); });
    return sorted;
}

void RoomListWrap::SetRoomInfo(const Rooms& rooms) {
    m_RoomInfo = SortRoomList(rooms);
    // Ten rooms give -5 to 0, six rows of which the last is empty. There are never fewer than four
    // rows.
    SetRange(std::min(-RowsFor(rooms.size(), 2), -3), 0);
    SetScrollable(int(rooms.size()) > m_SclollMinCount);
}

void RoomListWrap::InitItem(SceneObject& row, int, int realIndex) {
    row.SetName(std::to_string(-2 * realIndex));
    // Row -2 shows rooms 4 and 5. An index past the end gives nullptr, so an odd number of rooms
    // leaves the second tile of its last row without one.
    auto roomAt = [this](int index) { return size_t(index) < m_RoomInfo.size() ? m_RoomInfo[index] : nullptr; };
    if (Ref<RoomContainer> tiles = row.Get<RoomContainer>())
        tiles->SetInfo(roomAt(-2 * realIndex), roomAt(1 - 2 * realIndex));
}

int RoomListWrap::GetBottom() const {
    int y = m_ScrollTR ? int(std::lrint(m_ScrollTR->LocalPosition().y)) : 0;
    // At the top this gives 4, the first room of the third row; scrolled down by one row it gives
    // 6.
    return 2 * ((y + 2 * ItemSize()) / ItemSize());
}

void RoomListWrap::ScrollTo(float y, float clipY) {
    if (!m_ScrollTR || !m_ScrollPanel) return;
    glm::vec3 position = m_ScrollTR->LocalPosition();
    m_ScrollTR->SetLocalPosition({position.x, y, position.z});
    m_ScrollPanel->SetClipOffset({m_ScrollPanel->ClipOffset().x, clipY});
}

void RoomListWrap::ScrollUp() {
    if (!m_ScrollTR || !m_ScrollPanel) return;
    float row = float(ItemSize());
    // The content's y and the clip offset run against each other and both end at 0, the top.
    // Changing only one would move the view away from the rows.
    ScrollTo(std::max(m_ScrollTR->LocalPosition().y - row, 0.f), std::min(m_ScrollPanel->ClipOffset().y + row, 0.f));
}

void RoomListWrap::ScrollTop() {
    ScrollTo(0, 0);
}
