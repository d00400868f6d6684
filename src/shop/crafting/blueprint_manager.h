/*
 * Declares the tabbed list of blueprints and the slot that shows one entry of it. The three tap
 * handlers differ only in the tab they hand to ShowTap.
 */
#pragma once
#include "platform/scene/scene_object.h"

class Button;
class Grid;
class ItemPicture;
class Label;
class MoveLabel;
class ScrollView;
struct ItemTableClass;

// The player's blueprints, in three tabs. It hides while one of them is open.
class BlueprintManager : public Component {
    COMPONENT(BlueprintManager)
public:
    using Item = std::shared_ptr<ItemTableClass>;
    using ItemList = std::vector<Item>;

    void OnCreate() override;
    void ReloadBlueprintList();
    void OnNormalTap() { ShowTap(BlueprintTap::NORMAL); }
    void OnMagicTap() { ShowTap(BlueprintTap::MAGIC); }
    void OnEventTap() { ShowTap(BlueprintTap::EVENT); }
    void OnBlueprint(Item item);
    void OnCloseButton();

private:
    // NORMAL is 1 and EVENT is 3, while m_blueprints has the places 0 to 2, so a tab's value can't
    // serve as its index as it stands.
    enum class BlueprintTap { NONE, NORMAL, MAGIC, EVENT };

    void ShowTap(BlueprintTap tap);
    void LoadBlueprint(bool resetScroll);
    void ManagerActive();

    Ref<ScrollView> Scroll;
    Ref<Grid> m_grid;
    std::vector<Ref<Button>> m_tapButtons;
    Ref<SceneObject> OriginalSlot;  // a row of them
    Ref<SceneObject> m_emptyHint;
    std::array<ItemList, 3> m_blueprints;  // by tab
    // NONE stands for no tab at all, so before the first ShowTap none of the three counts as the
    // current one.
    BlueprintTap m_currentTap = BlueprintTap::NONE;
    bool m_openBlueprintPopup = false;
    Routine m_opening;
};

class BlueprintSlot : public Component {
    COMPONENT(BlueprintSlot)
public:
    void SetBlueprint(std::shared_ptr<ItemTableClass> item);  // none: it hides
    void OnClick();

private:
    std::shared_ptr<ItemTableClass> m_item;
    Ref<ItemPicture> m_picture;
    Ref<SceneObject> Cooltime;
    Ref<Label> Limit;
    Ref<MoveLabel> Name;
};
