/*
 * Shows the stored cats as a row of slots with a card for the one in the middle. SetCatList fills
 * the slots from the store and places the row; from then on each slot checks every frame whether
 * it has come to the middle, and if so sends its CatCard to Spectrum_CatInfo. Buttons on the card
 * change the selection or, after a question in the popup, remove a cat. Slots and card hold copies
 * of the CatCard, so a change of kind has to be written to both. Cat indices count from 1.
 */
#include "games/shooter/cat/cat_cards.h"

#include "games/shooter/cat/spectrum_create.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_define.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_ItemSlot, Component, FIELDS(itemSlotSprite, itemSprite, itemLevelTransforms))
REFLECT(Spectrum_CatCommentPopup, Component, FIELDS(panel, catNameLabel, catCommentLabel), METHODS(OnConfrim, OnCancel))
REFLECT(Spectrum_CatInfo, Component,
        FIELDS(catInfoPanel, baseSprite, catSprite, baseSpriteNames, catNameLabel, catLevelLabel, catCreateDateLabel,
               catItemSlot, catSelectButton, catDeleteButton),
        METHODS(OnAdoptButton, OnSelectButton, OnDeleteButton))
REFLECT(Spectrum_CatSlot, Component,
        FIELDS(slotPanel, slotSprite, catSprite, slotSpriteNames, catNameLabel, catLevelLabel), METHODS(OnFocusCatSlot))
REFLECT(Spectrum_CatList, Component, FIELDS(panel, scrollView))

using Define = Spectrum_Define;
using Store = Spectrum_Playerprefs;

static constexpr float SLOT_GAP = 100, MIDDLE = 80, ROW_Y = -520;  // where the row's middle lies

// A type outside the known range is pulled to the nearest valid one instead of making at() throw.
// The first sprite of its row serves as the portrait.
static const std::string& FaceOf(int catType) {
    return Define::frontSprites.at(size_t(std::clamp(catType, 0, Define::CAT_TYPES - 1)))[0];
}

CatCard CatCard::Of(int index) {
    // Death comes before selection: a dead cat that is still the selected one is shown as DEAD.
    Kind kind = Store::GetCatDead(index) ? DEAD : index == Define::selectedCatIndex ? SELECTED : ALIVE;
    return {index,
            kind,
            Store::GetCatType(index),
            Store::GetCatLevel(index),
            Store::GetCatName(index),
            Store::GetCatCreateDate(index)};
}

// ---- Items

void Spectrum_ItemSlot::SetActiveSlot(int itemType, int itemLevel, bool isAlive) {
    // Positions of the level pips, with the row chosen by the level. Level 3 takes three places,
    // two at the sides and one slightly lower in the middle.
    static const std::vector<glm::vec2> PIPS[] = {
        {},
        {{0, -17}},
        {{-9, -17}, {9, -17}},
        {{-16, -17}, {16, -17}, {0, -20}},
        {{-24, -12}, {24, -12}, {-8, -17}, {8, -17}},
        {{-32, -12}, {32, -12}, {-16, -17}, {16, -17}, {0, -20}},
    };
    const std::vector<glm::vec2>& pips = PIPS[std::clamp(itemLevel, 0, 5)];
    itemSlotSprite->SetSpriteName(isAlive ? "cat_info_itembase" : "cat_info_itembase_dead");
    ShowFrame(*itemSprite, Define::itemNames.at(size_t(itemType)));
    itemSprite->SetSize(int(float(itemSprite->Width()) * 1.2f), int(float(itemSprite->Height()) * 1.2f));
    for (size_t i = 0; i < itemLevelTransforms.size(); ++i) {
        // Pips beyond the level are switched off, since the slot may have shown a higher level
        // before.
        itemLevelTransforms[i]->SetActive(i < pips.size());
        if (i < pips.size()) itemLevelTransforms[i]->SetLocalPosition(glm::vec3(pips[i], 0));
    }
    Object().SetActive(true);
}

// ---- The question

void Spectrum_CatCommentPopup::Open(const std::string& catName, const std::string& comment, Callback<void()> result) {
    catNameLabel->SetText(catName);
    catCommentLabel->SetText(comment);
    resultAction = std::move(result);
    panel->SetAlpha(1);
}

bool Spectrum_CatCommentPopup::IsOpen() const {
    return panel->Alpha() > 0;
}

