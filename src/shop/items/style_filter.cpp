/*
 * Narrows item lists by the styles and colours that the player has ticked in two popups.
 * SetFilterType starts a fresh choice for a kind, with everything ticked; a tap on an option
 * toggles it, redraws the checks and buttons and then runs the update callbacks, after which the
 * owner is expected to call Fileter again. SetFilterType must come before the first filtering,
 * because until then no style is chosen, not even ALL. Options and panels are matched to
 * enumeration members by their object names, so those names are part of the contract.
 */
#include "shop/items/style_filter.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"

REFLECT(StyleFilter, Component,
        FIELDS(m_ItemStylePopup, m_ItemColorPopup, m_panels, m_colorOptions, m_StypeBtn, m_ColorBtn),
        METHODS(ClickBtn, ClickColorBtn, Close))

namespace {

bool HasColors(FILTER_TYPE type) {
    // Depends on the order of FILTER_TYPE: a new member between ALL and SEARCH gets colours by its
    // position.
    return type >= FILTER_TYPE::ALL && type <= FILTER_TYPE::SEARCH;
}

// Lists of these are left as they are.
bool IsNarrowed(FILTER_TYPE type) {
    using enum FILTER_TYPE;
    return HasColors(type) && type != PET && type != CLOTHE && type != COUPLE && type != EVENT && type != PROFILE &&
           type != FAMPROFILE;
}

StyleTag PanelOf(FILTER_TYPE type) {
    switch (type) {
        case FILTER_TYPE::FACE:
            return StyleTag::Face;
        case FILTER_TYPE::HAIR:
            return StyleTag::Head;
        case FILTER_TYPE::TUNIC:
            return StyleTag::Tunic;
        case FILTER_TYPE::PANTS:
            return StyleTag::Pants;
        case FILTER_TYPE::SHOES:
            return StyleTag::Shoes;
        case FILTER_TYPE::ACCESSORY:
            return StyleTag::Acc;
        default:
            // Kinds without a panel of their own, such as SET, share the one named ALL.
            return StyleTag::ALL;
    }
}

std::vector<ItemFillterType> StylesOf(FILTER_TYPE type) {
    std::vector<ItemFillterType> styles;
    if (!HasColors(type)) return styles;
    styles.push_back(ItemFillterType::ALL);
    // TUNIC gives "Tunic_", so the members whose names begin that way are its styles. The
    // underscore also keeps ALL, added above, from being found a second time for kinds that use
    // the ALL panel.
    std::string beginning = EnumName(PanelOf(type)) + "_";
    for (const EnumEntry& entry : EnumInfoOf(ItemFillterType{}).entries)
        if (std::string_view(entry.name).starts_with(beginning)) styles.push_back(ItemFillterType(entry.value));
    return styles;
}

std::vector<ColorFillter> AllColors() {
    std::vector<ColorFillter> colors;
    for (const EnumEntry& entry : EnumInfoOf(ColorFillter{}).entries)
        if (entry.value != int(ColorFillter::NONE)) colors.push_back(ColorFillter(entry.value));
    return colors;
}

// Clothes and accessories have a style and colours.
struct Look {
    ItemFillterType style = ItemFillterType::NONE;
    // A view of the catalogue entry's colours, valid as long as that entry is.
    std::span<const ColorFillter> colors;
};

template <class Info>
Look LookOf(const Info* info) {
    // An ID that the catalogue doesn't know gives style NONE and no colours, the same as a type
    // without a look.
    return info ? Look{info->ItemFilterType, info->ColorFillter} : Look();
}

Look LookOf(const ItemTableClass& item) {
    const ItemTable& catalogue = *ItemManager::Item();
    if (item.TableType == TABLE_TYPE::PARTS) return LookOf(catalogue.GetPartsItem(item.ID));
    if (item.TableType == TABLE_TYPE::ACCESSORY) return LookOf(catalogue.GetAccItem(item.ID));
    if (item.TableType == TABLE_TYPE::SET) return LookOf(catalogue.GetSetItem(item.ID));
    return {};
}

template <class Option>
void ShowChecks(const SceneObject& panel, const Choice<Option>& choice) {
    // Children whose names aren't members of Option are passed over, so a panel may hold other
    // objects. A matching one needs a "Check" child with a Sprite, whose alpha becomes 1 or 0.
    for (Ref<SceneObject> option : panel.Children())
        if (std::optional<Option> value = EnumFromName<Option>(option->Name()))
            option->FindChild("Check")->Get<Sprite>()->SetAlpha(choice.Has(*value));
}

void ShowButton(Ref<Button> button, const std::string& sprite, bool isWhole) {
    // The "_select" picture tells that something is left out.
    if (button) button->SetNormalSprite(isWhole ? sprite : sprite + "_select");
}

}  // namespace

