#pragma once
#include "core/popups/popup_base.h"
#include "core/screens/soft_key.h"

class Button;
class Label;
struct MailItemInfo;

// Somebody proposes to the player. Whatever closes it but Yes is a no.
class CouplePopup : public Popup_Base {
    COMPONENT(CouplePopup)
public:
    void SetText(const std::string& text);
    void Yes();
    void No() { Answer(false); }

private:
    void OnClosePopup() override { No(); }
    void Answer(bool isYes);

    Ref<Label> m_Substance;
};

// The two ways to part: at once, which takes a farewell letter, or with the partner's consent.
class BreakupPopup : public Popup_Base {
    COMPONENT(BreakupPopup)
public:
    void OnCreate() override;
    Routine BreakupNotify();
    Routine BreakupSuggest();
    void Close();

private:
    void OnClosePopup() override { Close(); }
    Routine ShowWhenKnown();

    Ref<Label> MessageLabel;
    Ref<Button> SuggestButton;
};

// The two letters that only couples get: the partner wants to part, or has parted.
class CoupleMailPopup : public Popup_Base, public IBack {
    COMPONENT(CoupleMailPopup)
public:
    void OnCreate() override { Close(); }
    void Open(std::shared_ptr<MailItemInfo> info);
    void Accept();
    void Refuse();  // the letter stays, and can still be agreed to
    void Delete();
    void Close() { Object().SetActive(false); }
    bool BackClose() override;

private:
    void OnClosePopup() override { Close(); }

    Ref<Label> TextLabel;
    Ref<SceneObject> DeleteButton, YesButton, NoButton, CloseButton;
    std::shared_ptr<MailItemInfo> m_info;
};
