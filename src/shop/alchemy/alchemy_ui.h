#pragma once
#include "platform/scene/component.h"

class Alchemy_Delect;
class Alchemy_Synthetics;
class Sprite;
struct ItemInfo;
struct ItemTableClass;

// What becomes of an item that the player owns: it goes into a mixture, or is taken apart.
class AlchemyUI : public Component {
    COMPONENT(AlchemyUI)
public:
    using Item = std::shared_ptr<ItemTableClass>;

    static void Open(Component& host, Item copy);

    void Init(Item copy);
    void Close();
    void ShowAdd();  // the tabs
    void ShowDelect();

    const Item& Copy() const { return m_copy; }
    const ItemInfo& GetSelectItem() const { return *m_selectItem; }

private:
    enum class eStateView { NONE, DELECT, ADD };
    void View(eStateView view);

    Item m_copy;  // the one that was touched, whatever its cell shows by now
    const ItemInfo* m_selectItem = nullptr;
    bool m_isAddPanel = false;  // something can be made of it
    eStateView m_eStateview = eStateView::NONE;

    Ref<Alchemy_Delect> m_panelDelect;
    Ref<Alchemy_Synthetics> m_panelAdd;
    Ref<Sprite> m_buttonAdd, m_buttonDel;
};
