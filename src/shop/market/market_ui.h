#pragma once
#include "core/screens/soft_key.h"
#include "core/waiting/busy.h"
#include "core/widgets/slide_window.h"
#include "data/catalogue/item_types.h"
#include "net/request/event_component.h"

class Button;
class ItemTooltip;
class Label;
class MarketOfferList;
class MarketUI_Preview;
class Market_PopupUI;
class NetComponent_Market;
class SimpleShop;
class TextureAsset;
struct AuctionInven;
struct ItemInfo;
struct ItemTableClass;
struct MarketReqRegist;
struct MarketReqSearch;
struct Market_Item;

// The player market: what others offer of the item last searched for, and what the player offers. It brings three
// screens along: the picker, in which an item is chosen to look for or to sell, the dialogs, and the wallet.
class MarKetUI : public SlideWindow, public IBack {
    COMPONENT(MarKetUI)
public:
    using Item = std::shared_ptr<ItemTableClass>;
    using Offer = std::shared_ptr<Market_Item>;
    using Offers = std::vector<Offer>;

    MarKetUI() : SlideWindow(MenuState::MARKET_UI, FULL) {}
    static Ref<MarKetUI> Inst();
    void OnCreate() override;

    void Open() override;
    void Close() override;
    bool BackClose() override;  // dialog, picker and window, one at a time

    // ---- Buttons
    void BuyTab();
    void SellTab();
    void SearchBtn();
    void SellBtn();
    void NoticeBtn();
    void DefaultPreview();

    // ---- An item or an offer was touched
    void ClickSearchItem(Item item);
    void ClickSellItem(Item item);
    void ClickBuyItem(Offer offer);
    void ClickCancel(Offer offer);
    void ClickItemTooltip(const ItemInfo& info, const ItemTableClass& item);
    void ViewBluePrint(const ItemTableClass& item);

    // ---- What the player has decided. Nothing happens while IsSend.
    void Search(MarketReqSearch search);
    void Regist(MarketReqRegist offer);
    void Buy(Offer offer);
    void TakeBack(Offer offer);
    void ReqSellList();

    bool IsSend() const { return m_coState.IsRunning(); }  // a request is out, or its outcome is being shown
    bool IsShopOpen() const { return m_isShopOpen; }
    bool IsOpenWeek() const;        // asked anew
    static int LuckyCoinsNeeded();  // for an offer
    int AfterFee(int price) const;  // what the seller gets
    Ref<SimpleShop> GetSimpleShop() const { return m_simpleShop; }
    Ref<MarketUI_Preview> GetPreview() const { return m_preview; }

private:
    enum class Side { None, Buy, Sell };

    void OnSlidIn() override;
    void OnSlidOut() override;
    Routine OpenInSteps();
    Routine WatchDay();
    void RecvAuctonInfo(const std::vector<std::shared_ptr<AuctionInven>>& values);

    // Each runs as m_coState or within it.
    Routine RepeatSearch();
    Routine Find(MarketReqSearch search, bool isNew);
    Routine ListOwn();
    Routine ShowSide(Side side, Offers offers);
    Routine SendRegist(MarketReqRegist offer);
    Routine SendBuy(Offer offer);
    Routine SendTakeBack(Offer offer);

    void ShowOffers(Offers offers);
    void ShowButtons();
    void OpenPicker(bool isToSell);
    void CloseDialogs();
    void RemoveScreens();
    std::string TellOf(TextEnum text, const Market_Item& offer) const;

    Ref<SceneObject> m_sides, m_Buy, m_Sell;  // both, and what only one of them has
    Ref<Button> m_buyTab, m_sellTab, m_searchButton, m_sellButton;
    Ref<MarketOfferList> m_list;
    Ref<Label> m_info, m_count, m_fees;
    Ref<TextureAsset> m_help;  // a picture that explains the market
    Ref<ItemTooltip> m_itemTooltip;
    Ref<MarketUI_Preview> m_preview;
    std::vector<int> m_arrayweek;  // the days on which it is open; 0 is Sunday

    Ref<SimpleShop> m_simpleShop;
    Ref<Market_PopupUI> m_marketPopup;
    Request<NetComponent_Market> m_net;
    Side m_side = Side::None;
    bool m_isShopOpen = true;
    int m_Fees = 0;  // of a hundred
    int m_RegistMaxCount = 0;
    TABLE_TYPE m_dealt{};  // what the player has less or more of, until that is fetched
    Routine m_opening, m_coState, m_day, m_blueprint;
};
