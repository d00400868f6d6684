#include "shop/boxes/popup_item_select.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "core/widgets/move_label.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "shop/boxes/box_contents.h"
#include "shop/shop_records.h"
#include "social/quests/reward_icon.h"

REFLECT(ItemSelectSlot, Component, FIELDS(m_reward, m_ItemLabel, m_ItemCount), METHODS(OnClick))
REFLECT(PopupItemSelect, Popup_Base, FIELDS(m_ItemSlot, m_Grid, m_Label), METHODS(Close))

// ---- A row

static std::string PeriodOf(DAY day) {
    constexpr std::pair<DAY, TextEnum> PERIODS[] = {{DAY::Day1, TextEnum::Expiration_1Day},
                                                    {DAY::Day7, TextEnum::Expiration_7Days},
                                                    {DAY::Day30, TextEnum::Expiration_30Days},
                                                    {DAY::UNLIMITED, TextEnum::Expiration_Indefinite}};
    for (auto [period, text] : PERIODS)
        if (period == day) return TextManager::GetText(text);
    return "";
}

static std::string CountOf(const BoxItemInfo& content) {
    using enum eItemType;
    if (NameOfAmount(content.ItemType)) return std::to_string(content.ItemSeq);
    bool isCounted =
        content.ItemType == Item_Gene || content.ItemType == Item_Material || content.ItemType == Item_Blueprint;
    if (!isCounted) return PeriodOf(content.Day);
    return TextManager::GetText(content.ItemCount > 1 ? TextEnum::Item_Pieces : TextEnum::Item_Piece,
                                content.ItemCount);
}

void ItemSelectSlot::Setting(const BoxItemInfo& content, int slot, PopupItemSelect& popup) {
    m_Slot = slot;
    m_ItemSelectScript = popup;
    std::optional<TextEnum> amount = NameOfAmount(content.ItemType);
    m_ItemLabel->SetText(amount ? TextManager::GetText(*amount) : NameOf(content));
    m_ItemCount->SetText(CountOf(content));
    m_reward->Show({content.ItemType, IconIdOf(content), content.Day});
}

void ItemSelectSlot::OnClick() {
    if (m_ItemSelectScript) m_ItemSelectScript->ClickItem(m_Slot);
}

// ---- The window

Routine PopupItemSelect::Open(Component& host, Contents contents, std::string title, Callback<void()> onClose,
                              Callback<void(int slot)> onClick) {
    auto fill = [contents, title, onClose, onClick](PopupItemSelect& popup) {
        popup.Init(contents, title);
        popup.OnCallClose = onClose;
        popup.OnCallClickItem = onClick;
    };
    co_await OpenWindow<PopupItemSelect>(host, {.type = UITYPE::POPUP_ITEMSELECT,
                                                .life = ScreenLife::PopupOfScene,
                                                .hold = Busy::NoTouch,
                                                .then = {&host, fill}});
    if (!UIManager::Inst()->Loaded(UITYPE::POPUP_ITEMSELECT)) onClose();
}

void PopupItemSelect::Init(const Contents& contents, const std::string& title) {
    for (const Ref<SceneObject>& row : std::exchange(m_ObjList, {})) {
        row->SetActive(false);
        Scene::Destroy(row);
    }
    if (!title.empty()) m_Label->SetText(title);
    for (const auto& content : contents) {
        SceneObject& row = Scene::Copy(*m_ItemSlot, m_Grid->Object());
        row.SetName(std::to_string(m_ObjList.size()));
        row.SetActive(true);
        row.Get<ItemSelectSlot>()->Setting(*content, int(m_ObjList.size()), *this);
        m_ObjList.push_back(row);
    }
    m_Grid->Reposition();
}

void PopupItemSelect::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
}

void PopupItemSelect::OnClosePopup() {
    if (!UIManager::Inst()->IsAsking()) Close();
}

void PopupItemSelect::Close() {
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::POPUP_ITEMSELECT);
    std::exchange(OnCallClose, {})();
}
