/*
 * Fills the option panel's mode, stage and premium pages with one button per choice and keeps a
 * marker on the chosen one. A page builds itself the first time it is enabled while the panel is
 * open, by copying a sample button into its grid. A click goes from the button to ModeSetting's
 * working copy, and FocusChoice then reads that copy back, so the marker follows the copy and not
 * the click itself. ModeSetting calls FocusChoice as well when it takes over an option from the
 * server.
 */
#include "room/options/choice_pages.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/mode_records.h"
#include "core/screens/ui_manager.h"
#include "core/stage/stage_loader.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "play/row/mode_row.h"
#include "room/custom_function_rooms.h"
#include "room/options/mode_setting.h"
#include "room/state/waitingroom_state.h"

REFLECT(ChoicePage, Component, FIELDS(m_Grid, m_Focus, m_Sample))
REFLECT(ModeTap, ChoicePage)
REFLECT(StageTap, ChoicePage)
REFLECT(PremiumTap, ChoicePage)
REFLECT(ModeButton, Component, FIELDS(m_Icon, m_HaveItemLabel), METHODS(OnClick))
REFLECT(StageButton, Component, FIELDS(m_Icon), METHODS(OnClick))
REFLECT(PremiumButton, Component, FIELDS(m_Icon, m_Name, m_BonusNames, m_BonusValues), METHODS(OnClick))

void ChoicePage::OnEnable() {
    // A page that is enabled while the panel is closed neither builds nor moves its marker. Popup
    // therefore sets m_isOpen before it shows a page.
    if (!ModeSetting::Inst() || !ModeSetting::Inst()->m_isOpen) return;
    // The flag is set as it is tested, so Build runs once; later showings only move the marker.
    if (!std::exchange(m_isBuilt, true)) {
        Build();
        m_Grid->Reposition();
    }
    FocusChoice();
}

// Copies the sample into the grid; the caller names the copy and fills it in. Scale and active
// state are set here, so neither depends on how the sample was left.
SceneObject& ChoicePage::AddButton() {
    SceneObject& button = Scene::Copy(*m_Sample, m_Grid->Object());
    button.SetLocalScale(glm::vec3(1));
    button.SetActive(true);
    return button;
}

// Makes the marker a child of the button, so it moves along when the grid is laid out again.
// Without a button the marker stays where it is.
void ChoicePage::MoveFocus(Ref<SceneObject> button) {
    if (!button) return;
    m_Focus->SetActive(false);
    m_Focus->SetParent(button, false);
    m_Focus->SetLocalPosition({0, 0, 0});
    m_Focus->SetActive(true);
}

// ---- Modes

void ModeTap::Build() {
    // The list is filled before the subscription; from then on each inventory refresh runs
    // RefreshModeList again.
    RefreshModeList();
    EventHub::OnRefreshGeneralInventory.Add(this, &ModeTap::RefreshModeList);
}

// Modes that already have a button get a new ticket count, and modes that have become playable get
// a button. The position counts the buttons met so far in table order: if the first and third
// modes have buttons and the second becomes playable, it is reached at position 1 and goes between
// them.
void ModeTap::RefreshModeList() {
    bool isQuizServer = Server::Inst()->currentServer() == ServerType::Quiz;
    size_t position = 0;
    for (const auto& [mode, row] : TableManager::m_ModeTable) {
        // The quiz server leaves out Serenta rows, any other server Orivel rows; a row of another
        // channel type passes this test on both.
        if (row->ChannelType == (isQuizServer ? ChannelType::Serenta : ChannelType::Orivel)) continue;
        if (!ModeRow::IsForOwnRooms(mode)) continue;
        // Looking up a mode without a button leaves a null entry, which counts as unknown, so the
        // mode is tried again at the next refresh.
        if (Ref<SceneObject> known = m_iconTrList[mode]) {
            known->Get<ModeButton>()->RefreshModeItem();
            ++position;
        } else if (CustomFunction::PlayableThisMode(mode)) {
            SceneObject& button = AddButton();
            button.SetName(fmt::format("Mode {}", int(mode)));
            button.SetSiblingIndex(position++);
            button.Get<ModeButton>()->SetInfo(row);
            m_iconTrList[mode] = button;
        }
    }
    m_Grid->SetRepositionNow(true);
    // The chosen mode may only now have received its button.
    FocusChoice();
}

// Each refusal returns before the working copy changes, so the old choice and its marker stay.
// HasRoomFor shows its own message, hence the bare return after it.
void ModeTap::Select(GAMEMODE mode) {
    if (mode == GAMEMODE::NONE) return;
    if (CustomFunction::CheckFamMode(mode) && !PlayerInfo::Inst()->m_IsFam)
        return UIManager::Inst()->Popup_Message(TextEnum::ModeError_NotFam);
    if (!ModeSetting::Inst()->HasRoomFor(mode)) return;
    ModeSetting::Inst()->SelectMode(mode);
    FocusChoice();
}

void ModeTap::FocusChoice() {
    // A mode without a button gives null here, which MoveFocus ignores.
    MoveFocus(m_iconTrList[ModeSetting::Inst()->m_TempSelectMode]);
}

void ModeButton::SetInfo(std::shared_ptr<MODEINFO> row) {
    // The row has to be stored first, because RefreshModeItem reads the mode from it.
    m_ModeInfo = std::move(row);
    RefreshModeItem();
    m_Icon->SetTexture(m_ModeInfo->Icon_Large);
}

