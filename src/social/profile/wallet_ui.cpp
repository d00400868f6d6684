/*
 * Lists the player's special coins with their amounts, and gives each a button that leads to where
 * it is spent. Init builds the rows once, shows the balances already known and asks the server for
 * fresh ones; coin events then redraw the amounts. The buttons check whether their shop can be
 * used, close the card and hand over to the menu bar of the scene.
 */
#include "social/profile/wallet_ui.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/shop/net_component_dealer.h"
#include "requests/user_info_types.h"
#include "shop/buying/arcade_coins.h"
#include "shop/prices/currency.h"
#include "social/pets/pet_data.h"
#include "social/profile/character_info_ui.h"

REFLECT(Wallet_UI, Component, FIELDS(m_Res, m_sIndex))

namespace {

constexpr TextEnum RECYCLE_COIN{1074};

// Ties a row to its currency: the key has to match an entry of m_sIndex, and spend is the handler
// for the row's button.
struct Coin {
    const char* key;
    PRICE_TYPE type;
    TextEnum name;
    const char* button;
    void (Wallet_UI::*spend)();
};
// The order here doesn't set the order of the rows; m_sIndex does. A further coin needs an entry
// here, its key in m_sIndex and its event in OnCreate.
constexpr Coin COINS[] = {
    {"Recycle", PRICE_TYPE::RecyleCoin, RECYCLE_COIN, "wallet_list_btn_shop", &Wallet_UI::Click_DealerShop},
    {"Monthly", PRICE_TYPE::ThankCoin, TextEnum::ThanksShop, "wallet_list_btn_shop", &Wallet_UI::Click_ThanksShop},
    {"Npc", PRICE_TYPE::NpcCoin, TextEnum::NPCSHOP, "wallet_list_btn_shop", &Wallet_UI::Click_NpcShop},
    {"Whale", PRICE_TYPE::Whale, TextEnum::WhaleCoin, "wallet_list_btn_paper", &Wallet_UI::Click_WhaleShop},
    {"Arcade", PRICE_TYPE::GameCenter, TextEnum::ArcadeCoin, "wallet_list_btn_play", &Wallet_UI::Click_ArcadeShop},
    {"Pet", PRICE_TYPE::Pet, TextEnum::PetCoin, "wallet_list_btn_pet", &Wallet_UI::Click_PetShop}};

void CloseCard() {
    CharacterInfo_UI::Inst()->Close();
}

}  // namespace

// ---- The rows

void Wallet_UI::OnCreate() {
    netDealer = MakeRequest<NetComponent_Dealer>();
    // Whichever coin changes, all amounts are drawn again, so the number that the event brings is
    // ignored.
    for (auto* event : {&EventHub::OnRecycleCoin, &EventHub::OnThankCoin, &EventHub::OnChangeNPCCoin,
                        &EventHub::OnWhaleCoin, &EventHub::OnArcadeCoin, &EventHub::OnPetCoin})
        event->Add(this, &Wallet_UI::ShowAmounts);
}

void Wallet_UI::Init() {
    // Rows outlive the closing of the card, so a second Init must not copy them again.
    if (m_dic.empty()) AddRows();
    ShowAmounts();
    ItemManager::UpdateUserInfo(USERINFO_TYPE::COIN_INFO, true);
    // Kept so that Click_DealerShop can tell whether the answer is still on its way.
    m_dealersHours = netDealer->ReqPacket(e_DEAR_PACKET_TYPE::ON_OFF);
}

void Wallet_UI::AddRows() {
    constexpr float ROW = 73;
    // The template itself stays hidden. Copies are made from it while it is off, so each is
    // switched on by hand.
    m_Res->SetActive(false);
    glm::vec3 place = m_Res->LocalPosition();
    for (const std::string& key : m_sIndex) {
        SceneObject& row = Scene::Copy(*m_Res, m_Res->Parent());
        row.SetName(key);
        row.SetLocalPosition(place);
        row.SetActive(true);
        // Each row lies 73 below the one before: the third is 146 under the template's place.
        place.y -= ROW;
        m_dic[key] = row;
        auto coin = std::ranges::find(COINS, key, &Coin::key);
        // A key without a coin still gets its row and its place, but keeps the template's look and
        // has no handler.
        if (coin == std::end(COINS)) continue;
        row.FindChild("Sprite")->Get<Sprite>()->SetSpriteName(Currency::Of(coin->type)->icon);
        row.FindChild("CoinName")->Get<Label>()->SetText(TextManager::GetText(coin->name));
        SceneObject& button = *row.FindChild("Button");
        button.Get<Button>()->SetNormalSprite(coin->button);
        CustomFunction::SetBtnEvent(button, {this, coin->spend});
    }
}

