/*
 * Asks the player one thing at a time and lets a routine wait for the answer. Ask leaves the type
 * and text in UIManager, where Show picks them up, and returns an awaitable that watches a shared
 * answer. The buttons and the closing of the popup settle that answer, and the first one to do so
 * counts. If the popup goes without an answer, the result is false.
 */
#include "social/challenge/popup_daily_challenge_retry.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "social/challenge/daily_challenge_manager.h"
#include "social/chat/full_chat_window.h"

REFLECT(Popup_DailyChallengeRetry, Popup_Base, FIELDS(m_Reset, m_Continue, m_Exit, m_Label, m_ContinueLabel),
        METHODS(YesButton, NoButton, Continue))

Awaitable<bool> Popup_DailyChallengeRetry::Ask(ChallengePopupType type, TextEnum text) {
    constexpr UITYPE POPUP = UITYPE::POPUP_DAILY_CHALLENGE_RETRY;
    // A question still open is answered with no, so the routine that waits for it can go on.
    if (m_answer && !*m_answer) *m_answer = false;
    // The awaitable keeps its own pointer, because m_answer will belong to the next question as
    // soon as Ask is called again.
    auto answer = m_answer = std::make_shared<std::optional<bool>>();
    Ref<UIManager> ui = UIManager::Inst();
    ui->ChallengePopupType = type;
    ui->ChallengePopupText = text;
    // A popup that is already there only has to be filled anew. A new one calls Show from
    // OnEnable, which is why type and text are set before this.
    if (Ref<SceneObject> popup = ui->UIObj(POPUP))
        popup->Get<Popup_DailyChallengeRetry>()->Show();
    else
        SceneManager::Inst()->CreatePopup_AddScene(POPUP);
    // A popup still on its way isn't gone; without that check the wait would end with false before
    // it appeared.
    auto isGone = [ui] { return !ui || (!ui->Loaded(POPUP) && !ui->IsOnItsWay(POPUP)); };
    return {[answer, isGone] { return answer->has_value() || isGone(); }, [answer] { return answer->value_or(false); }};
}

void Popup_DailyChallengeRetry::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
    if (Ref<FullChatWindow> chat = FullChatWindow::Inst(); chat && chat->IsOpen()) chat->OnHideKeyboard(true);
    Show();
}

void Popup_DailyChallengeRetry::Show() {
    const UIManager& ui = *UIManager::Inst();
    bool isRetry = ui.ChallengePopupType == ChallengePopupType::Retry;
    bool isQuestion = ui.ChallengePopupType == ChallengePopupType::YesOrNo;
    m_Label->SetText(TextManager::GetText(isRetry ? TextEnum::DailyChallenge_Popup_Retey : ui.ChallengePopupText));
    m_Reset->Object().SetActive(!isRetry);
    m_Continue->Object().SetActive(isRetry || isQuestion);
    m_Exit->Object().SetActive(isRetry);
    // The popup may be used again, so an item count from an earlier retry has to go.
    m_ContinueLabel->SetText("");

    constexpr float ASIDE = 127, Y = -110;
    auto setUp = [](Button& button, const std::string& sprite, float x, Callback<void()> action) {
        button.SetNormalSprite(sprite);
        button.SetPressedSprite(sprite + "_click");
        button.ClickHandlers().Set(std::move(action));
        button.Object().SetLocalPosition({x, Y, 0});
    };
    // A question has yes at -127 and no at 127, while a plain message has its one button in the
    // middle. For a retry this button is hidden.
    setUp(*m_Reset, isQuestion ? "chlg_popup_btn_yes" : "chlg_popup_btn_confirm", isQuestion ? -ASIDE : 0,
          {this, &Popup_DailyChallengeRetry::YesButton});
    // The same button is "no" for a question and pays for a retry, so its sprite and handler are
    // set at each showing.
    if (!isRetry) return setUp(*m_Continue, "chlg_popup_btn_no", ASIDE, {this, &Popup_DailyChallengeRetry::NoButton});

    // The count decides how Continue pays. With 2 items the item button shows "2" and one is used;
    // with 0 the plain button is shown and it costs money.
    m_ContinueItem = ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, GameDefine::DailyChallenge_Continue);
    setUp(*m_Continue, m_ContinueItem > 0 ? "chlg_popup_btn_round_item" : "chlg_popup_btn_round", 0,
          {this, &Popup_DailyChallengeRetry::Continue});
    if (m_ContinueItem > 0) m_ContinueLabel->SetText(std::to_string(m_ContinueItem));
}

// It pays without a further question.
void Popup_DailyChallengeRetry::Continue() {
    // A second click while the request runs would pay twice.
    if (m_continuing.IsRunning()) return;
    // YesButton is handed over as what to do on success, so the click alone doesn't answer the
    // question.
    m_continuing =
        DailyChallengeManager::Inst()->Continue(m_ContinueItem > 0, {this, &Popup_DailyChallengeRetry::YesButton});
}

void Popup_DailyChallengeRetry::OnClosePopup() {
    // Closing a plain message is the same as confirming it, while closing a question or a retry
    // means no.
    if (!UIManager::Inst()->IsAsking()) Answer(UIManager::Inst()->ChallengePopupType == ChallengePopupType::OK);
}

void Popup_DailyChallengeRetry::Answer(bool goesOn) {
    // An answer that is already given stays, but the popup is removed in either case.
    if (m_answer && !*m_answer) *m_answer = goesOn;
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::POPUP_DAILY_CHALLENGE_RETRY);
}
