/*
 * Runs the window of the monthly shop, from its opening to the moment its time is up. OnStart
 * looks up the shop's row and closing time, then Welcome loads the coins and the character while
 * the window is still transparent. Only after that is m_isStart set, and until then OnMent keeps
 * the character silent. Purchases and draw boards each run as a routine of their own, which also
 * keeps a second tap from starting another.
 */
#include "shop/monthly/monthly_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "shop/boards/paper_draw_ui.h"
#include "shop/buying/buying_option_common.h"
#include "shop/characters/shop_npc_stage.h"
#include "shop/doors/slot_shop_package.h"
#include "shop/monthly/monthly_item_ui.h"
#include "shop/prices/currency.h"
#include "shop/shop_records.h"
#include "shop/widgets/flash_pool.h"
#include "shop/widgets/time_left.h"

REFLECT(MonthlyUI, Popup_Base,
        FIELDS(m_panel, m_stage, m_SkipState, m_items, m_timelabel, m_labelCoinCount, m_spIcon, m_effect,
               m_strBuySpriteName, m_strSellSpriteName),
        METHODS(Close, ClickGacha, OnTouchScreen))

// ---- Opening and closing

Routine MonthlyUI::Open(Component& host) {
    return OpenWindow<MonthlyUI>(host, {.type = UITYPE::MONTHSHOP_UI, .life = ScreenLife::PopupOfScene});
}

void MonthlyUI::OnStart() {
    EventHub::OnChangeNPCCoin.Add(this, &MonthlyUI::OnNpcCoinUpdate);
    EventHub::OnThankCoin.Add(this, &MonthlyUI::OnThankCoinUpdate);
    // If several rows are monthly, the last one counts. With none, m_table stays null and Welcome
    // gives up with a message.
    for (const auto& shop : TableManager::GetShopInfoTable())
        if (shop->ShopType == eShopSlotType::MONTHLY) m_table = shop;
    DateTime end = ShopPlackage_Utillity::GetCloseTime();
    // For a closing time already past, m_end stays empty, and OnFrame neither counts down nor
    // closes.
    if (TimeManager::GetDateTime() <= end) m_end = end;
    m_timelabel->SetText(TimeLeftText({}));
    UIManager::Inst()->CloseSlideMenu();
    m_coWelcome = Welcome();
}

Routine MonthlyUI::Welcome() {
    Busy busy = Busy::Spinner();
    m_panel->SetAlpha(0);
    if (!m_table) {
        UIManager::Inst()->Popup_Message(TextEnum::UnKnown_Error);
        co_return Close();
    }
    // The goods are filled in before the waits, and the panel is shown after them, so the player
    // sees the window complete.
    m_items->ShowCategories();
    co_await ItemManager::Fetch(USERINFO_TYPE::COIN_INFO);
    co_await m_stage->Enter<CharCtrl_ShopNpcMonthly>(m_table->npcID);
    m_panel->SetAlpha(1);
    // Must come before OnMent, which says nothing while this is false.
    m_isStart = true;
    OnMent(eNPC_STATE::OPEN);
}

void MonthlyUI::Close() {
    // The buying popup is a screen of its own and would otherwise outlive the shop.
    UIManager::Inst()->Remove(UITYPE::BUYINGOPTION_COMMON);
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::MONTHSHOP_UI);
}

void MonthlyUI::OnClosePopup() {
    if (!UIManager::Inst()->IsAsking()) Close();
}

// While a draw board is open, this window is hidden.
void MonthlyUI::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
    // The first enabling comes before Welcome is done and has no board to return from.
    if (!m_isStart) return;
    ItemManager::UpdateUserInfo(USERINFO_TYPE::COIN_INFO, false);  // the board may have been closed before it asked
    OnMent(eNPC_STATE::GACHA);
}

void MonthlyUI::OnFrame() {
    if (!m_end) return;
    TimeSpan left = TimeManager::LeftTime(*m_end);
    m_timelabel->SetText(TimeLeftText(left));
    if (left.Ticks > 0) return;
    // Emptied before closing, so that later frames don't call Close again.
    m_end.reset();
    Close();
}

void MonthlyUI::ClickGacha(Ref<SceneObject> button) {
    if (m_coLoadPaperDraw.IsRunning()) return;
    const std::string& name = button->Name();
    // The button's name picks the board: "gacha2" opens drwaID_2, and an unknown name gives 0.
    int board = name == "gacha1"   ? m_table->drwaID_1
                : name == "gacha2" ? m_table->drwaID_2
                : name == "gacha3" ? m_table->drwaID_3
                                   : 0;
    m_coLoadPaperDraw = PaperDraw_UI::Open(*this, board);
}

// ---- Buying

void MonthlyUI::ShowCoins(PRICE_TYPE type, int count) {
    // Coins of other currencies are ignored; only the one named in the shop's row has a place
    // here.
    if (!m_table || m_table->priceType != int(type)) return;
    m_spIcon->SetSpriteName(Currency::Of(type)->icon);
    m_labelCoinCount->SetText(std::to_string(count));
}

void MonthlyUI::PopupBuyning(const ItemTableClass& item) {
    // Still running while the coins are fetched after a purchase, so taps are ignored until then.
    if (!m_coPopupBuying.IsRunning()) m_coPopupBuying = Sell(item.TableType, item.ID);
}

Routine MonthlyUI::Sell(TABLE_TYPE type, int id) {
    bool isBought = co_await BuyingOptionCommon::Offer(type, id);
    OnMent(isBought ? eNPC_STATE::BUY : eNPC_STATE::NOTBUY);
    m_effect->Play("", isBought ? m_strBuySpriteName : m_strSellSpriteName);
    // The coins are fetched again only after a purchase; a refusal leaves them unchanged.
    if (isBought) co_await ItemManager::Fetch(USERINFO_TYPE::COIN_INFO);
}

// ---- What its character says

void MonthlyUI::OnMent(eNPC_STATE state) {
    auto character = m_stage->Character().As<CharCtrl_ShopNpcMonthly>();
    // States listed in m_SkipState are passed over in silence, as is everything while no monthly
    // character is on the stage.
    if (!m_isStart || !character || std::ranges::count(m_SkipState, state)) return;
    const std::string& player = PlayerInfo::Inst()->m_Nickname;
    switch (state) {
        case eNPC_STATE::OPEN:
            return Greet();
        case eNPC_STATE::BUY:
            return character->Buy("", player);
        case eNPC_STATE::GACHA:
            return character->Cacha("", player);
        case eNPC_STATE::TOUCH:
            return character->Touch("", player);
        case eNPC_STATE::NOINT:
            return character->NoInt("", player);
        case eNPC_STATE::NOTBUY:
            return character->Notbuy("", player);
        default:
            return;
    }
}

// It presents the month's quest book.
void MonthlyUI::Greet() {
    const ItemInfo* book = nullptr;
    for (const std::string& category : TableManager::GetNPCMOnthlyShopIndex()) {
        if (!Culture::EqualsIgnoreCase(category, "questbook")) continue;
        auto books = TableManager::GetNPCMonthlyShopTable(category);
        // The first entry of the category is the one presented.
        if (!books.empty()) book = ItemManager::Item()->GetItemInfo(books.front()->type, books.front()->ItemNo);
        break;
    }
    if (!book) Log::Error("Not Table Error");
    // Without a book it still enters, with both texts empty.
    m_stage->Character()->In(book ? book->ItemName.str() : "", book ? PlayerInfo::Inst()->m_Nickname : "");
}
