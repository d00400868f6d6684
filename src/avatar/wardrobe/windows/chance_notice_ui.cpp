/*
 * Lists what a random box or the magic closet can give, one cell with a percentage for each entry.
 * Open checks the request, sets the title and leaves the request in m_request; the loop of
 * UpdateRutine, started when the window is enabled, takes it from there and lets Show build the
 * cells. CreateObject replaces the old cells, and ChanceNotice_Slot fills in the name, picture,
 * chance and amount or period.
 */
#include "avatar/wardrobe/windows/chance_notice_ui.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "shop/boxes/box_contents.h"
#include "shop/items/item_picture.h"
#include "shop/shop_records.h"

REFLECT(ChanceNotice_Slot, Component, FIELDS(m_picture, labelName, labelPercent, labelspan))
REFLECT(ChanceNoticeUI, Component, FIELDS(labelTitle, objSlotRes, scrollview), METHODS(Close))

namespace {

constexpr std::string_view BOX_REQUEST = "GENERAL", CLOSET_REQUEST = "MAGICCLOSET";

// "GENERAL_12" gives "GENERAL". Without an underscore find returns npos, so substr keeps the whole
// text, as "MAGICCLOSET" needs.
std::string KindOfRequest(const std::string& param) {
    return param.substr(0, param.find('_'));
}

// "GENERAL_12" looks up general item 12. Another kind, a missing id or one that is no number gives
// null.
const GeneralInfo* BoxOfRequest(const std::string& param) {
    std::vector<std::string> pieces = Text::Split(param, '_');
    auto id = pieces.size() > 1 && pieces[0] == BOX_REQUEST ? Culture::ParseInt(pieces[1]) : std::nullopt;
    return id ? ItemManager::Item()->GetGeneralItem(*id) : nullptr;
}

// None means that the type is no currency, and the caller then treats it as a coupon or an item.
std::optional<TextEnum> NameOfCurrency(eItemType type) {
    using enum eItemType;
    constexpr std::pair<eItemType, TextEnum> NAMES[] = {
        {Item_Beat, TextEnum::Beat},           {Item_RecycleCoin, TextEnum::Recycle}, {Item_Love, TextEnum::Couple},
        {item_BonusCash, TextEnum::BonusCash}, {Item_Cash, TextEnum::Cash},           {Item_Gold, TextEnum::Gold},
        {Item_LuckyCoin, TextEnum::LuckyCoin}};
    for (auto [currency, name] : NAMES)
        if (currency == type) return name;
    return std::nullopt;
}

}  // namespace

bool ChanceNoticeUI::IsChangeNoticeItem(const std::string& param) {
    const GeneralInfo* box = BoxOfRequest(param);
    // A "GENERAL_" request with an unknown id ends in the second check and fails it, as its kind
    // is not the closet's.
    return box ? box->GeneralItemType == "Randombox" : KindOfRequest(param) == CLOSET_REQUEST;
}

std::string ChanceNoticeUI::ConvetChanceNoticeParam(const ItemTableClass* table) {
    // Builds the form that BoxOfRequest splits again. Null gives an empty text, which Open
    // ignores.
    return table ? fmt::format("{}_{}", EnumName(table->TableType), table->ID) : "";
}

bool ChanceNoticeUI::IsChanceNoticeSceneState() {
    return SceneManager::NowScene() == SCENE::SHOP;
}

void ChanceNoticeUI::OpenFor(const std::string& param) {
    Ref<SceneObject> window = IsChanceNoticeSceneState() ? UIManager::Inst()->UIObj(UITYPE::CHANCE_NOTICE_UI) : nullptr;
    if (!window) return;
    // Enabling the window starts UpdateRutine, which later picks up the request that Open stores.
    window->SetActive(true);
    window->Get<ChanceNoticeUI>()->Open(param);
}

void ChanceNoticeUI::Open(const std::string& param) {
    if (param.empty()) return;
    std::string kind = KindOfRequest(param);
    // An unknown kind closes the window, while an empty request above leaves it as it is.
    if (kind != BOX_REQUEST && kind != CLOSET_REQUEST) return Close();
    labelTitle->SetText(TextManager::GetText(kind == BOX_REQUEST ? TextEnum::ChanceNotice_RandomBox
                                                                 : TextEnum::ChanceNotice_MagicColoset));
    m_request = param;
}

Routine ChanceNoticeUI::UpdateRutine() {
    while (true) {
        // The exchange empties m_request, so a request is shown once. If two arrive within the
        // same 0.15 seconds, the later one replaces the earlier and is the only one shown.
        if (!m_request.empty()) Show(std::exchange(m_request, {}));
        co_await Seconds(0.15);
    }
}

