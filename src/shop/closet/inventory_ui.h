#pragma once
#include "platform/scene/routine.h"
#include "shop/closet/magic_closet_choice.h"
#include "shop/items/shop_ui_base.h"

class AutoBuyingManager;
class BroochLab;
class ItemTooltip;
class Label;
class MagicCloset_UI;
class WareHouseUI;
enum class eItemDelectType : int;
struct FigureChar;
struct GeneralInfo;

// The closet: what the player owns, by kind, beside the avatar on which it is tried on. What can't be worn is used.
class InventoryUI : public ShopUI_Filter {
    COMPONENT(InventoryUI)
public:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void OnDestroy() override;

    // ---- The list
    void SetItemInfo(ItemList items) override;
    ItemList Filter() override;
    void UpdateItem();       // the player owns other things now; the view stays where it is
    void UpdateLabelInfo();  // only their numbers
    void ChangePrice() override;
    void DeleteItem(const ItemTableClass& item, eItemDelectType type, bool refreshMaterial);
    Ref<ItemTooltip> Tooltip() const { return m_ItemTooltipScript; }

    // ---- The avatar
    void SelectItem(ItemSlot& cell, bool isOn, int slotNum) override;
    void Confirm();  // the player wears what it has on

    // ---- Its special modes (inventory_modes.cpp). Each has a menu of kinds and a panel of its own, and a touch on a
    // cell chooses the item for the panel, or tries on what lies in a warehouse.
    enum class Mode { NORMAL, MAGIC_CLOSET, BROOCH_LAB, WAREHOUSE };
    bool IsMagicCloset() const { return m_mode == Mode::MAGIC_CLOSET; }
    bool OnBroochLab() const { return m_mode == Mode::BROOCH_LAB; }
    bool OnWareHouse() const { return m_mode == Mode::WAREHOUSE; }
    bool IsChoosing() const { return IsMagicCloset() || OnBroochLab(); }
    bool IsChosen(const ItemTableClass& item) const;

    int SelectMagicCount() const;
    void MagicClosetRemoveItem(const ItemTableClass& item);
    bool IsMagicClosetLuckyCoin() const { return LuckyCoinCount != 0; }
    void UseLuckyCoin(uint32_t count) { LuckyCoinCount = count; }  // for the next synthesis; 0: none
    Routine MagicCloset_Synthesis();
    void ShowTickets();
    void OnMagicClosetPreview();
    void OnMagicClosetPopup();
    void OnMagicClosetChangeFigure();

    Ref<WareHouseUI> WareHouse() const { return m_WareHouseScript; }
    Ref<BroochLab> Lab() const { return m_BroochLabScript; }

    // ---- Its size
    static constexpr int UID_EXTEND_CLOSET = 103;
    Routine ExtendCloset();
    void RefreshClosetLabel();

protected:
    EmptyReason WhyEmpty() const override;

private:
    ItemList SourceOf(FILTER_TYPE kind) const;
    void ShowCounts();
    void InvenChanged();
    Routine UpdateWhenFetched();
    Routine WearShown();
    Routine WaitForExtendCloset();

    void Enter(Mode mode, FILTER_TYPE kind);
    void EndMode();
    void Leave();
    static void ShowShopTag(bool isShown);  // what stands around the avatar
    void MagicClosetButton(bool isActive);
    void BroochLabButton(bool isActive);
    void WareHouseButton(bool isActive);
    void ChooseForMagicCloset(const std::shared_ptr<ItemTableClass>& item, bool isOn);
    void MagicClosetUseSuccess(bool isSuccess);
    void ChooseForBroochLab(const std::shared_ptr<ItemTableClass>& item);
    void ForgetWhatIsGone();
    void ShowChoice();
    void ShowRare(FigureChar look);
    void NotifyOkPopup(const std::string& text);

    // Using what can't be worn (inventory_use.cpp).
    void Use(const GeneralInfo& item);
    bool OpenBox(const GeneralInfo& item);  // false: it is none
    bool UseForFam(int id);                 // false: it is for something else
    void UseItem(int id);
    Routine AskToUse(int id, std::string question);
    void ItemUseResult(int itemID, bool success);

    std::vector<Ref<Label>> m_counts;  // how many of a kind there are, and may be
    Ref<Label> m_ExtendClosetCount;
    Ref<ItemTooltip> m_ItemTooltipScript;
    Ref<AutoBuyingManager> m_buyingManager;  // on test servers

    Mode m_mode = Mode::NORMAL;
    std::vector<Ref<SceneObject>> m_menus, m_panels;  // by mode
    Ref<MagicCloset_UI> m_MagicClosetScript;
    Ref<SceneObject> m_MagicCloset_Popup, m_MagicCloset_Preview;
    Ref<Label> m_MagicClosetCountLabel, m_MagicClosetRareLabel;
    MagicClosetChoice m_SelectMagicCloset;
    uint32_t LuckyCoinCount = 0;
    FIGURE m_MagicClosetPreviewFigure = FIGURE::F2;
    Ref<BroochLab> m_BroochLabScript;
    Ref<WareHouseUI> m_WareHouseScript;
    Routine m_updating, m_confirming, m_asking, m_extending, m_coLoadPaperDraw;
};
