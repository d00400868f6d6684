/*
 * Turns clicks on the menu of kinds and on the bar of sub-categories into calls on the
 * ShopUI_Filter around them. Two constant tables pair the female and the male value of a
 * sub-category with the beginning of its sprite names. RowsOf cuts out the rows of a kind,
 * CategoriesOf picks the column of the gender, and Category::Show deals the result out to the
 * buttons of its grid. A CategoryButton keeps its value until it is clicked, then takes the focus
 * from its siblings and passes the value on. For a kind without rows the bar is emptied and the
 * list grows into its place.
 */
#include "shop/items/category_button.h"

#include "platform/scene/scene_object.h"
#include "platform/ui/grid.h"
#include "platform/ui/sprite.h"
#include "shop/items/shop_ui_base.h"

REFLECT(ShopCategoryButton, Component, FIELDS(Type, m_mark), METHODS(OnClick))
REFLECT(CategoryButton, Component, METHODS(OnClick))
REFLECT(Category, Component, FIELDS(m_Grid, m_list))

// ---- Kinds

void ShopCategoryButton::OnClick() {
    Object().GetInParents<ShopUI_Filter>()->ItemCategory(Type);
}

void ShopCategoryButton::Show(FILTER_TYPE listed) const {
    // The mark is optional; a button without one still opens its kind.
    if (m_mark) m_mark->SetActive(listed == Type);
}

// ---- Sub-categories