void Spectrum_CatCommentPopup::OnConfrim() {
    // The action is taken out and the panel hidden before it runs, so an action that opens the
    // popup again keeps its new question and callback.
    Callback<void()> action = std::exchange(resultAction, nullptr);
    panel->SetAlpha(0);
    action();
}

// The stored action stays but does not run; the next Open replaces it.
void Spectrum_CatCommentPopup::OnCancel() {
    panel->SetAlpha(0);
}

// ---- The card

void Spectrum_CatInfo::OnCreate() {
    catCommentPopup = PartOfScreen<Spectrum_CatCommentPopup>(*this);
    create = PartOfScreen<Spectrum_Create>(*this);
    catList = PartOfScreen<Spectrum_CatList>(*this);
    InactiveCatInfo();
}

void Spectrum_CatInfo::ActiveCatInfo() {
    catInfoPanel->SetAlpha(1);
}

void Spectrum_CatInfo::InactiveCatInfo() {
    catInfoPanel->SetAlpha(0);
}

void Spectrum_CatInfo::SetCatInfo(const CatCard& card) {
    m_card = card;
    ShowFrame(*catSprite, FaceOf(card.type));
    catNameLabel->SetText(card.name);
    catLevelLabel->SetText(fmt::format("Lv.{}", card.level));
    catCreateDateLabel->SetText(card.createDate);
    SetButtons();

    size_t slot = 0;
    // Owned items move up without gaps: if only types 1 and 4 have levels, they fill slots 0 and 1
    // and the rest are hidden. The store numbers items from 1, hence type + 1. Items for which no
    // slot is left are not shown.
    for (int type = 0; type < Define::BULLET_TYPES && Store::GetCatBullet(card.index); ++type)
        if (int level = Store::GetCatBulletLevel(card.index, type + 1); level && slot < catItemSlot.size())
            catItemSlot[slot++]->SetActiveSlot(type, level, card.kind != CatCard::DEAD);
    for (; slot < catItemSlot.size(); ++slot) catItemSlot[slot]->SetInactiveSlot();
}

void Spectrum_CatInfo::SetButtons() {
    // Kinds start at 1 and the names at 0. A living cat can be selected and a dead one deleted;
    // the selected one offers neither button.
    baseSprite->SetSpriteName(baseSpriteNames.at(size_t(m_card.kind - 1)));
    catSelectButton->SetActive(m_card.kind == CatCard::ALIVE);
    catDeleteButton->SetActive(m_card.kind == CatCard::DEAD);
}

void Spectrum_CatInfo::OnAdoptButton() {
    if (create->CatLimited()) return create->MessagePopup("입양 가능한 고양이 수를\n초과했습니다.");
    create->AdoptCat();
}

void Spectrum_CatInfo::OnSelectButton() {
    // The former index is kept because ChangeSelection needs it to give that cat's slot its normal
    // look back.
    int former = std::exchange(Define::selectedCatIndex, m_card.index);
    Store::SetLastSelectedCatIndex(m_card.index);
    catList->ChangeSelection(former, m_card.index);
    // The card's own copy has to be changed too: a slot sends its card only on entering the
    // middle, and this one may already be there.
    m_card.kind = CatCard::SELECTED;
    SetButtons();
}

void Spectrum_CatInfo::OnDeleteButton() {
    catCommentPopup->Open(m_card.name, "삭제하시겠습니까?", {this, &Spectrum_CatInfo::DeleteCat});
}

void Spectrum_CatInfo::DeleteCat() {
    Store::RemoveCat(m_card.index);
    int count = Store::GetCatCount();
    // The same place in the row is shown again, or the last one if the row has become too short:
    // if number 5 goes and four remain, min(5, 4) centres number 4. With no cat left there is no
    // row to show.
    count == 0 ? create->OnBack() : create->ShowCats(std::min(m_card.index, count));
}

// ---- The row of cats

void Spectrum_CatSlot::OnCreate() {
    catInfo = PartOfScreen<Spectrum_CatInfo>(*this);
    catList = PartOfScreen<Spectrum_CatList>(*this);
}

void Spectrum_CatSlot::SetActiveSlot(const CatCard& card) {
    m_card = card;
    // The first cat lies at 0 and the third at 200, within the row that the panel moves.
    Object().SetLocalPosition({SLOT_GAP * float(card.index - 1), 0, 0});
    ShowFrame(*catSprite, FaceOf(card.type));
    catNameLabel->SetText(card.name);
    catLevelLabel->SetText(fmt::format("Lv.{}", card.level));
    SetKind(card.kind);
    // Clearing this makes the next OnLateFrame treat a centred slot as newly arrived, so the card
    // is refreshed after the list has been refilled.
    onCenterArea = false;
    Object().SetActive(true);
}

