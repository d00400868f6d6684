#pragma once
#include "core/waiting/busy.h"
#include "net/request/event_component.h"
#include "platform/scene/callback.h"
#include "platform/scene/scene_object.h"

class Blacksmith;
class Button;
class ContactPanel;
class InputField;
class ItemPicture;
class ItemSlot_Material;
class ItemSlot_Optional;
class Label;
class MaterialPopup;
class NetComponent_CharacterInfo;
class NetComponent_CreateItem;
class Panel;
class ScrollView;
class Sprite;
enum class GENDER : int;
struct BlueprintInfo;
struct CreateItemInfo;
struct ItemInfo;
struct ItemTableClass;

// Turns a blueprint that the player owns into an item: what it takes, what it can make, and for whom. A blueprint that
// has been used lately waits, or is paid for. As a preview it only shows what there is to choose from.
class Blueprint : public Component {
    COMPONENT(Blueprint)
public:
    using Item = std::shared_ptr<ItemTableClass>;

    static bool IsCoolingDown(const ItemTableClass& item);  // it has been used lately
    // Opens it from any screen: Blueprint::Show(*this, item, true)
    static Routine Show(Component& host, Item item, bool isPreview, Callback<void(Blueprint&)> then = {});

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    void Open(Item itemTable, bool isPreview);
    // Run now, and again when the popup closes: whoever hides meanwhile.
    void EliminateExitFunction(Callback<void()> activeManager);
    void Exit();  // not while something is being made

    // Its buttons
    void ChangeGender();
    void OpenCreatePopup();
    void OpenSendPopup();
    void SubmitPopup();
    void CancelPopup();
    void OnClickCoolTimePopupShow();
    void OnClickCoolTimePopupHide();
    void OnClickResetCoolTime();

private:
    // What it shows
    void ReloadBlueprint();
    void SetGenderButton();
    void SetOptionalItems();
    bool CheckMaterials();
    void ResetButton();
    Routine FadeIn();
    void SelectMaterial(int selectSlot);
    void SelectItemInfo(int selectSlot, CreateItemInfo* itemInfo);
    void UnSelectMeterialSlot();
    void CloseAll();

    // Making
    void ShowPopup(bool isSendItem);
    Routine AskReceiver(std::string receiver);
    Routine Create(std::string receiver);  // empty: for the player
    static void RefreshShop();

    // The waiting time
    Routine ResetTimer();
    void ResetCoolTime();
    void ShowResetPopup();
    Routine BuyReset();

    Ref<Label> ItemName, ItemDescription;
    Ref<ItemPicture> m_picture;
    Ref<Sprite> BackgroundTexture;
    Ref<SceneObject> MainContainer;
    Ref<Panel> MaterialPanel;
    std::vector<Ref<ScrollView>> m_lists;  // materials and results
    Ref<Button> CreateNowButton, SendGiftButton, GenderButton;
    Ref<MaterialPopup> m_materialPopup;
    Ref<Blacksmith> m_blacksmith;

    Ref<Panel> PopupPanel;  // asks before something is made
    Ref<Sprite> ProducePopupSprite;
    Ref<Label> MessageLabel;
    Ref<InputField> NameInput;
    Ref<SceneObject> YesButton, NoButton;
    Ref<ContactPanel> m_contacts;

    Ref<SceneObject> goCoolTimeBt, goCoolTimePopup;
    Ref<Label> lbCoolTime, m_resetMessage, m_resetPriceLabel;

    std::vector<Ref<ItemSlot_Material>> m_materialSlot;
    std::vector<Ref<ItemSlot_Optional>> m_optionalSlot;
    Item m_itemTable;
    const BlueprintInfo* m_info = nullptr;
    GENDER m_nowGenger{};  // whose results are listed
    int m_materialSelectSlot = -1, m_optionalSelectSlot = -1;
    const CreateItemInfo* m_createItemInfo = nullptr;  // what has been picked
    const ItemInfo* m_itemInfo = nullptr;              // and its record
    bool isCheckMaterials = false;                     // there are enough of all
    bool m_isSendItem = false;
    bool m_isNowCreating = false;
    uint32_t m_resetPrice = 0;

    Request<NetComponent_CreateItem> m_NetCreateItem;
    Request<NetComponent_CharacterInfo> m_NetReqGender;
    Routine m_fadeIn, m_coolTime, m_making, m_resetting;
    Callback<void()> m_managerED;
};
