/*
 * Runs the collections tab of a card: filters the player's collections by state and season, sums
 * up the bonuses of the complete ones and keeps track of the piece in focus. SetCollection starts
 * it for a card, and SetSorting passes the matching collections to the list. Focusing a piece asks
 * the manager for its look, which SetFigureChar stores. Confirm then wears that look or takes it
 * to the shop, depending on whose card it is and what the player owns.
 */
#include "social/profile/collection_ui.h"

#include "avatar/model/avatar_records.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "avatar/wardrobe/saved_looks/coordination_ui.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"
#include "requests/wardrobe/net_component_item_wear.h"
#include "social/profile/character_info_ui.h"
#include "social/profile/character_infomation.h"
#include "social/profile/collection_list.h"

REFLECT(Collection_UI, Component, FIELDS(m_PopupList, m_PopupSeasonList, m_Wrap, m_CollectionBonusLabel, m_Button),
        METHODS(SetSorting, Confirm))

static constexpr const char* EVERY_SEASON = "ALL";

// The order of the entries matters: SetSorting takes an entry's position as the state to filter
// by.
void Collection_UI::OnCreate() {
    m_PopupList->Clear();
    for (TextEnum text : {TextEnum::CollectionPopupList_All, TextEnum::CollectionPopupList_Progress,
                          TextEnum::CollectionPopupList_Complete})
        m_PopupList->AddItem(TextManager::GetText(text));
    m_PopupList->Set(m_PopupList->Items()[0]);
}

void Collection_UI::OnStart() {
    if (m_PopupSeasonList) FillSeasons();
}

// Runs on by itself after OnStart, as the seasons are known only once the manager exists and has
// finished loading.
Routine Collection_UI::FillSeasons() {
    co_await Until([] { return CollectionManager::Inst() && !CollectionManager::Inst()->m_isLoading(); });
    m_PopupSeasonList->Items() = CollectionManager::Inst()->GetSeasonCartegory();
    // Put in front of the seasons and selected next, so the list starts out unfiltered.
    m_PopupSeasonList->Items().insert(m_PopupSeasonList->Items().begin(), EVERY_SEASON);
    m_PopupSeasonList->Set(EVERY_SEASON);
}

// Look and focus are cleared before SetSorting, because the rows it fills ask IsFocusItem at once
// and would otherwise mark a piece from the card before.
void Collection_UI::SetCollection(const Book& info, uint32_t uid) {
    m_FigureChar = {};
    m_focus = {};
    m_NowUID = uid;
    m_Info = info;
    SetSorting();
    // The button's picture follows the two ways through Confirm: wearing on the player's own card,
    // shopping on another's.
    std::string sprite = uid == PlayerInfo::Inst()->m_UID ? "inven_btn_confirm" : "shop_btn_addtocart";
    m_Button->SetNormalSprite(sprite);
    m_Button->SetPressedSprite(sprite + "_click");
    m_CollectionBonusLabel->SetText(TotalBonus());
}

// Only complete collections count. Two of them with 1.5 and 2 experience give "+3.5% ", and a
// bonus that sums to 0 is left out. If none is complete, the text for no bonus is returned
// instead.
std::string Collection_UI::TotalBonus() const {
    float exp = 0, beat = 0, love = 0, fam = 0;
    bool isAnyComplete = false;
    for (const auto& [id, collection] : m_Info) {
        if (!collection->IsComplete()) continue;
        isAnyComplete = true;
        exp += collection->Data->m_bonusexp;
        beat += collection->Data->m_bonusbeat;
        love += collection->Data->m_bonusLove;
        fam += collection->Data->m_bonusFam;
    }
    if (!isAnyComplete) return TextManager::GetText(TextEnum::Collection_Bonus_0);
    std::string total;
    for (auto [text, sum, unit] :
         {std::tuple(TextEnum::Collection_Bonus_1, exp, "% "), std::tuple(TextEnum::Collection_Bonus_2, beat, "% "),
          std::tuple(TextEnum::Collection_Bonus_3, love, "pt "), std::tuple(TextEnum::Collection_Bonus_4, fam, "pt")})
        if (sum > 0) total += fmt::format("{} +{:.7g}{}", TextManager::GetText(text), sum, unit);  // 3.3, not 3.3000002
    return total;
}

void Collection_UI::SetSorting() {
    enum { All, Progress, Complete };
    const std::vector<std::string>& states = m_PopupList->Items();
    // The position in the list matches the enum above. A value that isn't in the list gives the
    // position after the last entry, which filters like All.
    auto state = std::ranges::find(states, m_PopupList->Value()) - states.begin();
    std::string season = m_PopupSeasonList ? m_PopupSeasonList->Value() : EVERY_SEASON;
    std::vector<std::shared_ptr<CollectionData_User>> rows;
    for (const auto& [id, collection] : m_Info) {
        bool isOfSeason = season == EVERY_SEASON || collection->Data->m_Season == season;
        // A complete collection is dropped only under Progress, an incomplete one only under
        // Complete, so All lets both through.
        bool isOfState = collection->IsComplete() ? state != Progress : state != Complete;
        if (isOfSeason && isOfState) rows.push_back(collection);
    }
    m_Wrap->SetItemInfo(std::move(rows));
}

// The mark moves at once, before the look has arrived. Touching the focused piece again does
// nothing, so its look isn't requested twice.
void Collection_UI::FocusItem(uint32_t collUID, int slot) {
    if (IsFocusItem(collUID, slot)) return;
    m_focus = {collUID, slot};
    EventHub::CollectionFocusUpdate(collUID, slot);
    // Without its look nothing is marked, and it can be touched again.
    CollectionManager::Inst()->GetFigureData(collUID, slot).OnFailure(this, [this](int) {
        m_focus = {};
        EventHub::CollectionFocusUpdate(0, 0);
    });
}

// ---- The look on the stage

Routine Collection_UI::Confirm() {
    Ref<CoordinationManager> looks = Scene::FindFirst<CoordinationManager>();
    // A tap while an earlier look is still being put on is dropped.
    if (looks && looks->IsDressing()) co_return;
    CharacterInfo_UI& card = *CharacterInfo_UI::Inst();
    auto saved = std::make_shared<SavedLook>();
    // With no piece's look at hand, the look of the card itself is used.
    saved->look = m_FigureChar.value_or(card.Info()->Char);
    if (!CoordinateObject::IsForPlayer(saved->look)) co_return;
    if (m_NowUID == PlayerInfo::Inst()->m_UID) {
        // Slots are found when the player can dress in the look from what is there. Otherwise the
        // player is asked first and only a yes leads to the shop; for another player's card there
        // is no question.
        if (std::optional<WearSlots> slots = CoordinationUI::FindSlots(*saved)) co_return Wear(saved, *slots);
        if (!co_await AskYesOrNo(TextEnum::Coordination_Popup_Buy)) co_return;
    }
    CoordinateObject::TakeToShop(saved->look, {CharacterInfo_UI::Inst(), &CharacterInfo_UI::Close});
}

void Collection_UI::Wear(std::shared_ptr<const SavedLook> saved, const WearSlots& slots) {
    // The callback shares ownership of the look, so it still exists when the wearing is done and
    // the card is redrawn with it.
    auto worn = [saved] { CharacterInfo_UI::Inst()->ChangeRenderingChar(saved->look); };
    Scene::FindFirst<CoordinationManager>()->Wear(saved, slots, {this, worn});
}