void Spectrum_CatSlot::SetKind(CatCard::Kind kind) {
    m_card.kind = kind;
    slotSprite->SetSpriteName(slotSpriteNames.at(size_t(kind - 1)));
}

void Spectrum_CatSlot::SetDepth(int centered) {
    // The centred slot gets 40, its neighbours 39, the next ones 38, so depth falls towards both
    // ends.
    slotPanel->SetDepth(40 - std::abs(centered - m_card.index));
}

void Spectrum_CatSlot::OnLateFrame() {
    constexpr float REACH = 50, LIFT = 20;
    glm::vec3 place = Object().LocalPosition();
    // Measures how far the slot is from MIDDLE, with the row's own offset included. With the row
    // at -120, the third slot at 200 has distance 0 and is lifted by 20; at distance 25 the lift
    // is 10. REACH is half of SLOT_GAP, so the areas of two neighbours meet just where the lift
    // reaches 0.
    float distance = std::abs(MIDDLE - catList->RowX() - place.x);
    bool isCentered = distance <= REACH;
    Object().SetLocalPosition({place.x, isCentered ? (1 - distance / REACH) * LIFT : 0, 0});
    // Only the step into the middle counts; otherwise the card would be filled anew on every
    // frame.
    if (isCentered && !onCenterArea) {
        catList->SetCenterPanel(m_card.index);
        catInfo->SetCatInfo(m_card);
    }
    onCenterArea = isCentered;
}

void Spectrum_CatSlot::OnFocusCatSlot() {
    catList->SelectSlot(Object().LocalPosition().x);
}

void Spectrum_CatList::OnCreate() {
    // The slots have to be gathered first, because InactiveCatList goes through them to switch
    // them off.
    slots = Object().GetAllInChildren<Spectrum_CatSlot>(true);
    InactiveCatList();
}

void Spectrum_CatList::ActiveCatList() {
    panel->SetAlpha(1);
}

void Spectrum_CatList::InactiveCatList() {
    panel->SetAlpha(0);
    for (Ref<Spectrum_CatSlot> slot : slots) slot->SetInactiveSlot();
}

void Spectrum_CatList::SetCatList(int centered) {
    int count = Store::GetCatCount();
    // Slot i shows cat i + 1. Cats beyond the number of slots do not appear.
    for (size_t i = 0; i < slots.size(); ++i)
        int(i) < count ? slots[i]->SetActiveSlot(CatCard::Of(int(i) + 1)) : slots[i]->SetInactiveSlot();
    SetPanelPosition(centered);
}

void Spectrum_CatList::ChangeSelection(int former, int now) {
    for (Ref<Spectrum_CatSlot> slot : slots) {
        // The former slot is handled before the new one, so that selecting the same cat again
        // still ends as SELECTED. A former cat that has died keeps its dead look.
        if (slot->CatIndex() == former && !Store::GetCatDead(former)) slot->SetKind(CatCard::ALIVE);
        if (slot->CatIndex() == now) slot->SetKind(CatCard::SELECTED);
    }
    SetPanelPosition(now);
}

void Spectrum_CatList::SetPanelPosition(int catIndex) {
    // A spring or momentum left from earlier scrolling would carry the row away from the place set
    // below.
    scrollView->DisableSpring();
    scrollView->SetMomentum({0, 0});
    scrollView->InvalidateBounds();
    float row = MIDDLE - SLOT_GAP * float(catIndex - 1);
    panel->Object().SetLocalPosition({row, ROW_Y, 0});
    // The clip offset makes up for the panel's shift, so the visible window stays where it is. For
    // cat 3 the row goes to 80 - 200 = -120 and the offset becomes 200.
    panel->SetClipOffset({MIDDLE - row, 0});
    SetCenterPanel(catIndex);
}

void Spectrum_CatList::SetCenterPanel(int catIndex) {
    for (Ref<Spectrum_CatSlot> slot : slots) slot->SetDepth(catIndex);
}

void Spectrum_CatList::SelectSlot(float slotX) {
    // Aims at the same place that SetPanelPosition would set: a slot at 200 brings the row to
    // -120.
    SpringPanel::Begin(panel->Object(), {MIDDLE - slotX, ROW_Y, 0}, 8);
}

float Spectrum_CatList::RowX() const {
    return panel->Object().LocalPosition().x;
}