// Shows how many of the mode's ticket item the player holds. The larger of the two ids is counted:
// ticket 0 and trial ticket 7 count item 7. If both are 0, or there is no inventory, the label is
// hidden.
void ModeButton::RefreshModeItem() {
    const ModeRoom& room = ModeRoom::Of(m_ModeInfo->MODE);
    int ticket = std::max(room.ticket, room.trialTicket);
    Ref<InventoryTable> inventory = ItemManager::Inventory();
    bool isCounted = ticket != 0 && inventory;
    m_HaveItemLabel->Object().SetActive(isCounted);
    if (isCounted) m_HaveItemLabel->SetText(std::to_string(inventory->GetItemCount(TABLE_TYPE::GENERAL, ticket)));
}

void ModeButton::OnClick() {
    if (!m_ModeInfo) return;
    UIManager::Inst()->CloseSlideMenu();
    Object().GetInParents<ModeTap>()->Select(m_ModeInfo->MODE);
}

// ---- Stages

void StageTap::Build() {
    for (const auto& [id, stage] : TableManager::m_StageTable) {
        if (!StageLoader::Inst()->isSelectStage(id)) continue;
        SceneObject& button = AddButton();
        button.SetName(fmt::format("Stage {}", id));
        button.Get<StageButton>()->SetInfo(id);
        m_IconTR[id] = button;
    }
}

// Random is tested before the stage, because SelectStage(0) also stores the stage it drew: with
// stage 12 drawn, the marker still goes to the first button. A stage without a button ends up
// there too.
void StageTap::FocusChoice() {
    if (m_Grid->Object().ChildCount() == 0) return;
    bool isRandom = ModeSetting::Inst()->m_TempRandomStage;
    Ref<SceneObject> icon = isRandom ? nullptr : m_IconTR[ModeSetting::Inst()->m_TempSelectStage];
    MoveFocus(icon ? icon : Ref<SceneObject>(m_Grid->Object().Child(0)));
}

void StageButton::SetInfo(int stage) {
    m_Stage = stage;
    m_Icon->SetTexture(StageLoader::Inst()->LargeIconABInfo(stage));
}

void StageButton::OnClick() {
    ModeSetting::Inst()->SelectStage(m_Stage);
    Object().GetInParents<StageTap>()->FocusChoice();
}

// ---- Premium rooms

void PremiumTap::Build() {
    Ref<StageLoader> stages = StageLoader::Inst();
    for (int position = 0; position < stages->WaitingRoomCount(); ++position) {
        uint32_t id = stages->WaitingRoomAt(position);
        // Room 0 is listed without asking the inventory; any other room has to pass the check.
        if (id != 0 && !StageLoader::CheckInvenVIPItem(int(id))) continue;
        SceneObject& button = AddButton();
        button.SetName(fmt::format("Room {}", id));
        button.Get<PremiumButton>()->SetInfo(id);
        m_IconTR[id] = button;
    }
}

void PremiumTap::FocusChoice() {
    if (m_IconTR.empty()) return;
    // Uses find, so an id without a button adds no empty entry. The marker then falls back to the
    // first entry, which in this ordered map is the lowest id.
    auto icon = m_IconTR.find(ModeSetting::Inst()->m_TempSelectPremium);
    MoveFocus((icon != m_IconTR.end() ? icon : m_IconTR.begin())->second);
}

void PremiumButton::SetInfo(uint32_t waitingRoom) {
    m_WaitingRoom = waitingRoom;
    SetBonusParam();
    m_Icon->SetTexture(StageLoader::Inst()->LargeWaitingRoomIconABInfo(waitingRoom));
}

// Takes name and bonuses from the general item with the same id as the room. Room 0, or an id
// without an item, leaves the labels as they are.
void PremiumButton::SetBonusParam() {
    constexpr glm::vec3 FIRST_LINE{93, 35, 0}, NEXT_LINE{0, -21, 0}, TO_VALUE{130, 0, 0};
    auto item = m_WaitingRoom ? TableManager::m_GeneralTable.get(int(m_WaitingRoom)) : nullptr;
    if (!item) return;
    m_Name->SetText(item->ItemName);
    // The order here must match m_BonusNames and m_BonusValues, since one index serves all three.
    const struct {
        uint32_t value;
        TextEnum name;
        const char *color, *unit;
    } bonuses[] = {{item->Bonus_Exp, TextEnum::Exp, "[80ff00]", "%"},
                   {item->Bonus_Beat, TextEnum::Beat, "[ffea00]", "%"},
                   {item->Bonus_Fam, TextEnum::Collection_Bonus_4, "[4ce1ff]", "pt"},
                   {item->Bonus_Couple, TextEnum::Collection_Bonus_3, "[ff7fd4]", "pt"}};
    glm::vec3 place = FIRST_LINE;
    // The index picks the label, but the place moves down only after a bonus that is shown, so a
    // zero leaves no gap. With Exp 10, Beat 0 and Fam 5, Exp stands at height 35 and Fam at 14,
    // with their values at x 223.
    for (size_t line = 0; line < std::size(bonuses); ++line) {
        const auto& bonus = bonuses[line];
        if (bonus.value == 0) continue;
        m_BonusNames[line]->SetText(bonus.color + TextManager::GetText(bonus.name));
        m_BonusNames[line]->Object().SetLocalPosition(place);
        m_BonusValues[line]->SetText(fmt::format("{}{}{}", bonus.color, bonus.value, bonus.unit));
        m_BonusValues[line]->Object().SetLocalPosition(place + TO_VALUE);
        place += NEXT_LINE;
    }
}

void PremiumButton::OnClick() {
    ModeSetting::Inst()->SelectWaitingRoom(m_WaitingRoom);
    Object().GetInParents<PremiumTap>()->FocusChoice();
}
