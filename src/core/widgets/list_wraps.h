#pragma once
#include "core/widgets/custom_wrap.h"

class ScrollView;
struct MailItemInfo;
struct RoomInfo;

class MailListWrap : public CustomWrap {
    COMPONENT(MailListWrap)
public:
    using Mails = std::vector<std::shared_ptr<MailItemInfo>>;

    void OnCreate() override;
    void SetItemInfo(Mails mails);
    void SetItemInfo(int64_t uniqueID);  // that mail has changed
    void Reset() override;
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    Routine ReLoadLater();

    Mails m_ItemInfoList;
    Routine m_reloading;
    int m_ScrollMinCount = 4;
};

// The lobby's rooms, two in a row, and before them the menus that stand in the list.
class RoomListWrap : public CustomWrap {
    COMPONENT(RoomListWrap)
public:
    using Rooms = std::vector<std::shared_ptr<RoomInfo>>;

    void OnCreate() override;
    void SetRoomInfo(const Rooms& rooms);  // Reset shows them
    const Rooms& RoomInfos() const { return m_RoomInfo; }
    // Menus, then waiting rooms, then those that play; within each group as they came.
    static Rooms SortRoomList(const Rooms& rooms);
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

    int GetBottom() const;  // the first room of the last row in view
    void ScrollUp();        // by one row
    void ScrollTop();

private:
    void ScrollTo(float y, float clipY);

    Rooms m_RoomInfo;
    int m_SclollMinCount = 4;
    Ref<SceneObject> m_ScrollTR;
    Ref<Panel> m_ScrollPanel;
};
