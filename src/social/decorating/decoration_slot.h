#pragma once
#include "platform/scene/scene_object.h"

class Button;
class Label;
class TextureAsset;
enum class COUPLE_TYPE : int;
enum class TABLE_TYPE : int;
struct EquipInfo;

// A card with one decoration of a player's, couple's or fam's page. Its button wears the item or buys it.
class DecorationSlot : public Component {
    COMPONENT(DecorationSlot)
public:
#define DECORATION_STATE_LIST(X) X(None, 0) X(Had, 1) X(Used, 2) X(Locked, 3)
    ENUM_IN_CLASS(ItemState, DECORATION_STATE_LIST)  // for sale, owned, worn, beyond the buyer's level
#undef DECORATION_STATE_LIST

    void SetData(COUPLE_TYPE type, uint32_t id);
    virtual void RefreshData();
    virtual void ItemFunction();  // of its button
    virtual void UpdateItem() {
        RefreshData();
    }  // it has been bought
    ItemState CurrentItemState() const {
        return m_state;
    }
    bool IsLoading() const;  // its picture

protected:
    struct Facts {
        const EquipInfo* item = nullptr;  // none that the catalogue lacks
        bool isUsed = false;
        bool isDefault = false;         // everybody has it
        int level = 0, limitLevel = 0;  // the buyer's, and what the item takes
    };
    explicit DecorationSlot(TABLE_TYPE table) : m_table(table) {}
    virtual Facts GetFacts() const = 0;
    virtual void Equip() = 0;
    virtual std::string DefaultExpiration() const {
        return "";
    }
    void Show(ItemState state, const std::string& expiration = "", const std::string& level = "");

    COUPLE_TYPE m_type{};
    uint32_t m_id = 0;

private:
    Routine Buy();

    TABLE_TYPE m_table;
    ItemState m_state = ItemState::None;
    Ref<TextureAsset> ItemIcon;
    Ref<Label> ItemName, ItemExpiration, ItemLevel;
    Ref<Button> ItemButton;
    std::string m_Sprites = "cha_item_btn_";  // of the button, with "buynow", "equip", "equipped" or "grade" after it
};
