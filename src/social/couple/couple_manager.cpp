#include "social/couple/couple_manager.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_type.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "requests/user_info_types.h"
#include "room/emotes/emotion_manager.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_popups.h"
#include "social/couple/net_component_req_couple.h"

REFLECT(CoupleManager, Component)

void CoupleManager::OnCreate() {
    m_instance = this;
    Net = MakeRequest<NetComponent_ReqCouple>();
    EventHub::OnGotoLobby_Func.Add(this, &CoupleManager::ForgetSuitor);
}

void CoupleManager::OnDestroy() {
    Net.reset();
}

Reply CoupleManager::ReqCoupleData(uint32_t uid, Callback<void()> next) {
    auto store = [this, next, isOwn = uid == PlayerInfo::Inst()->m_UID](Couple couple) {
        // Another couple that is being looked at isn't to give way to news of the player's own.
        bool isNews = isOwn && !next;
        if (!isNews || !m_coupleData || m_coupleData->CoupleUID == GetOwnCoupleUID()) m_coupleData = couple;
        if (isOwn) m_ownCoupleData = couple;
        next();
    };
    return Net->ReqCoupleData(uid, {this, store}).Spinner();
}

uint32_t CoupleManager::GetOwnCoupleUID() const {
    return m_ownCoupleData ? m_ownCoupleData->CoupleUID : 0;
}

// ---- Being proposed to

Routine CoupleManager::OpenCouplePopup(std::string text) {
    uint32_t suitor = Net->Suitor();
    EventHub::OnCoupleAccept.Remove(this, &CoupleManager::AcceptCouple);
    EventHub::OnCoupleAccept.Add(this, &CoupleManager::AcceptCouple);
    Ref<CouplePopup> popup = co_await LoadScreen<CouplePopup>(UITYPE::POPUP_COUPLE, ScreenLife::LastingPopup);
    if (!popup) co_return AcceptCouple(false);
    popup->SetText(text);
    // A game that begins closes it without an answer. Whoever waits for one keeps all others away.
    co_await Until([popup] { return !popup; });
    if (Net->Suitor() == suitor) AcceptCouple(false);
}

// After a lost link nobody waits any more.
void CoupleManager::ForgetSuitor() {
    Net->InitAns();
}

void CoupleManager::AcceptCouple(bool accept) {
    EventHub::OnCoupleAccept.Remove(this, &CoupleManager::AcceptCouple);
    if (NetComponent_ReqCouple::IsBarredBySeat(PlayerInfo::Inst()->m_UID)) accept = false;
    if (accept) EmotionManager::Inst()->SendDualRide_Unload(0);
    Net->AnsCouple(accept);
}

// ---- Items

Routine CoupleManager::RefreshInventory() {
    Busy busy = Busy::Spinner();
    co_await Seconds(0.5);  // in which the server takes what the step has cost
    if (co_await ItemManager::Fetch(USERINFO_TYPE::GENERAL_INVEN)) co_await Net->ReqCoupleInventory();
}

bool CoupleManager::GetWaitForInventory() const {
    return Net->IsWaitingForInventory();
}
