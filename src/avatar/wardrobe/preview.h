#pragma once
#include "avatar/model/figure_char.h"
#include "core/widgets/character_window_loading.h"
#include "platform/scene/component.h"

class CharInfo;
class Outfit;
class QuizDesk;
enum class NOWSHOPSTATE : int;
struct EquipInfo;
struct ItemInfo;
struct ItemTableClass;
struct PartsInfo;
struct SetInfo;

// The avatar on which things are tried on; it is added to that avatar's object. For each body type it keeps a look for
// the shop, and one with its inventory slots for the closet. One of all these is shown. It never talks to the server.
class Preview : public Component {
    COMPONENT(Preview)
public:
    using Look = std::shared_ptr<FigureChar>;
    using Slots = std::shared_ptr<FigureChar_Slot>;
    using Items = std::vector<EquipInfo*>;
    using ItemList = std::vector<std::shared_ptr<ItemTableClass>>;

    void OnCreate() override;
    void OnEnable() override { Listen(true); }
    void OnDisable() override;

    // Which panel is open; none outside the shop's scene, whose controller shares it.
    std::shared_ptr<NOWSHOPSTATE> m_ShopState;
    bool IsInven() const;

    // ---- What it shows
    FIGURE Figure() const { return m_Now->m_Figure; }
    GENDER Gender() const;
    Ref<CharInfo> GetCharInfo() const { return m_CharInfo; }
    Look GetNowFigure() const { return m_Now; }
    Slots GetFocusingSlot() const { return m_Focusing; }
    FigureChar_Slot GetFigureSlot() const { return *m_Focusing; }
    bool IsLoading() const;
    bool GetSpecialAni() const;
    bool IsCheckFigure(FIGURE figure) const;  // another one is shown; NONE stands for the player's
    void SetNowFigureChar(Look look, bool refreshPlayerPremiumAccessory);
    void UpdateChar();
    void OnUpdate() { UpdateChar(); }
    void CharacterPos();  // fits the avatar into the picture
    Routine SetLayer();
    void Shop(PARTS_TYPE type);  // it is glad of what was bought
    void StartIdle();

    // ---- Back to what the player wears, and between the panels
    void DefaultInfo();
    void Default();
    void Default(FIGURE figure);
    void DefalutPlayer();
    void InvenChar();
    void OnShopButton();
    void ResetCamera();
    void MagicClosetButton(bool isActive);
    void UpdateWear();   // the player wears the shown look now
    void ConfirmChar();  // and so does the player's record

    // ---- Body types (preview_figures.cpp). Accessories that fit all of them come along.
    void ChangeFigure(FIGURE figure);
    void ChangeFigure(FIGURE figure, bool ischange);  // as in the shop, and shown at once
    void OnChangeGender(GENDER gender);
    void SaveFigure();
    std::vector<AccessoryInfo*> CheckCommon() const;
    // Takes nowEquip off at once and leaves the rest to the routine ChangeFigureAndEquip, which waits for the figure.
    void ChangefigureAndEquip(FIGURE figure, const Items& list, bool isEvent, const Items& nowEquip, bool isReset);

    // ---- Trying on catalogue items (preview_equip.cpp). isEvent: the shop's samples of balloon and brooch go.
    void Equip(EquipInfo& info, bool isEvent = true);
    void ResetItemEquip(const Items& list);
    void Unequip(const EquipInfo& info, bool isEvent = true, bool isReEquipItem = true);
    bool IsUsed(const ItemInfo& info) const;

    // ---- And the copies in the player's inventory slots
    void EquipSlot(EquipInfo& info, int slotNumber);
    void UnequipSlot(const EquipInfo& info, int slot);
    bool IsUsed(const ItemInfo& info, int slotNumber) const;
    void ChangeSlotIndex(const ItemInfo& info, int slotNumber);
    void UnWear(const PartsInfo& info, int slotNum);  // the copy was deleted
    void UnWear(const AccessoryInfo& info, int slotNum);
    void UnWear(const SetInfo& info, int slotNum);
    void InitDefaultFigure(FIGURE figure);
    void SetDefaultPartsSlot(FIGURE figure, PARTS_TYPE type, int slotNumber);
    void SetDefaultAccSlot(FIGURE figure, ACCESSORY_TYPE type, int slotNumber);

    // ---- A quiz desk
    void EquipQuizTable(AccessoryInfo& info, int slotNumber);
    void UnEquipQuizTable(const AccessoryInfo& info);
    void DestroyQuizTable(bool isUpdateChar);

    // ---- Whole looks (preview_transfer.cpp). A list is hair, face, tunic, pants, shoes, set, body type, accessories.
    ItemList GetAllEquip() const;
    void SetAllEquip(const ItemList& itemList);
    static int SetCoordiItem(const ItemTableClass& item);  // its id; -1 for what the player's guild may not have yet
    void SetInvenChar(Look look);
    void SetInvenSlot(const FigureChar_Slot& slot);
    void SetTempChar(const FigureChar& look, bool isRare);  // shown, but not kept
    void SetCordiChar(const FigureChar& look, const FigureChar_Slot& slot);

private:
    // What is kept for one body type.
    struct Hanger {
        Look shop, inven;
        Slots slots;
    };

    void SetInitInfo();
    void Listen(bool isListening);
    Hanger& HangerOf(FIGURE figure);
    static FigureChar WornLook();
    static void CloseSamples();
    bool ChangesBody() const;
    void Redraw();
    void Dress(const FigureChar& look, bool isRare, bool isReset);
    Routine EndDisplayWhenDressed();
    void ResetInventorySide(bool isShown);
    void ShowInventorySide(FIGURE figure);

    void ChangeShopFigure(FIGURE figure);
    void ChangeInvenFigure(FIGURE figure);
    Routine RedrawWhenQuiet();
    Routine ChangeFigureAndEquip(FIGURE figure, ItemList list, bool isEvent, bool isUndressing, bool isReset);

    void TryOn(EquipInfo& info, std::optional<int> slot);
    void PutOn(EquipInfo& info, std::optional<int> slot);
    void PutOnAccessory(AccessoryInfo& item, std::optional<int> slot);
    void TakeOff(const EquipInfo& info, bool isOwned, bool isReEquipItem);
    void TakeOffAccessory(const AccessoryInfo& info, bool isOwned, bool isReEquipItem);
    void SetSkin(float blend);
    Outfit Shown(bool isOwned) const;

    Ref<CharInfo> m_CharInfo;
    Ref<QuizDesk> selectQuizTable;
    std::map<FIGURE, Hanger> m_hangers;
    Look m_Now = std::make_shared<FigureChar>();  // one of the hangers', as a rule
    Slots m_Focusing = std::make_shared<FigureChar_Slot>();
    FIGURE m_MaleFigure{}, m_FemaleFigure{};  // shown last, of each gender
    FIGURE m_InvenFigure{}, m_ShopFigure{};   // the same for the closet, and for the shop in the player's gender
    FigureSpinner m_spinner;                  // while it is being dressed
    Routine m_loadingCheck;
    bool m_ignoresGender = false;
};
