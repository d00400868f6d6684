#pragma once
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"
#include "platform/scene/component.h"

class Grid;
class Widget;

// A button of the menu of kinds: opens its kind in the list screen around it, and is marked while that is listed.
class ShopCategoryButton : public Component {
    COMPONENT(ShopCategoryButton)
public:
    void OnClick();
    void Show(FILTER_TYPE listed) const;

private:
    FILTER_TYPE Type{};
    Ref<SceneObject> m_mark;
};

// A button of the bar below: narrows the list of the screen around it to a sub-category.
class CategoryButton : public Component {
    COMPONENT(CategoryButton)
public:
    void SetCategory(PARTS_CATEGORY category);
    void SetCategory(ACCESSORY_CATEGORY category);
    void OnClick();
    void FocusOn();
    void FocusOff();

    static const char* StringToCategory(PARTS_CATEGORY category);  // what its sprites' names begin with
    static const char* StringToCategory(ACCESSORY_CATEGORY category);

private:
    void ShowFocus(bool hasFocus);

    PARTS_CATEGORY m_Categort_Parts{};
    ACCESSORY_CATEGORY m_Categort_Acc{};
    std::string m_pictures = StringToCategory(PARTS_CATEGORY::NONE);
    bool m_isFocus = false;
};

// The sub-categories of a kind, such as the lengths of hair. Its first button stands for all of them.
class Category : public Component {
    COMPONENT(Category)
public:
    void Show(FILTER_TYPE kind, GENDER gender);

private:
    void LeaveRoom(bool isLeft);

    Ref<Grid> m_Grid;
    Ref<Widget> m_list;  // below it, and as high as it leaves room for
    bool m_leavesRoom = false;
};