void ChanceNoticeUI::Show(const std::string& param) {
    // Serves both tables: CreateObject first makes one cell for each entry, so listObjects[i]
    // exists for every i below. nameOf gives the number that becomes the cell object's name.
    auto fill = [this](const auto& entries, auto nameOf) {
        CreateObject(entries.size());
        for (size_t i = 0; i < entries.size(); ++i) {
            listObjects[i]->Object().SetName(std::to_string(nameOf(*entries[i])));
            listObjects[i]->Init(*entries[i]);
        }
    };
    if (KindOfRequest(param) == CLOSET_REQUEST)
        fill(BinaryDataReader::MagiClosetPer, [](const MagicCloset_PerInfo& grade) { return grade.Level; });
    else if (const GeneralInfo* box = BoxOfRequest(param))
        fill(ItemManager::Item()->GetRandomBox(box->ItemGroup), IconIdOf);
}

// Throws away the old cells before it makes count new ones, so a count of 0 just clears the list.
void ChanceNoticeUI::CreateObject(size_t count) {
    constexpr size_t COLUMNS = 3, FITTING = 6;
    for (const auto& slot : std::exchange(listObjects, {})) {
        // Hidden first, so that an old cell cannot show among the new ones if it is destroyed only
        // later.
        slot->Object().SetActive(false);
        Scene::Destroy(&slot->Object());
    }
    for (size_t i = 0; i < count; ++i) {
        SceneObject& slot = Scene::Copy(*objSlotRes, objSlotRes->Parent());
        // Cell 4 lies in column 1 of row 1, at x 0 and y -148. The row comes from a whole-number
        // division, made before the conversion to float.
        slot.SetLocalPosition({float(i % COLUMNS) * 160 - 160, float(i / COLUMNS) * -217 + 69, 0});
        slot.SetActive(true);
        // Six cells fill two rows and fit the view, so dragging is switched on only from the
        // seventh.
        slot.Get<DragScrollView>()->SetEnabled(count > FITTING);
        listObjects.push_back(slot.Get<ChanceNotice_Slot>());
    }
    scrollview->ResetPosition();
}

void ChanceNoticeUI::Close() {
    CreateObject(0);
    Object().SetActive(false);
}

// The third label depends on the type: an amount for currencies, a number of pieces for genes,
// materials and blueprints, and a period for coupons and other items.
void ChanceNotice_Slot::Init(const BoxItemInfo& info) {
    using enum eItemType;
    const ItemTable& catalogue = *ItemManager::Item();
    int id = IconIdOf(info);
    if (std::optional<TextEnum> currency = NameOfCurrency(info.ItemType)) {
        labelName->SetText(TextManager::GetText(*currency));
        labelspan->SetText(std::to_string(info.ItemCount));
    } else if (info.ItemType == Item_Coupon || info.ItemType == Item_Coupon_ALL) {
        if (auto coupon = catalogue.GetCouponInfo(id)) labelName->SetText(coupon->ItemName);
        SetExpiration(info.Day);
    } else {
        const ItemInfo* item = catalogue.GetItemInfo(info.ItemType, id);
        // When the catalogue has no entry, the label keeps the text it was copied with.
        if (item) labelName->SetText(item->ItemName);
        if (info.ItemType == Item_Gene || info.ItemType == Item_Material || info.ItemType == Item_Blueprint)
            labelspan->SetText(TextManager::GetText(info.ItemCount > 1 ? TextEnum::Item_Pieces : TextEnum::Item_Piece,
                                                    info.ItemCount));
        else
            SetExpiration(info.Day);
    }
    m_picture->Show(info.ItemType, id);
    labelPercent->SetText(fmt::format("{}%", info.Percent));
}

void ChanceNotice_Slot::Init(const MagicCloset_PerInfo& info) {
    // Level 3 shows the picture "Pbt_closet_level3".
    m_picture->Show(nullptr, fmt::format("Pbt_closet_level{}", info.Level));
    labelPercent->SetText(fmt::format("{}%", info.Percent));
    labelName->SetText(TextManager::GetText(TextEnum::ChanceNotice_Level, info.Level));
}

void ChanceNotice_Slot::SetExpiration(DAY expiration) {
    constexpr std::pair<DAY, TextEnum> PERIODS[] = {{DAY::Day1, TextEnum::Expiration_1Day},
                                                    {DAY::Day7, TextEnum::Expiration_7Days},
                                                    {DAY::Day30, TextEnum::Expiration_30Days},
                                                    {DAY::UNLIMITED, TextEnum::Expiration_Indefinite}};
    // A period that is not in the list leaves the label unchanged.
    for (auto [period, text] : PERIODS)
        if (period == expiration) labelspan->SetText(TextManager::GetText(text));
}
