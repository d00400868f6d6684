#pragma once
#include "modes/meeting_types.h"
#include "platform/scene/scene_object.h"

class CharCtrl_Meeting;

// Who has chosen whom: an arrow from each of the six, one after the other.
class MeetingMode_Result : public Component {
    COMPONENT(MeetingMode_Result)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void SetPos(const std::vector<Ref<CharCtrl_Meeting>>& dancers);  // in the order of their roles; some may be none
    Routine PlayLine();
    void HideArrow();
    bool IsSelectMe(MeetingGenderType type) const;       // has chosen the player
    bool IsSelectSuccess(MeetingGenderType type) const;  // is chosen by their choice

private:
    void RecvMeetingInitComplete();
    void OnRecvSelectPartner(int slot, uint32_t uid);
    void RemoveUser(int slot);
    Routine DrawChoice(MeetingGenderType type, MeetingGenderType chosen);
    void MarkNoChoice(MeetingGenderType type);

    Ref<SceneObject> m_Line_Blue, m_Line_Red, m_Line_Fail;  // of men, of women, and of who has chosen nobody
    Ref<SceneObject> m_Dummy;
    std::vector<Ref<SceneObject>> m_DestroyObj;
    std::map<MeetingGenderType, MeetingGenderType> m_Data;  // by those who are still there
};
