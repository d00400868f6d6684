#pragma once
#include "platform/scene/component.h"
#include "platform/scene/routine.h"

class DyeingComplatePanel;
class DyeingMainPanel;
class Dyeing_IngPopup;
class Preview;
struct CompositionTable;
struct EquipInfo;
struct ItemInfo;

// A colour of an item, or the surprise, of which only the server knows what it will be.
struct DyeingItemData {
    const ItemInfo* info = nullptr;
    bool Ramdom = false;
    std::shared_ptr<CompositionTable> recipe;
};

// The colours of an item, tried on the avatar beside the window. What the player owns can be dyed.
class DyeingUI : public Component {
    COMPONENT(DyeingUI)
public:
    enum class eUI_STATE { None, Inventory, Shop };  // where it was opened
    enum class State { None, Main, Dyeing, Complate };

    static void Open(Component& host, const ItemInfo& item, eUI_STATE from);

    void Init(const ItemInfo& item, eUI_STATE from);
    void View(State state);
    void Close();

    void TryOn(const ItemInfo& colour, bool isOn);
    const ItemInfo& SelectInfo() const { return *m_SelectInfo; }
    const std::vector<DyeingItemData>& Colours() const { return m_listGroupItem; }
    bool IsFromShop() const { return m_eUiState == eUI_STATE::Shop; }

    static bool IsRare(const ItemInfo& item);

private:
    // What the closet has on the avatar, and a colour takes off.
    struct Worn {
        const ItemInfo* item = nullptr;
        int slot = -1;
    };

    void FindColours();
    Routine LoadDyeingItem();
    void RestoreAvatar();

    const ItemInfo* m_SelectInfo = nullptr;
    eUI_STATE m_eUiState = eUI_STATE::None;
    std::vector<DyeingItemData> m_listGroupItem;
    const ItemInfo* m_RewardItem = nullptr;
    const ItemInfo* m_triedOn = nullptr;
    std::vector<Worn> m_EquipItem;
    Routine m_dyeing;
    Ref<Preview> m_preview;

    Ref<DyeingMainPanel> m_MainPanel;
    Ref<Dyeing_IngPopup> m_IngPanel;
    Ref<DyeingComplatePanel> m_ComplatePanel;
};
