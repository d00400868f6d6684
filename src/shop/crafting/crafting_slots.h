#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/scene_object.h"

class ItemPicture;
class Label;
class MoveLabel;
class Panel;
class Widget;
struct CreateItemInfo;
struct ItemInfo;

// An item in the crafting window, with a frame while it is chosen. A touch raises the event of its kind.
class CraftingSlot : public Component {
    COMPONENT(CraftingSlot)
public:
    void OnEnable() override { ShowFocus(false); }
    void ShowFocus(bool hasFocus);
    const ItemInfo* Info() const { return m_info; }

protected:
    void Show(int slotIndex, const ItemInfo* info);  // none: it hides
    int m_slotIndex = 0;

private:
    const ItemInfo* m_info = nullptr;
    Ref<ItemPicture> m_picture;
    Ref<MoveLabel> m_name;
    Ref<Widget> FocuseSprite;
};

// A material that the blueprint takes, with how many the player has and how many it needs.
class ItemSlot_Material : public CraftingSlot {
    COMPONENT(ItemSlot_Material)
public:
    void SetInfo(int slotIndex, const ItemInfo* info, int owned = 0, int needed = 0);
    void ShowMaterialInfo();

private:
    Ref<Label> CountLabel;
};

// Something that the blueprint can make.
class ItemSlot_Optional : public CraftingSlot {
    COMPONENT(ItemSlot_Optional)
public:
    void SetInfo(int slotIndex, std::shared_ptr<CreateItemInfo> itemInfo);
    void Select();

private:
    std::shared_ptr<CreateItemInfo> m_itemInfo;
};

// Tells what a touched item is, beside its slot. A second touch on it closes it.
class MaterialPopup : public Component {
    COMPONENT(MaterialPopup)
public:
    void Open(const CraftingSlot& slot);
    void Close();
    Callback<void()> OnClosed;

private:
    Ref<Panel> m_mainPanel;
    Ref<Label> m_nameLabel, m_descriptionLabel;
    Ref<SceneObject> m_closeButton;  // behind all slots, while it is open
    glm::vec2 m_fromSlot{0};         // to the popup's middle
    float m_farthest = 0;            // from the window's middle, to either side
    const ItemInfo* m_itemInfo = nullptr;
};
