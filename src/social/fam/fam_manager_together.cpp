// What a fam does with its money, and how it looks.
#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_types.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "shop/catalogue/shop_ui.h"
#include "social/fam/fam_event.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_ui.h"
#include "social/fam/net_component_fam.h"

// ---- The golden bell and the purse

Routine FamManager::UseGoldenBell() {
    if (!co_await AskYesOrNo(TextEnum::UseGoldenBell)) co_return;
    if (PlayerInfo::Inst()->m_IsFam)
        UseGoldenBell_Direct();
    else  // it has gone meanwhile
        UIManager::Inst()->Popup_Message(TextEnum::Chat_Error_FamMessage1);
}

Routine FamManager::UseGoldenBell_Direct() {
    // If the request fails, the routine ends here and neither the window nor the inventory is
    // refreshed.
    if (!co_await m_Net->Send(FamRequests::RING_BELL).Costs()) co_return;
    // The reload isn't awaited, so it runs alongside the inventory fetch below.
    if (UIManager::Inst()->State() == MenuState::FAM) UpdateCurrentFam();
    // The inventory has to be in before the catalogue is told of the purchase. The shop may not be
    // open, hence the search for it.
    co_await ItemManager::Fetch(USERINFO_TYPE::GENERAL_INVEN);
    if (Ref<ShopUI> catalogue = Scene::FindFirst<ShopUI>())
        catalogue->PurchasedItem(GameDefine::FamItem_GoldenBellID, TABLE_TYPE::GENERAL);
}

Reply FamManager::SendDonation(PRICE_TYPE type, uint32_t amount) {
    // Anything that isn't GAMEMONEY goes out as cash, so callers must pass one of the two kinds of
    // money.
    return m_Net->Send(type == PRICE_TYPE::GAMEMONEY ? FamRequests::GIVE_BEAT : FamRequests::GIVE_CASH, amount).Costs();
}

// ---- Its event

// When it is over, its tab says so.
Reply FamManager::EventInfo() {
    return m_Net->SendEventInfo().OnSuccess(this, [] {
        // The window is looked up when the answer comes, since the player may have closed it in
        // the meantime.
        if (Ref<Fam_UI> window = Fam_UI::Opened()) window->UpdateEventPage();
    });
}

Reply FamManager::EventOpen(FAM_EVENT_TYPE type, const std::string& title, int days,
                            const FamEvent_RewardInfo& prizes) {
    return m_Net->Send(FamRequests::OPEN_EVENT, uint32_t(type), FixedText{title, 60}, uint32_t(days), prizes).Costs();
}

Reply FamManager::SendFamEventCalculate() {
    // Only the message is shown from here. The fam itself is reloaded through OnFamEventCalculate,
    // to which OnCreate has tied UpdateCurrentFam.
    return m_Net->Send(FamRequests::SETTLE_EVENT).Costs().OnSuccess(this, [] {
        UIManager::Inst()->Popup_Message(TextEnum::FamEvent_Contribution_Success);
    });
}

// ---- Its looks

Reply FamManager::RefreshFamInventory() {
    return m_Net->ReqFamInventory();
}

// The server knows the decorations that every fam has as 0.
Reply FamManager::RefreshFamProfile(int skin, int background) {
    // Skin 2 with background 5 goes out as 0 and 5. The shop's WornItem turns the 0 back into the
    // default's ID.
    return m_Net->ReqChangeFamProfile(skin == FamInfo::DEFAULT_SKIN ? 0 : skin,
                                      background == FamInfo::DEFAULT_BACKGROUND ? 0 : background);
}

Routine FamManager::WearFamItem(COUPLE_TYPE kind, int id) {
    Busy busy = Busy::Spinner();
    // Both decorations travel in one request, so the one that wasn't chosen must be filled in:
    // from the look sent last, or else from the shown fam. With skin 2 and background 5, choosing
    // skin 7 sends 7 and 5.
    auto look = m_sentLook.Or({m_FamInfo.SkinID, m_FamInfo.BackgroundID});
    (kind == COUPLE_TYPE::Skin ? look.first : look.second) = id;
    Reply reply = m_sentLook.Keep(look, RefreshFamProfile(look.first, look.second)).Otherwise(TextEnum::UnKnown_Error);
    reply.OnSuccess(this, [this, look] {
        // The player may have moved on to another fam before the answer, and that one mustn't be
        // given this look.
        if (IsOwnFamShown()) std::tie(m_FamInfo.SkinID, m_FamInfo.BackgroundID) = look;
    });
    co_await reply;
    // The reload follows a failed change as well, so the cards end up showing what the server has.
    co_await LoadFamMember(m_FamInfo.FamName);
    if (Ref<Fam_UI> window = Fam_UI::Opened()) window->RefreshItemSlot();
}

Routine FamManager::RefreshInventory() {
    Busy busy = Busy::Spinner();
    // The window is updated only after this wait, so that its cards are drawn from the new
    // inventory.
    co_await RefreshFamInventory();
    if (Ref<Fam_UI> window = Fam_UI::Opened()) window->UpdateFamInfo();
}
