/*
 * Shows who is on turn, what they are thinking about and how long they have, and takes the click
 * on the throw button. SetTimer has to come before OfferThrow, which starts the button's countdown
 * from the time that is left. OnFrame runs that time down and passes the remaining share on to the
 * slots. CloseDecision takes back the button, timer, message and unit panel together, so it fits
 * whichever question was open.
 */
#include "games/board/yut/in_game_ui_yut.h"

#include "avatar/model/user_info.h"
#include "games/board/yut/char_manager_yut.h"
#include "games/board/yut/in_game_manager_yut.h"
#include "games/board/yut/yut_cast_panel.h"
#include "games/board/yut/yut_slot.h"
#include "games/board/yut/yut_unit.h"
#include "games/board/yut/yut_unit_select_panel.h"
#include "games/board/zoo/zoo_panels.h"
#include "games/common/ui_count_down.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite_animation.h"

REFLECT(InGameUI_Yut, QuizUIBase,
        FIELDS(m_slots, m_castPanel, m_scrollPanel, m_unitSelect, m_intro, m_myTurn, m_moreTurn, m_play, m_button,
               m_message, m_debugPanel, m_isPlug, m_won, m_sequence, m_btnCount),
        METHODS(ClickBtn, ClickDebugPanel))

void InGameUI_Yut::OnCreate() {
    QuizUIBase::OnCreate();
    m_debugPanel->SetActive(false);
    CloseDecision();
}

// ---- Slots

void InGameUI_Yut::FillSlots() {
    Ref<CharManager_Yut> cast = InGameManager_Yut::Inst()->Cast();
    for (const YutPlayer& player : cast->Players()) {
        Ref<YUT_Unit> unit = cast->FirstUnitOf(player.userInfo->m_UID);
        // The seat is the index into m_slots, and a player whose seat has no slot is left out. One
        // without a unit still gets a slot, only with nothing to film for the portrait.
        if (player.seat < int(m_slots.size()))
            m_slots[size_t(player.seat)]->SetPlayer(player, unit ? Ref<SceneObject>(unit->Object()) : nullptr);
    }
}

void InGameUI_Yut::ResetSlot(uint32_t uid) {
    for (Ref<YUT_SlotData> slot : m_slots)
        if (slot->UID() == uid) slot->ResetSlot();
}

void InGameUI_Yut::SetMessageBox(uint32_t uid, Thinking thinking) {
    constexpr float ASIDE = 136, ABOVE = 66;
    // Hidden first, so that Thinking::None or an unknown uid leaves no old message behind.
    m_message->SetActive(false);
    auto slot = std::ranges::find_if(m_slots, [uid](Ref<YUT_SlotData> one) { return one->UID() == uid; });
    if (thinking == Thinking::None || slot == m_slots.end()) return;
    glm::vec3 at = (*slot)->Object().LocalPosition();
    m_message->SetActive(true);
    // Towards x = 0: a slot at 300 gets its message at 164, one at -300 at -164.
    m_message->SetLocalPosition({at.x + (at.x > 0 ? -ASIDE : ASIDE), at.y + ABOVE, 0});
    m_sequence->SetNamePrefix(thinking == Thinking::AboutThrow ? "yut_slot_think_throw" : "yut_slot_think_unit");
}

void InGameUI_Yut::OnFrame() {
    m_fSpellDownTime = std::max(m_fSpellDownTime - Time::Delta(), 0.0f);
    Ref<InGameManager_Yut> game = InGameManager_Yut::Inst();
    if (!game) return;
    // An empty slot has uid 0, and NowPlayUser starts at 0 too. Without the test for 0 the empty
    // slots would light up before the first turn.
    for (Ref<YUT_SlotData> slot : m_slots)
        slot->ShowTurn(slot->UID() != 0 && slot->UID() == game->NowPlayUser(), GetTimePercent());
}

// ---- Decisions

void InGameUI_Yut::OfferThrow(bool isOffered) {
    m_debugPanel->SetActive(isOffered && m_isPlug);
    // Forgets the click when the offer is withdrawn as well, so HasClicked has to be read before
    // that.
    m_hasClicked = false;
    m_button->SetActive(isOffered);
    if (isOffered)
        m_btnCount->CountStart(m_fSpellDownTime);
    else
        m_btnCount->Hide();
}

void InGameUI_Yut::CloseDecision() {
    OfferThrow(false);
    SetTimer(0);
    SetMessageBox(0, Thinking::None);
    m_unitSelect->Close();
}

void InGameUI_Yut::ClickDebugPanel(int value) {
    InGameManager_Yut::Inst()->Channel().AskForThrow(eYUT_TYPE(value));
}

void InGameUI_Yut::ClearForResult() {
    CloseDecision();
    ShowMusic(false);
    m_play->SetActive(false);
}
