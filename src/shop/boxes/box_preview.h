#pragma once
#include "data/catalogue/item_types.h"
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"
#include "shop/boxes/low_music.h"

class BoxPreview_PackageResult;
class BoxPreview_RamdomResult;
class Grid;
class ItemSelectSlot;
class Label;
class Preview;
class Sprite;
enum class TextEnum : int;
struct BoxItemInfo;
struct EquipInfo;
struct GeneralInfo;
struct ItemTableClass;

#define BOX_PREVIEW_LIST(X) \
    X(NONE, 0)              \
    X(SELECT, 1) X(RANDOM, 2) X(PACKAGE, 3) X(TREASURE_GOLD, 4) X(TREASURE_SILVER, 5) X(TREASURE_BRONZE, 6)
ENUM(BOX_PREVIEW, BOX_PREVIEW_LIST)

// What a treasure of this metal needs; none for other boxes.
struct TreasureKind {
    int key;  // the material that opens it
    const char* metal;
    const char* openButton;
    TextEnum missingKey;
    static const TreasureKind* Of(BOX_PREVIEW kind);
};

// Shows what a box holds before it is opened or bought. Beside the avatar, what can be worn is tried on. The shop's scene
// has one in place of the older windows, if its catalogue says so.
class BoxPreview : public Component {
    COMPONENT(BoxPreview)
public:
    using Contents = std::vector<std::shared_ptr<BoxItemInfo>>;
    static Ref<BoxPreview> Inst() { return m_inst; }
    static BOX_PREVIEW GETTYPE(const GeneralInfo& box);

    void OnCreate() override;
    void OnDestroy() override;

    void Open(const GeneralInfo& box);                                         // the player's own, to be opened
    void Open(const GeneralInfo& box, std::shared_ptr<ItemTableClass> offer);  // one of the catalogue, to be bought
    void PreviewOpen(const GeneralInfo& box);                                  // only to be looked at
    bool IsOpen() const { return m_info != nullptr; }
    void GoBack();  // a prize that waits has to be accepted first
    void Close();

    void ItemOpen();
    void ItemBuy();
    void ShowContents();  // again, when nothing has come of the opening

private:
    void Show(const GeneralInfo& box);
    void ShowButtons();
    void FillList();
    void ShowResult(Component& result);

    Ref<Preview> Avatar() const;
    EquipInfo* WearableIn(int slot) const;
    void ClickSlot(int slot);
    Routine Choose(int slot);
    void Select(int slot);
    void Undress();

    Routine AskForChosen();
    void SelectBoxSuccess(int id, bool isSuccess);
    void PackageBoxSuccess(bool isSuccess);
    void BuyingOptionClosed(bool isYes);

    const GeneralInfo* m_info = nullptr;
    BOX_PREVIEW m_BoxType{};
    Contents m_contents;
    std::shared_ptr<ItemTableClass> m_offer;  // none: it isn't for sale here
    bool m_isOwned = false;
    int m_selected = -1;
    int m_worn = -1;        // what the avatar tries on
    bool m_isSent = false;  // the answer to its opening is on its way
    LowMusic m_music;
    Routine m_choosing, m_asking;

    Ref<SceneObject> m_content, m_window, m_shade;
    Ref<Label> m_TitleLabel;
    Ref<SceneObject> m_selectLabel, m_randomLabel, m_packageLabel;
    Ref<SceneObject> m_itemScrollRes;  // to copy
    Ref<Grid> m_itemScroll;
    std::vector<Ref<ItemSelectSlot>> m_listScroll;
    Ref<SceneObject> m_btnOpen, m_btnPrice, m_keys;
    Ref<Label> labelKeyCount, m_priceLabel;
    Ref<Sprite> m_priceType;
    Ref<BoxPreview_RamdomResult> m_RandomResult;
    Ref<BoxPreview_PackageResult> m_PackageResult;

    static inline Ref<BoxPreview> m_inst;
};
