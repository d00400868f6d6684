/*
 * Shows the pot of a room event and lets it count up as news of it arrives. Packets lead either to
 * a new pot or to the end of the event, and both work on the amount aimed at and the amount now
 * shown. At the end the label, both amounts and the running count are cleared and the bar hides
 * itself.
 */
#include "room/info/event_bar.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "requests/rooms/net_component_room_punching.h"
#include "requests/user_info_types.h"
#include "room/state/waitingroom_state.h"

REFLECT(EventBar, Component, FIELDS(BeatLabel), METHODS(EndEvent))

void EventBar::OnCreate() {
    if (PlayerInfo::Inst() && PlayerInfo::Inst()->m_RoomPunching)
        PlayerInfo::Inst()->m_RoomPunching->ResultCallback.Add(this, &EventBar::RoomPunchingEventResult);
}

void EventBar::RoomPunchingEventResult(uint8_t type, Packet& packet) {
    constexpr uint8_t NEWS_FOR_THE_ROOM = 2, IS_OVER = 1, POT_CHANGED = 2;
    if (type != NEWS_FOR_THE_ROOM) return;
    // The reads move through the packet, so the pot has to be taken before the state byte.
    uint32_t pot = packet.ReadAsUInt32();
    uint8_t state = packet.ReadAsByte();
    if (state == POT_CHANGED)
        ChangePot(pot);
    else if (state == IS_OVER)
        Finish(pot);
    else
        UIManager::Inst()->Popup_OK(TextEnum::Error_Result);
}

void EventBar::ChangePot(uint32_t pot) {
    // An older count must not go on beside the new one, as both would change m_currentBeat. The
    // new one starts from the amount reached so far.
    m_counting.Stop();
    m_targetBeat = pot;
    if (IsActive())
        m_counting = CountUp();
    else
        m_currentBeat = pot;
}

Routine EventBar::CountUp() {
    constexpr uint32_t STEPS = 50;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    // From 0 to 1000 the step is 20, raised to 21; after 47 steps the label shows 987 and then
    // jumps to 1000. A gain below 50 runs in ones. For a smaller pot the subtraction wraps round
    // to a huge step, so the loop is skipped and the new amount shows at once.
    uint32_t step = std::max((m_targetBeat - m_currentBeat) / STEPS, 1u);
    if (step % 10 == 0) ++step;  // the last digit runs too
    // Added in 64 bits, because near the top of the 32-bit range the sum would wrap and the loop
    // would go on.
    while (uint64_t(m_currentBeat) + step < m_targetBeat) {
        m_currentBeat += step;
        ShowPot();
        co_await Seconds(0.01);
    }
    m_currentBeat = m_targetBeat;
    ShowPot();
}

void EventBar::ShowPot() {
    BeatLabel->SetText(TextManager::GetText(TextEnum::Gain_Beat_EndEvent, m_currentBeat));
}

void EventBar::Finish(uint32_t pot) {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // Only the room's master gets the message and the refreshed cash; the room options are
    // reloaded for everyone.
    if (room->IsMaster()) {
        ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
        SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
        UIManager::Inst()->Popup_Message(TextManager::GetText(TextEnum::Gain_Xbeat, pot));
    }
    room->LoadRoomOption();
    Reset();
}

void EventBar::EndEvent() {
    // Uses the amount aimed at, so a count still running doesn't make the message too low, and
    // reads it before Reset sets it to zero.
    UIManager::Inst()->Popup_Message(TextManager::GetText(TextEnum::Gain_Xbeat, m_targetBeat));
    Reset();
}

void EventBar::Reset() {
    // Stopped first, or a running count could write to the label again after it was cleared.
    m_counting.Stop();
    BeatLabel->SetText("");
    m_targetBeat = m_currentBeat = 0;
    Object().SetActive(false);
}
