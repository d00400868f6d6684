#pragma once
#include "data/catalogue/item_types.h"
#include "platform/scene/callbacks.h"
#include "platform/scene/component.h"
#include "shop/items/item_order.h"

class Button;

#define STYLETAG_LIST(X) X(ALL, 0) X(Head, 1) X(Face, 2) X(Tunic, 3) X(Pants, 4) X(Shoes, 5) X(Acc, 6)
ENUM(StyleTag, STYLETAG_LIST)

// Some of a few options. ALL, the member 1 of each, is among them exactly when all others are.
template <class Option>
class Choice {
public:
    void Begin(std::vector<Option> options) { m_options = m_chosen = std::move(options); }
    void Toggle(Option option) {
        bool hadAll = Has(Option::ALL);
        if (option == Option::ALL) {
            m_chosen = hadAll ? std::vector<Option>() : m_options;
            return;
        }
        std::erase(m_chosen, Option::ALL);
        if (std::erase(m_chosen, option) == 0) m_chosen.push_back(option);
        if (m_chosen.size() + 1 == m_options.size()) m_chosen.push_back(Option::ALL);
    }
    bool Has(Option option) const { return std::ranges::count(m_chosen, option) != 0; }
    bool IsWhole() const { return m_chosen.size() == m_options.size(); }

private:
    std::vector<Option> m_options, m_chosen;
};

// Narrows an item list by style and colour, with a popup for each. The styles are those of the kind that its owner
// names. Its two buttons open them, and tell whether anything is left out. The part shop/items/tools brings it.
class StyleFilter : public Component {
    COMPONENT(StyleFilter)
public:
    void OnCreate() override;

    void SetFilterType(FILTER_TYPE type);  // all of its styles and colours are chosen again
    ItemList Fileter(FILTER_TYPE type, ItemList list) const;
    CallbackList& OnRecvUpdateList() { return m_onUpdate; }  // the player has changed the choice
    Ref<Button> StyleButton() const { return m_StypeBtn; }
    Ref<Button> ColorButton() const { return m_ColorBtn; }

    void StyleOpen();
    void ColorOpen();
    void Close();
    bool IsActive() const;
    bool IsNarrowing() const { return !m_styles.IsWhole() || !m_colors.IsWhole(); }

    // An option says by its object's name which one it is.
    void ClickBtn(Ref<SceneObject> option);
    void ClickColorBtn(Ref<SceneObject> option);

private:
    bool Passes(const ItemTableClass& item) const;
    void ShowChoice();

    Ref<SceneObject> m_ItemStylePopup, m_ItemColorPopup;
    Ref<SceneObject> m_panels, m_colorOptions;  // a panel for each StyleTag, with its options; and the colours
    Ref<Button> m_StypeBtn, m_ColorBtn;
    FILTER_TYPE m_selectFilterType{};
    Choice<ItemFillterType> m_styles;
    Choice<ColorFillter> m_colors;
    CallbackList m_onUpdate;
};
