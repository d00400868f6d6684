#pragma once
#include "core/widgets/custom_button_single.h"
#include "lobby/login/font_type.h"
#include "platform/ui/input_field.h"

// Gives the label on its object one of the game's fonts. Where that isn't built in, the language's own stands in.
class UILabel_Custom : public Component {
    COMPONENT(UILabel_Custom)
public:
    static std::string GetPath(FONTTYPE font);
    void OnCreate() override { GiveFont(); }
    void OnStart() override { GiveFont(); }  // to a label that has come later

private:
    void GiveFont();

    FONTTYPE m_Font = FONTTYPE::ARLRDBD;
    bool m_isGiven = false;
};

// The same for a drop-down list, which always gets the usual font.
class UIPopupList_Custom : public Component {
    COMPONENT(UIPopupList_Custom)
public:
    static std::string GetPath(FONTTYPE) { return UILabel_Custom::GetPath(FONTTYPE::NanumGothic); }
    void OnCreate() override;

private:
    FONTTYPE m_font = FONTTYPE::ARLRDBD;
};

class UIInput_Custom : public InputField {
    COMPONENT(UIInput_Custom)
public:
    bool keepKeyboardOn = false;
};

// A button that also tells when it is first dragged.
class CustomButtonSingle_Drag : public CustomButtonSingle {
    COMPONENT(CustomButtonSingle_Drag)
public:
    void OnDrag(glm::vec2 delta);
    void AddDragEvent(Call call) { m_DragEvent = std::move(call); }  // for one drag
    void DeleteDragEvent() { m_DragEvent = {}; }

private:
    Call m_DragEvent;
};
