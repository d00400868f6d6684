#pragma once
#include "core/popups/popup_base.h"
#include "platform/scene/enums.h"

class Button;
class InputField;
class ItemPicture;
class Label;
class MarKetUI;
class Sprite;
struct ItemInfo;
struct ItemTableClass;
struct Market_Item;

#define MARKET_POPUP_LIST(X) \
    X(NONE, 0)               \
    X(SEARCH, 1) X(BUY, 2) X(REGIST, 3) X(YESORNO_REGIST, 4) X(YESORNO_BUY, 5) X(YESORNO_CANCEL, 6)
ENUM(MARKET_POPUP, MARKET_POPUP_LIST)

// The market's dialogs: what to search for, an offer to buy, an item to sell, and a last question before each deal.
class Market_PopupUI : public Popup_Base {
    COMPONENT(Market_PopupUI)
public:
    using Item = std::shared_ptr<ItemTableClass>;
    using Offer = std::shared_ptr<Market_Item>;

    void OnCreate() override;

    void POPUP(MARKET_POPUP kind, Item item, Offer offer);  // nothing for an item that the catalogue lacks
    void GoBack();  // from the question to its dialog, and from there to the window
    void Close();

    // ---- Controls
    void ClickPrice(int currency);  // MARKET_ITEM_PRICE
    void ClickSort(int order);      // 1: the highest price first
    void UpdatePrice();             // while it is typed
    void ChangePrice();
    void ChangeCount();
    void SearchBtn();
    void BuyBtn();
    void SellBtn();
    void Yes();

private:
    MarKetUI& Market() const;
    void Show(MARKET_POPUP kind);
    void ShowCurrency(int chosen);
    void ShowSort();
    void ShowCount();
    void ShowPrice();
    void ShowQuestion(int count, int price, int currency);
    bool IsFilledIn() const;
    bool TakesWhatWasTyped();
    bool IsOpenToday() const;  // or tells the player

    Ref<SceneObject> m_ObjSearch, m_ObjBuy, m_ObjRegist, m_ObjYesOrNo;
    Ref<SceneObject> m_currencyRow, m_fee, m_notice;
    Ref<ItemPicture> m_picture;
    Ref<Label> m_name, m_about;
    std::vector<Ref<Button>> m_currencies, m_orders;
    Ref<Label> m_offerCount, m_offerPrice;
    Ref<Sprite> m_offerCurrency;
    Ref<Label> m_owned, m_proceeds;
    Ref<InputField> m_countInput, m_priceInput;
    std::vector<Ref<SceneObject>> m_missing;  // marks at currency, count and price
    Ref<Button> m_sellButton;
    std::vector<Ref<SceneObject>> m_questions;  // to offer, to buy, to take back
    Ref<Label> m_askedCount, m_askedPrice, m_askedFee;
    Ref<Sprite> m_askedCurrency;

    MARKET_POPUP m_state{};
    const ItemInfo* m_selectItem = nullptr;
    Item m_selectItemTable;  // to sell, the player's own copy
    Offer m_marketItem;
    int m_myCount = 0;
    int m_SellCount = 0, m_SellPrice = 0;
    bool m_hasCurrency = false;  // chosen for this offer
};
