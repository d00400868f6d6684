#pragma once
#include "core/popups/popup_base.h"
#include "platform/scene/routine.h"

class Button;
class ItemPicture;
class Label;
class MoveLabel;
class Sprite;
enum class TABLE_TYPE : int;
struct ItemInfo;

// An item of the list: how many the player has, what one more costs, and a button for either.
class ItemSelectSlot_BuyAndUse : public Component {
    COMPONENT(ItemSelectSlot_BuyAndUse)
public:
    void SetInfo(const ItemInfo& info);
    void UpdateItem();  // the player has another number of it now
    void OnClickUse();
    void OnClickPurchased();

private:
    void ShowPrice();
    void ShowLimit();

    const ItemInfo* m_info = nullptr;
    Ref<ItemPicture> m_picture;
    Ref<MoveLabel> m_ItemLabel;
    Ref<Label> m_labelUseCount, m_PriceLabel, m_LimitedLabel;
    Ref<Sprite> m_spritePrice;
    Ref<SceneObject> m_LimitedTag;
    Ref<Button> m_btnUse;
};

// Things that are used on the spot, such as a pet's food. What is missing can be bought here, in shop and waiting room.
class PopupItemSelect_BuyAndUse : public Popup_Base {
    COMPONENT(PopupItemSelect_BuyAndUse)
public:
    using Items = std::vector<const ItemInfo*>;

    // `onUse` hears which item the player takes. The list stays until it or the player closes it.
    static Routine Open(Component& host, Items items, std::string title, Callback<void(const ItemInfo&)> onUse,
                        Callback<void()> onClose = {});
    static void CloseOpen();  // if there is one

    void OnEnable() override;
    void OnDisable() override;
    void Init(const Items& items, const std::string& title);
    void BuyingOption(const ItemInfo& item);
    void Close();

    Callback<void(const ItemInfo&)> OnCallUse;
    Callback<void()> OnCallClose;

protected:
    void OnClosePopup() override;

private:
    void UpdateItems();
    Routine UpdateSoon();
    Routine BuyInRoom(TABLE_TYPE type, int id);

    Ref<SceneObject> m_ItemSlot;  // to copy
    Ref<SceneObject> m_Grid;
    Ref<Label> m_Label;
    std::vector<Ref<ItemSelectSlot_BuyAndUse>> m_ObjList;
    Routine m_updating, m_buying;
};
