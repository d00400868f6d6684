#pragma once
#include "avatar/model/look_types.h"
#include "platform/scene/component.h"
#include "shop/items/item_order.h"

class Category;
class CustomUIInput;
class ItemListWrap;
class ItemSlot;
class PopupList;
class Preview;
class StyleFilter;
enum class EmptyReason;

// A screen of the shop's scene that lists items beside the avatar on which they are tried on.
class ShopUI_Base : public Component {
    COMPONENT(ShopUI_Base)
public:
    void OnCreate() override;

    Ref<Preview> GetPreview();
    GENDER GetNowGender() const { return m_Gender; }  // whose items it lists

    // A cell has been tapped: its item is put on or taken off.
    virtual void SelectItem(ItemSlot& cell, bool isOn, int slotNum);
    virtual void SetItemInfo(ItemList items);
    virtual ItemList Filter() { return {}; }  // what it lists now
    virtual void ReloadItem();                // the cells are filled again where they are

protected:
    void ShowList(ItemList items);  // from its top

    Ref<ItemListWrap> m_Wrap;
    ItemList m_ItemInfoArray;  // the list that it was last given
    GENDER m_Gender{};

private:
    Ref<Preview> m_Preview;
};

// One whose list the player narrows and orders: by kind, sub-category, body type, name, style and colour.
class ShopUI_Filter : public ShopUI_Base {
    COMPONENT(ShopUI_Filter)
public:
    void OnCreate() override;
    void OnDestroy() override;

    FILTER_TYPE FilterType() const { return m_FilterType; }
    virtual void SetFilterType(FILTER_TYPE type);  // without a sub-category
    std::string FilterString() const;

    void ItemCategory(FILTER_TYPE type);  // a button of the menu of kinds
    void SetCategory(PARTS_CATEGORY category);
    void SetCategory(ACCESSORY_CATEGORY category);
    void ChangeFigure();
    virtual void ChangePrice();
    void UpdateFilter();

    // Style and colour, of the kind that is listed or of one that the player picks for this.
    void OnClickItemType(FILTER_TYPE type);
    void OnClickItemType(const SceneObject& button);  // which says by its name
    void ClickStyle();
    void ClickColor();

protected:
    virtual EmptyReason WhyEmpty() const;
    ItemFilter ChosenFilter() const;
    // The entries of a drop-down list; the first one is chosen.
    static void Fill(Ref<PopupList> list, std::vector<std::string> entries);

    FILTER_TYPE m_FilterType{};
    PARTS_CATEGORY m_FilterSubType_Parts{};
    ACCESSORY_CATEGORY m_FilterSubType_Acc{};
    ITEM_SORTRING_TYPE m_FilterSorting{};
    FILTER_FIGURE m_FilterFigure{};
    FILTER_TYPE m_selectType{};  // whose styles there are to choose from
    Ref<StyleFilter> m_styleFilter;
    Ref<PopupList> m_Figure, m_Price;

private:
    void BindControls();

    Ref<Category> m_categories;  // not every screen has them
    Ref<SceneObject> m_kinds;    // the style filter's buttons
    Ref<CustomUIInput> m_FilterInput;
};
