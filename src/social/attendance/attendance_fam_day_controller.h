#pragma once
#include "platform/scene/scene_object.h"

class Label;
class RewardIcon;
class Sprite;
struct AttendanceFamInfo;

struct AttendanceFamDayData {
    int Day = 0;                   // from 1
    int ItemType = 0, ItemID = 0;  // no present without an ID
};

// A day of a fam's attendance, with its present.
class AttendanceFamDaySlot : public Component {
    COMPONENT(AttendanceFamDaySlot)
public:
    void Init(const AttendanceFamDayData& dayData, bool isStamp, bool isNow);
    void OnDisable() override;

private:
    Routine StampSoon();
    void ShowStamp(bool isStamped);

    Ref<RewardIcon> m_icon;
    Ref<SceneObject> m_stamp;
    Ref<Label> m_Label;
    Ref<Sprite> m_LabelBackground;
    bool m_isStamp = false;
};

// The four weeks. Days that the server or the table leaves out are blank.
class AttendanceFamDayController : public Component {
    COMPONENT(AttendanceFamDayController)
public:
    void ShowBoard(const AttendanceFamInfo& board, bool isNewStamp);
    void ShowSample(int famItem);  // what that item would bring

private:
    std::vector<Ref<AttendanceFamDaySlot>> Slots() const;
};