namespace {

template <class T>
struct SubCategory {
    // NONE in a column means that this gender has no such sub-category, and CategoriesOf leaves it
    // out.
    T female, male;
    const char* pictures;
};

constexpr const char* ALL_PICTURES = "category_menu01_01all";

// RowsOf addresses these rows by index, so a row that is added, removed or moved here needs new
// bounds there.
constexpr SubCategory<PARTS_CATEGORY> PARTS[] = {
    {PARTS_CATEGORY::F_FACE_EMPTY, PARTS_CATEGORY::M_FACE_EMPTY, "category_menu05_02face"},
    {PARTS_CATEGORY::F_FACE_FACIAL, PARTS_CATEGORY::M_FACE_FACIAL, "category_menu05_03look"},
    {PARTS_CATEGORY::F_HEAD_SHORT, PARTS_CATEGORY::M_HEAD_SHORT, "category_menu04_02shorthair"},
    {PARTS_CATEGORY::F_HEAD_MIDDLE, PARTS_CATEGORY::M_HEAD_MIDDLE, "category_menu04_03midhair"},
    {PARTS_CATEGORY::F_HEAD_LONG, PARTS_CATEGORY::M_HEAD_LONG, "category_menu04_04longhair"},
    {PARTS_CATEGORY::F_HEAD_HAT, PARTS_CATEGORY::M_HEAD_HAT, "category_menu04_05hat"},
    {PARTS_CATEGORY::F_HEAD_ETC, PARTS_CATEGORY::M_HEAD_ETC, "category_menu04_06etc"},
    {PARTS_CATEGORY::F_TUNIC_OUTWEAR, PARTS_CATEGORY::M_TUNIC_OUTWEAR, "category_menu06_02outwear"},
    {PARTS_CATEGORY::F_TUNIC_SHORT, PARTS_CATEGORY::M_TUNIC_SHORT, "category_menu06_3shirt"},
    {PARTS_CATEGORY::F_TUNIC_LONG, PARTS_CATEGORY::M_TUNIC_LONG, "category_menu06_04sweater"},
    {PARTS_CATEGORY::F_TUNIC_SLEEVELESS, PARTS_CATEGORY::M_TUNIC_SLEEVELESS, "category_menu06_05sleeveless"},
    {PARTS_CATEGORY::F_TUNIC_ETC, PARTS_CATEGORY::M_TUNIC_ETC, "category_menu04_06etc"},
    {PARTS_CATEGORY::F_PANTS_SHORT, PARTS_CATEGORY::M_PANTS_SHORT, "category_menu07_03shortpants"},
    {PARTS_CATEGORY::F_PANTS_LONG, PARTS_CATEGORY::M_PANTS_LONG, "category_menu07_02longpants"},
    {PARTS_CATEGORY::F_PANTS_SKIRT, PARTS_CATEGORY::NONE, "category_menu07_04skirt"},
    {PARTS_CATEGORY::F_PANTS_ETC, PARTS_CATEGORY::M_PANTS_ETC, "category_menu04_06etc"},
    {PARTS_CATEGORY::F_SHOES_BOOTS, PARTS_CATEGORY::M_SHOES_BOOTS, "category_menu08_04boots"},
    {PARTS_CATEGORY::F_SHOES_CASUAL, PARTS_CATEGORY::M_SHOES_CASUAL, "category_menu08_02casual"},
    {PARTS_CATEGORY::F_SHOES_SLIPPER, PARTS_CATEGORY::M_SHOES_SLIPPER, "category_menu08_07slippers"},
    {PARTS_CATEGORY::F_SHOES_HEEL, PARTS_CATEGORY::NONE, "category_menu08_03heels"},
    {PARTS_CATEGORY::NONE, PARTS_CATEGORY::M_SHOES_SANDLE, "category_menu08_06sandle"},
    {PARTS_CATEGORY::NONE, PARTS_CATEGORY::M_SHOES_SUIT, "category_menu08_05suit"},
    {PARTS_CATEGORY::F_SHOES_ETC, PARTS_CATEGORY::M_SHOES_ETC, "category_menu04_06etc"},
};

// The bar shows only the first seven of these, as RowsOf ends at 7. The last three get no button
// from it, but StringToCategory still finds their pictures.
constexpr SubCategory<ACCESSORY_CATEGORY> ACCESSORIES[] = {
    {ACCESSORY_CATEGORY::F_ACC_HEAD, ACCESSORY_CATEGORY::M_ACC_HEAD, "category_menu09_02head"},
    {ACCESSORY_CATEGORY::F_ACC_FACE, ACCESSORY_CATEGORY::M_ACC_FACE, "category_menu09_03face"},
    {ACCESSORY_CATEGORY::F_ACC_CHEST, ACCESSORY_CATEGORY::M_ACC_CHEST, "category_menu09_04chest"},
    {ACCESSORY_CATEGORY::F_ACC_BACK, ACCESSORY_CATEGORY::M_ACC_BACK, "category_menu09_05back"},
    {ACCESSORY_CATEGORY::F_ACC_ARM, ACCESSORY_CATEGORY::M_ACC_ARM, "category_menu09_06hands"},
    {ACCESSORY_CATEGORY::F_ACC_WAIST, ACCESSORY_CATEGORY::M_ACC_WAIST, "category_menu09_07waist"},
    {ACCESSORY_CATEGORY::F_ACC_LEG, ACCESSORY_CATEGORY::M_ACC_LEG, "category_menu09_08legs"},
    {ACCESSORY_CATEGORY::F_ACC_RIDING, ACCESSORY_CATEGORY::M_ACC_RIDING, "category_menu11_02mounts"},
    {ACCESSORY_CATEGORY::F_ACC_SKIN, ACCESSORY_CATEGORY::M_ACC_SKIN, "category_menu11_03skin"},
    {ACCESSORY_CATEGORY::F_ACC_ETC, ACCESSORY_CATEGORY::M_ACC_ETC, "category_menu04_06etc"},
};

// The rows of a kind stand together.
std::pair<size_t, size_t> RowsOf(FILTER_TYPE kind) {
    // Each pair is the first row and the one past the last: HAIR with {2, 7} covers rows 2 to 6.
    // ACCESSORY counts in ACCESSORIES, the other kinds in PARTS.
    switch (kind) {
        case FILTER_TYPE::FACE:
            return {0, 2};
        case FILTER_TYPE::HAIR:
            return {2, 7};
        case FILTER_TYPE::TUNIC:
            return {7, 12};
        case FILTER_TYPE::PANTS:
            return {12, 16};
        case FILTER_TYPE::SHOES:
            return {16, 23};
        case FILTER_TYPE::ACCESSORY:
            return {0, 7};
        default:
            // The empty range makes CategoriesOf return nothing, which Category::Show takes as a
            // kind without a bar.
            return {0, 0};
    }
}

template <class T, size_t N>
const char* PicturesOf(const SubCategory<T> (&rows)[N], T category) {
    // NONE has to be caught before the search, because it also fills the gaps of the table: in
    // PARTS it would match the male column of the skirt row.
    if (category != T::NONE)
        for (const SubCategory<T>& row : rows)
            if (row.female == category || row.male == category) return row.pictures;
    return ALL_PICTURES;
}

}  // namespace

const char* CategoryButton::StringToCategory(PARTS_CATEGORY category) {
    return PicturesOf(PARTS, category);
}