void Wallet_UI::ShowAmounts(int) {
    // Coins that have no row are passed over, so m_sIndex may list fewer than the table.
    for (const Coin& coin : COINS)
        if (auto row = m_dic.find(coin.key); row != m_dic.end())
            row->second->FindChild("CoinCount")
                ->Get<Label>()
                ->SetText(Culture::Grouped(Currency::Of(coin.type)->balance()));
}

// ---- Where they are spent

void Wallet_UI::Click_DealerShop() {
    // Until the answer about the opening hours is in, the stored flags may be out of date, so the
    // tap is ignored.
    if (m_dealersHours.IsWaiting()) return;
    // Both flags have to be set. The message leaves the card open.
    if (!PlayerPrefsManager::GetBoolean("IsDealer") || !PlayerPrefsManager::GetBoolean("IsOpenTime"))
        return UIManager::Inst()->Popup_Message(TextEnum::DealerShop_NotOpen);
    CloseCard();
    if (Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>()) bar->OnDealerShop();
}

void Wallet_UI::Click_ThanksShop() {
    OpenMonthlyShop(TextEnum::ThanksShop_close);
}

void Wallet_UI::Click_NpcShop() {
    OpenMonthlyShop(TextEnum::NPCShop_Close);
}

void Wallet_UI::OpenMonthlyShop(TextEnum closed) {
    // Open on the first day of the month only, by the TimeManager's date. Both callers end up in
    // the same shop and differ just in the message for the other days.
    if (TimeManager::GetDateTime().Day() != 1) return UIManager::Inst()->Popup_Message(closed);
    CloseCard();
    if (Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>()) bar->OnThanksShop();
}

void Wallet_UI::Click_WhaleShop() {
    constexpr int WHALE_BOARD = 4;
    CloseCard();
    // In the shop scene closing the card is enough; no drawing board is opened.
    if (SceneManager::NowScene() == SCENE::SHOP) return;
    if (Ref<MenuBar_Base> bar = Scene::FindFirst<MenuBar_Base>()) bar->OnPaperDraw(WHALE_BOARD);
}

void Wallet_UI::Click_ArcadeShop() {
    // Without a coin the player is offered some, and the card stays open for that.
    if (PlayerInfo::Inst()->ArcadeCoin() < 1) {
        ArcadeCoins::Offer(*this);
        return;
    }
    CloseCard();
    if (Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>())
        bar->OnQuaveraLab();
    else
        UIManager::Inst()->Popup_Message(TextEnum::UseOnlyLobby);
}

void Wallet_UI::Click_PetShop() {
    constexpr int DRAWING_LEVEL = 30;
    CloseCard();
    // Goes from the worn pet slot to the accessory in it, and by its ItemUid to the pet's own
    // data. A gap at any step counts as no pet equipped.
    const auto worn = ItemManager::Inventory()->GetUsedItemSlot().m_Acc;
    auto accessory = worn.contains(ACCESSORY_TYPE::PET)
                         ? ItemManager::Inventory()->GetAccInSlot(worn.get(ACCESSORY_TYPE::PET))
                         : nullptr;
    auto pet = accessory ? PlayerInfo::Inst()->GetPetData(accessory->ItemUid) : nullptr;
    if (!pet) return UIManager::Inst()->Popup_Message(TextEnum::Pet_NotEquip);
    // Level 29 gets the message, level 30 may draw.
    if (pet->Level < DRAWING_LEVEL) return UIManager::Inst()->Popup_Message(TextEnum::Pet_PaperDrawFail);
    auto kind = ItemManager::Item()->GetPetInfo(pet->AccItemID);
    Ref<MenuBar_Base> bar = Scene::FindFirst<MenuBar_Base>();
    // The kind of pet decides which board opens. If its record or the menu bar is absent, nothing
    // more happens.
    if (kind && bar) bar->OnPaperDraw(kind->paperdraw_seq);
}
