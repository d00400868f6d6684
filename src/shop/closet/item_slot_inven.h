#pragma once
#include "shop/items/item_slot.h"

class Button;
class InventoryUI;
class Sprite;
class TextureAsset;
enum class ACCESSORY_TYPE : int;
enum class TextEnum : int;
struct AccessoryInfo;

// A cell of the closet: until when the player has the thing, or how many of it, and whether it is worn. A touch tries
// it on or uses it.
class ItemSlot_Inven : public ItemSlot {
    COMPONENT(ItemSlot_Inven)
public:
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;

    void SetInfo(Item item) override;
    void Focus() override;
    void FocusMessege() override;

    void Delete();
    void AlchemyDelect();
    void Dyeing();
    void OpenItemToolTip();
    void ClickWareHouseBtn();
    void PetInfo();  // opens the window of the pet that it shows
    void UpdateExpiration();

private:
    struct Question {
        TextEnum text;
        bool refreshMaterial = false;  // it turns to dust
    };

    Ref<InventoryUI> Closet() const;
    const AccessoryInfo* Accessory() const;  // none for anything else
    bool IsOfKind(ACCESSORY_TYPE type) const;
    bool IsGeneral(const char* kind) const;
    bool IsTriedOn();
    bool IsInUse() const;  // which the player is told
    void ShowPlace();
    Question AskBeforeDeleting() const;
    void NameChange(uint64_t itemUID);

    Ref<TextureAsset> m_ActionIcon;
    Ref<SceneObject> m_DeleteButton, m_AlchemyButton, m_DyeingButton, m_Equipped, m_petinfo;
    Ref<Label> m_ExpirationLabel;
    Ref<Button> m_ReadingGlasses;   // shows what a brooch brings
    Ref<Button> m_WareHouseButton;  // moves it to the other side
    Ref<Sprite> m_SelectCount;      // how many lie in the brooch lab
    bool m_isEquiped = false;
};
