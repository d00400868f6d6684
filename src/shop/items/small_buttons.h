#pragma once
#include "data/catalogue/item_types.h"
#include "platform/scene/component.h"

class TextureAsset;
struct ItemTableClass;

// Sets the period of all entries of the cart, and is lit while it was the last one to do so.
class AllExpiryDay_Button : public Component {
    COMPONENT(AllExpiryDay_Button)
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnClick();

private:
    void SelectAllDay(DAY day);

    DAY m_Day = DAY::Day1;
};

// An item that lies in the magic closet. A tap takes it out.
class MagicCloset_SlotIcon : public Component {
    COMPONENT(MagicCloset_SlotIcon)
public:
    using Item = std::shared_ptr<ItemTableClass>;

    void AddItem(Item item);
    void DeleteIcon();
    void Empty();
    void OnClick();

private:
    Ref<TextureAsset> Icon() const;

    Item m_Item;
    Routine m_loading;  // or a second tap would hit another item
};
