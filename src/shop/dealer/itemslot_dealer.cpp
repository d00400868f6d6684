/*
 * Shows one offer of the dealer and carries out the trade when it is tapped. IsWanted sets the
 * direction: what he wants the player sells, anything else the player buys. OnClicked checks the
 * matching conditions before sending the request through the window, and OnNetResult brings the
 * offer and the counts up to date and lets him respond.
 */
#include "shop/dealer/itemslot_dealer.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "net/request/reply.h"
#include "platform/ui/label.h"
#include "shop/dealer/dealer_ui.h"
#include "shop/items/item_picture.h"
#include "shop/widgets/flash_pool.h"

REFLECT(Itemslot_Dealer, Component, FIELDS(m_picture, m_name, m_owned, m_price, m_left, m_soldOut, m_flashes),
        METHODS(OnClicked))

void Itemslot_Dealer::Init(std::shared_ptr<Dealer_Offer> offer, DealerUI& window) {
    m_Data = std::move(offer);
    m_DealerUi = window;
    const MaterialInfo* material = ItemManager::Item()->GetMaterialInfo(m_Data->no);
    m_name->SetText(material ? material->ItemName.str() : "");
    m_picture->Show(material);
    ItemInfoUpdate();
    DealerDataUpdateInfo();
}

// Reads only the player's inventory, while DealerDataUpdateInfo reads only the offer. The window
// calls this one for each slot after a fetch, since a trade may change counts that other slots
// show.
void Itemslot_Dealer::ItemInfoUpdate() {
    const MaterialInfo* material = ItemManager::Item()->GetMaterialInfo(m_Data->no);
    m_owned->SetText(std::to_string(material ? material->InvenCount() : 0));
}

void Itemslot_Dealer::DealerDataUpdateInfo() {
    m_price->SetText(std::to_string(m_Data->price));
    // Only what he wants can run out here; a thing that he sells is never marked.
    m_soldOut->SetActive(IsWanted() && StillTaken() < 1);
    if (m_left) m_left->SetText(IsWanted() ? std::to_string(StillTaken()) : "");
}

void Itemslot_Dealer::OnClicked() {
    // IsTrading also covers the fetch after the last trade, so the checks below don't work with
    // counts from before it.
    if (!m_DealerUi || m_DealerUi->IsTrading()) return;
    if (!(IsWanted() ? MaySell() : MayBuy())) return;
    m_DealerUi->RequstData(m_Data->type, m_Data->no).Then(this, [this](Outcome& outcome) {
        if (outcome.Result != Outcome::LINK_LOST) OnNetResult(outcome.IsSuccess);
    });
}

bool Itemslot_Dealer::MaySell() {
    const MaterialInfo* material = ItemManager::Item()->GetMaterialInfo(m_Data->no);
    bool ownsAny = material && material->InvenCount() > 0;
    // His limit is tested before the player's stock, so when both stand in the way, the player
    // hears of the limit.
    if (StillTaken() <= 0) {
        m_DealerUi->Refuse(TextEnum::DealerShop_MaxSell);
    } else if (!ownsAny) {
        m_DealerUi->Refuse(TextEnum::Recycle_Sell_Empty);
    } else {
        return true;
    }
    return false;
}

bool Itemslot_Dealer::MayBuy() {
    const InventoryTable& own = *ItemManager::Inventory();
    // A full inventory stops the purchase whichever material it is, even one that the player
    // already has.
    if (own.GetItemInventoryCount(TABLE_TYPE::MATERIAL) >= own.GetInventoryMax(TABLE_TYPE::MATERIAL)) {
        UIManager::Inst()->Popup_Message(TextEnum::DealerShop_MaxInven);
        return false;
    }
    // Ends without a message: the coins and counts are just being renewed, and the player can tap
    // again.
    if (ItemManager::m_isNowUpdating()) return false;
    // The exact price is enough: 30 coins buy what costs 30.
    if (PlayerInfo::Inst()->RecycleCoin() >= m_Data->price) return true;
    m_DealerUi->Refuse(TextEnum::Recycle_Buy_Empty);
    return false;
}

// Also after a refusal the counts are fetched: an answer that was lost may have been a yes.
void Itemslot_Dealer::OnNetResult(bool isSuccess) {
    // Without a newer offer, and after any purchase, the slot keeps the data it has, so m_Data
    // stays valid for the lines below.
    if (std::shared_ptr<Dealer_Offer> newest = IsWanted() ? m_DealerUi->NewestOffer(m_Data->no) : nullptr) {
        m_Data = newest;
        DealerDataUpdateInfo();
    }
    // Started before any message, so from here IsTrading holds back further taps until the new
    // counts have arrived.
    m_DealerUi->DoUpdateUiInfomation();
    if (!isSuccess)
        return UIManager::Inst()->Popup_Message(IsWanted() ? TextEnum::Dealder_Sell_Fail : TextEnum::Dealer_Buy_Fail);
    m_DealerUi->Thank(*m_Data);
    // The sign is that of the player's coins: at a price of 25 a sale shows "+25" and a purchase
    // "-25".
    m_flashes->Play(fmt::format("{}{}", IsWanted() ? '+' : '-', m_Data->price));
}