void StyleFilter::OnCreate() {
    // Just the colours can be set up here, as the styles depend on a kind.
    m_colors.Begin(AllColors());
    Close();
}

void StyleFilter::SetFilterType(FILTER_TYPE type) {
    m_selectFilterType = type;
    m_styles.Begin(StylesOf(type));
    m_colors.Begin(AllColors());
    ShowChoice();
    // Callers that want a popup open have to open it after this.
    Close();
}

void StyleFilter::ShowChoice() {
    ShowButton(m_StypeBtn, "shop_popup_filter_btn_type", m_styles.IsWhole());
    ShowButton(m_ColorBtn, "shop_popup_filter_btn_color", m_colors.IsWhole());
    for (Ref<SceneObject> panel : m_panels->Children()) {
        std::optional<StyleTag> tag = EnumFromName<StyleTag>(panel->Name());
        if (!tag) continue;
        panel->SetActive(IsNarrowed(m_selectFilterType) && *tag == PanelOf(m_selectFilterType));
        // Hidden panels keep old checks; they are redrawn when SetFilterType shows them.
        if (panel->IsSelfActive()) ShowChecks(*panel, m_styles);
    }
    ShowChecks(*m_colorOptions, m_colors);
}

// ---- The popups

void StyleFilter::StyleOpen() {
    m_ItemStylePopup->SetActive(true);
    m_ItemColorPopup->SetActive(false);
}

void StyleFilter::ColorOpen() {
    // With no such check in StyleOpen, the style popup opens for any kind.
    if (!HasColors(m_selectFilterType)) return;
    m_ItemStylePopup->SetActive(false);
    m_ItemColorPopup->SetActive(true);
}

void StyleFilter::Close() {
    m_ItemStylePopup->SetActive(false);
    m_ItemColorPopup->SetActive(false);
}

bool StyleFilter::IsActive() const {
    return m_ItemStylePopup->IsSelfActive() || m_ItemColorPopup->IsSelfActive();
}

void StyleFilter::ClickBtn(Ref<SceneObject> option) {
    std::optional<ItemFillterType> style = option ? EnumFromName<ItemFillterType>(option->Name()) : std::nullopt;
    if (!style) return;
    // With ALL and three styles chosen, a tap on one drops it and ALL, leaving two. A second tap
    // makes three again, and 3 + 1 equals the four options, so ALL returns. A tap on ALL itself
    // while it is chosen clears everything, and no item passes.
    m_styles.Toggle(*style);
    ShowChoice();
    m_onUpdate.Run();
}

void StyleFilter::ClickColorBtn(Ref<SceneObject> option) {
    std::optional<ColorFillter> color = option ? EnumFromName<ColorFillter>(option->Name()) : std::nullopt;
    if (!color) return;
    m_colors.Toggle(*color);
    ShowChoice();
    m_onUpdate.Run();
}

// ---- The list

bool StyleFilter::Passes(const ItemTableClass& item) const {
    bool anyStyle = m_styles.Has(ItemFillterType::ALL), anyColor = m_colors.Has(ColorFillter::ALL);
    // Saves the catalogue lookup when nothing is left out.
    if (anyStyle && anyColor) return true;
    Look look = LookOf(item);
    // Style and colour must both match, but one matching colour is enough. An item without a look
    // has no colours and style NONE, which StylesOf doesn't offer, so it drops out as soon as
    // either side is narrowed.
    return (anyStyle || m_styles.Has(look.style)) &&
           (anyColor || std::ranges::any_of(look.colors, [this](ColorFillter color) { return m_colors.Has(color); }));
}

ItemList StyleFilter::Fileter(FILTER_TYPE type, ItemList list) const {
    // Tests the caller's kind, not m_selectFilterType, so the two may differ. The list is a copy,
    // and the order of what remains is kept.
    if (IsNarrowed(type)) std::erase_if(list, [this](const auto& item) { return !Passes(*item); });
    return list;
}
