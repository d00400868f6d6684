#pragma once
#include "games/party/suika/suika_table.h"
#include "platform/scene/scene_object.h"

class Label;
class Panel;
class SuikaObject;
class Widget;

// For developers: drops pieces of a row of the table into the box, and changes how heavy and how rough they are. What
// it drops counts like the player's own, so only development builds have it.
class TestPanel : public Component {
    COMPONENT(TestPanel)
public:
    static constexpr float RESIZE_TIME = 0.2f;  // seconds between two looks at a piece that rests
    static bool s_isAllowed;                    // in a development build

    void OnCreate() override;
    void OnFrame() override;

    // ---- Its controls
    void Toggle();
    void NextRow();
    void NextLayout();
    void Create();
    void AllCreate();
    void MassUp() { ChangeMass(10); }
    void MassDown() { ChangeMass(-10); }
    void FrictionUp() { ChangeFriction(0.01f); }
    void FrictionDown() { ChangeFriction(-0.01f); }

    void TestCreate(int tableid, glm::vec3 position);
    bool IsOpen() const;

    // ---- What the dropped pieces ask
    int GetUID() { return ++m_lastUID; }
    float GuideLine() const { return m_obj_EndGameGuide->LocalPosition().y; }
    std::vector<Ref<SuikaObject>> GetCrashObject(const SuikaObject& piece, float margin) const;
    Ref<SuikaObject> GetHighestStuckObject(const SuikaObject& piece) const;

private:
    Routine WaitForStart();
    Routine DropLayout(int layout);
    void ChangeMass(float by);
    void ChangeFriction(float by);
    void UpdateDisplay();
    void UpdateScrollNextSuika();
    void UpdateClipStick();

    int m_tableID = 1;
    int m_TestPug = 1;
    Ref<Panel> m_controls;
    Ref<Label> m_tablelabel, m_masslabel, m_friclabel, m_layoutLabel;
    Ref<SceneObject> m_create_Position, m_obj_CreateSuikaParent, m_obj_NextSuikaParent, m_obj_EndGameGuide;
    Ref<Widget> m_objLeftGuide, m_objRightGuide;
    Ref<SceneObject> m_stick;

    bool m_isLoadTable = false;  // the common start has been reached
    int m_lastUID = 0;
    std::vector<Ref<SuikaObject>> m_listSuikaObj;
    Ref<SuikaObject> m_obj_nextSuika, m_obj_nextPlaySuika;
};
