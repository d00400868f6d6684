#pragma once
#include "core/texts/text_enum.h"
#include "platform/scene/routine.h"
#include "shop/items/shop_ui_base.h"

class ItemTooltip;
class Label;
enum class eItemDelectType : int;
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
    void UpdateItem();  // the player owns other things now; the view stays where it is
    void DeleteItem(const ItemTableClass& item, eItemDelectType type, bool refreshMaterial);
    Ref<ItemTooltip> Tooltip() const { return m_ItemTooltipScript; }

    // ---- The avatar
    void SelectItem(ItemSlot& cell, bool isOn, int slotNum) override;
    void Confirm();  // the player wears what it has on

    // ---- Its size
    static constexpr int UID_EXTEND_CLOSET = 103;
    Routine ExtendCloset();
    void RefreshClosetLabel();

private:
    ItemList SourceOf(FILTER_TYPE kind) const;
    void ShowCounts();
    Routine WearShown();
    Routine WaitForExtendCloset();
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
    Routine m_confirming, m_asking, m_extending, m_coLoadPaperDraw;
};
