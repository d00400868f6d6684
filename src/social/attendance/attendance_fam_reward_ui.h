#pragma once
#include "platform/scene/scene_object.h"

class AttendanceFamDayController;
class AttendanceFamDragPanel;
class CharacterWindowUI_Slide;
class Label;
enum class FIGURE : int;
struct Notice_Attendance;

// A fam's four weeks of attendance: its presents and stamps, and an avatar in looks that fit them. It shares its tabs
// with the player's own card, AttendanceRewardUI, which loads it hidden; one of the two is shown, and they close
// together.
class AttendanceFamRewardUI : public Component {
    COMPONENT(AttendanceFamRewardUI)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void Show();             // in place of the card
    void Init(int famItem);  // what that item of the fam's shop would bring
    void ChangeEquipItem(const Notice_Attendance& notice);
    bool CharLoading() const;

    void OnClickChangeBody();
    void OnClickTab(Ref<SceneObject> tab);
    void ClickHelp();
    void Close();

private:
    Routine OpenOwnBoard();
    void ShowAvatar();
    void Dress();

    Ref<AttendanceFamDayController> m_dayController;
    Ref<AttendanceFamDragPanel> m_dragPanel;
    Ref<CharacterWindowUI_Slide> m_characterwindowsUI_slide;
    Ref<SceneObject> m_objTab, m_objHelp;
    Ref<Label> m_labelFamName, m_lableLookName;
    FIGURE m_figure{};
    Routine m_opening;
    bool m_inLoadComplete = false;
};
