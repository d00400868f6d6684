#pragma once
#include "core/widgets/slide_window.h"
#include "net/request/last_sent.h"
#include "platform/ui/button.h"
#include "social/couple/couple_data.h"

class CoupleItemBrowser;
class InputField;
class Introduction;
class Label;
class Panel;
class ProgressBar;
class Sprite;

// A couple's page: who the two are, what they have made of it, their guest book, and for themselves their talk. It
// shows the couple that was asked for last when it comes, and keeps to it.
class CoupleUI : public SlideWindow {
    COMPONENT(CoupleUI)
public:
    CoupleUI() : SlideWindow(MenuState::COUPLE_UI, FULL) {}
    void OnStart() override;
    void Close() override;

    const CoupleData& Data() const { return *m_data; }
    bool IsAnotherCouple() const { return m_anotherCouple; }
    void EquipCoupleItem(COUPLE_TYPE type, uint32_t itemID);

    // ---- Its buttons and fields
    void CoupleTap() { Select(0); }
    void GuestBookTap() { Select(1); }
    void CoupleTalkTap() { Select(2); }
    void SendGuestBook();
    void SendCoupleTalk();
    void SendCoupleData();  // the introduction
    void SendLetter();
    void DoBreakup();
    void OpenHelpPopup();
    void CloseHelpPopup();

private:
    Routine SlideIn();
    void OnSlidIn() override;
    void OnSlidOut() override;
    void RefreshCoupleUI();
    void ShowData();
    void ShowLevel();
    void Change(const CoupleData& changed);
    void Select(size_t tab);
    std::optional<std::string> TakeNote(InputField& field);

    std::shared_ptr<CoupleData> m_data;
    LastSent<CoupleData> m_sent;
    bool m_anotherCouple = false;

    std::vector<Ref<Panel>> m_Containers;  // these two in the order of the tabs
    std::vector<Ref<Button>> m_Tabs;
    std::vector<Ref<SceneObject>> m_ForPartners;  // what strangers don't see
    Ref<SceneObject> m_Mask, HelpPopupPanel;
    Ref<CoupleItemBrowser> m_Items;
    Ref<Label> User1NameLabel, User2NameLabel, User1NameTag, User2NameTag, CouplePointLabel, CoupleElapsedDayLabel,
        CoupleDayLabel, CoupleTitleLabel, BreakupDayLabel;
    Ref<ProgressBar> CouplePointGraph;
    Ref<Sprite> User1GageSprite, User2GageSprite;
    Ref<SceneObject> BreakupDaySprite;
    Ref<Introduction> m_Introduction;
    Ref<InputField> IntroduceInput, GuestBookInput, CoupleTalkInput;
};
