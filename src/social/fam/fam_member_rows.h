#pragma once
#include "core/widgets/custom_wrap.h"
#include "platform/scene/scene_object.h"
#include "social/fam/fam_info.h"

class Button;
class Label;
class Sprite;
class Widget;

// A member in a list: who it is, and when they were last there.
class FamMemberRow : public Component {
    COMPONENT(FamMemberRow)
public:
    virtual void SetInfo(const FamMemberInfo& info);
    void SetOff();  // blank
    // To the day, or for whom it matters to the minute.
    static std::string LastSeen(const FamMemberInfo& member, bool isExact);

protected:
    FamMemberInfo m_Info;

private:
    bool m_isExact = false;
    Ref<Widget> m_Widget;
    Ref<Sprite> m_Gender, m_Grade;
    Ref<Label> m_Name, m_Point, m_Time;
};

// Everybody of the fam that is shown: who is online first, then by grade and points.
class FamMemberListWrap : public CustomWrap {
    COMPONENT(FamMemberListWrap)
public:
    void OnStart() override;
    void OnEnable() override;
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;
    void Refresh();

private:
    void Sorting();

    int m_ScrollMinCount = 7;  // so many fit without scrolling
};

// ---- In the fam's window

class FamMemberItem : public FamMemberRow {
    COMPONENT(FamMemberItem)
public:
    void SetInfo(const FamMemberInfo& info) override;
    void Preview();
    void Ban() { AskToBan(); }
    void Rating() { AskToRate(); }
    void Mail();
    void Together();  // goes where the member is

private:
    void EditMode();
    Routine AskToBan();
    Routine AskToRate();

    Ref<SceneObject> m_Ban, m_Together, m_Mail;
    Ref<Button> m_RatingButton;
};
