#pragma once
#include "platform/scene/component.h"

class Button;
class Sprite;
struct QuestBook;

// The bar of buttons that lobby, shop and waiting room have in common: what each button opens, the "more" menu and the
// badges. A scene's own bar overrides what differs there, and its OnCreate, OnStart and OnDestroy call these.
// A button that is named after one of these operations calls it. Every bar includes the parts `exit` and `common` of
// content/templates/lobby/menu/, which bring the badges.
class MenuBar_Base : public Component {
    COMPONENT(MenuBar_Base)
public:
    void OnCreate() override;
    void OnStart() override;

    virtual void ExitButton();
    virtual void ShopButton();
    virtual void InvenButton();
    virtual void CommunityButton();
    virtual void EventButton();
    virtual void NoticeButton();
    virtual void NoticeTap(int index);
    virtual void MailButton();
    virtual void OptionButton();
    virtual void CoupleButton();
    virtual void MarketButton();
    virtual void BlueprintButton();
    virtual void RankingButton();
    virtual void FamButton();
    virtual void CoordiButton();
    virtual void AttendanceButton();
    virtual void CouponButton();
    virtual void BoardButton();
    virtual void MoreMenuButton();
    virtual void CloseMoreMenu();
    virtual void OpenQuestBook();
    void OnQuaveraLab();

    // What other screens open by way of the bar.
    void OpenQuestMap(std::shared_ptr<QuestBook> book);
    void OpenPet(uint32_t masterUID, uint64_t petUID);
    void OnPaperDraw(int drawId);
    void FamYesOrNoSquence(bool isYes);  // the answer to "found a fam?"

    bool IsMoreMenuOpen() const;
    void RefreshNotifySprite();
    void SlideMenu(bool isOpen);  // a full-size window has opened or closed

protected:
    Ref<SceneObject> MoreMenu, m_MarketButton;
    Ref<Button> m_ExitButton, QuestBookButton;
    Ref<Sprite> MsnNotifySprite, MailNotifySprite, MailFullNotifySprite, MoreNotifySprite, AttendanceNotifySprite,
        QuestBookNotifySprite;

private:
    void BindButtons();
    void FindBadges();
    void LayOutMoreMenu();
    void ShowFamAttendance();
    void ShowFamStamp(bool isShown);
    void ShowQuestBookState();
    void OpenNotices(int index);
    Routine OpenCouple();

    // Of each of these only one runs at a time.
    Routine m_marketOrBlueprints, m_petOrPaperDraw, m_questMap, m_couple;
};