const char* CategoryButton::StringToCategory(ACCESSORY_CATEGORY category) {
    return PicturesOf(ACCESSORIES, category);
}

void CategoryButton::SetCategory(PARTS_CATEGORY category) {
    m_Categort_Parts = category;
    // The other field is reset because OnClick looks at m_Categort_Acc first; a value left there
    // from an accessory would win over the new part.
    m_Categort_Acc = {};
    m_pictures = StringToCategory(category);
    ShowFocus(false);
}

void CategoryButton::SetCategory(ACCESSORY_CATEGORY category) {
    m_Categort_Parts = {};
    m_Categort_Acc = category;
    m_pictures = StringToCategory(category);
    ShowFocus(false);
}

void CategoryButton::ShowFocus(bool hasFocus) {
    m_isFocus = hasFocus;
    // The suffix completes the name: "category_menu04_05hat" becomes "category_menu04_05hat_on" or
    // "category_menu04_05hat_off".
    Object().Get<Sprite>()->SetSpriteName(m_pictures + (hasFocus ? "_on" : "_off"));
}

void CategoryButton::OnClick() {
    // A click on the focused button ends here, so the list isn't narrowed to the same sub-category
    // again.
    if (m_isFocus) return;
    FocusOn();
    Ref<ShopUI_Filter> list = Object().GetInParents<ShopUI_Filter>();
    m_Categort_Acc != ACCESSORY_CATEGORY::NONE ? list->SetCategory(m_Categort_Acc)
                                               : list->SetCategory(m_Categort_Parts);
}

void CategoryButton::FocusOn() {
    // Expects a CategoryButton on every child of the parent. This button is among them and loses
    // its focus too, so ShowFocus(true) has to come after the loop.
    for (Ref<SceneObject> other : Object().Parent()->Children()) other->Get<CategoryButton>()->FocusOff();
    ShowFocus(true);
}

void CategoryButton::FocusOff() {
    ShowFocus(false);
}

template <class T, size_t N>
static std::vector<T> CategoriesOf(const SubCategory<T> (&rows)[N], FILTER_TYPE kind, GENDER gender) {
    std::vector<T> categories;
    // PANTS for a male gives rows 12 to 15 without the skirt, so three categories. A gender other
    // than MALE reads the female column.
    for (auto [i, end] = RowsOf(kind); i < end; ++i)
        if (T category = gender == GENDER::MALE ? rows[i].male : rows[i].female; category != T::NONE)
            categories.push_back(category);
    return categories;
}

// A kind without sub-categories leaves their row to the list.
void Category::LeaveRoom(bool isLeft) {
    constexpr int ROW_HEIGHT = 54;
    // std::exchange stores the new state and returns the old one, so the size changes only when
    // the state does. Showing two kinds without a bar in a row doesn't enlarge the list twice.
    if (!m_list || std::exchange(m_leavesRoom, isLeft) == isLeft) return;
    int more = isLeft ? ROW_HEIGHT : -ROW_HEIGHT;
    m_list->SetSize(m_list->Width(), m_list->Height() + more);
    SceneObject& list = m_list->Object();
    // The list moves by half of what it gains, 27 up for 54 more, so with a pivot in its centre
    // the lower edge stays in place.
    list.SetLocalPosition(list.LocalPosition() + glm::vec3(0, float(more) / 2, 0));
}

void Category::Show(FILTER_TYPE kind, GENDER gender) {
    std::vector<Ref<SceneObject>> buttons = m_Grid->Object().Children();
    // A generic lambda, as the two tables yield vectors of different enums.
    auto show = [&](const auto& categories) {
        // One button more than there are categories, for the first one, which stands for all.
        // Three categories switch on buttons 0 to 3, and button i gets category i - 1.
        size_t count = categories.empty() ? 0 : categories.size() + 1;
        for (size_t i = 0; i < buttons.size(); ++i) {
            buttons[i]->SetActive(i < count);
            if (i > 0 && i < count) buttons[i]->Get<CategoryButton>()->SetCategory(categories[i - 1]);
        }
        // This only moves the focus; the list hears of a choice from OnClick alone.
        if (count != 0) buttons[0]->Get<CategoryButton>()->FocusOn();
        m_Grid->Reposition();
        LeaveRoom(count == 0);
    };
    kind == FILTER_TYPE::ACCESSORY ? show(CategoriesOf(ACCESSORIES, kind, gender))
                                   : show(CategoriesOf(PARTS, kind, gender));
}
