/*
 * Decides what happens when an item that can't be worn is touched in the closet. Use offers it in
 * turn to the fam items, the nickname change, the boxes and the draw boards, and passes what is
 * left to UseItem if its kind says so. Some items are sent to the server at once, others only
 * after AskToUse has had a yes and checked the title rules. Results arrive later as an event in
 * ItemUseResult, which tells the player and starts whatever has to be refreshed.
 */
#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "avatar/model/title_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/scene.h"
#include "room/emotes/emotion_manager.h"
#include "shop/boards/paper_draw_ui.h"
#include "shop/boxes/box_preview.h"
#include "shop/boxes/package_box_ui.h"
#include "shop/boxes/random_box_ui.h"
#include "shop/boxes/select_box_ui.h"
#include "shop/closet/inventory_ui.h"
#include "shop/scene/menu_bar_shop.h"
#include "shop/shop_records.h"
#include "social/fam/fam_manager.h"

static void Say(TextEnum text) {
    UIManager::Inst()->Popup_Message(text);
}

// Each step returns once it has taken the item, so the order counts: later steps see only what
// earlier ones declined. An item that no step takes and whose kind isn't "UseItem" does nothing.
void InventoryUI::Use(const GeneralInfo& item) {
    if (UseForFam(item.ID)) return;
    if (item.ID == GameDefine::NickNameChangeID) {
        UIManager::Inst()->PopupUI(UITYPE::NICKNAME_CHANGE);
        return;
    }
    if (OpenBox(item)) return;
    if (std::shared_ptr<Paperdraw> board = ItemManager::Item()->GetPaperDrawGeneral(item.ID)) {
        // A touch while a board is still loading is swallowed, not passed on to the steps below.
        if (!m_coLoadPaperDraw.IsRunning()) m_coLoadPaperDraw = PaperDraw_UI::Open(*this, board->seq);
        return;
    }
    if (item.GeneralItemType == "UseItem") UseItem(item.ID);
}

bool InventoryUI::OpenBox(const GeneralInfo& item) {
    std::string kind = item.GeneralItemType;
    // Where a BoxPreview exists it decides alone, and the kind's text isn't looked at. The
    // branches below serve scenes without one.
    if (Ref<BoxPreview> preview = BoxPreview::Inst()) {
        if (BoxPreview::GETTYPE(item) == BOX_PREVIEW::NONE) return false;
        preview->Open(item);
    } else if (kind == "Selectbox") {
        // This window is created on demand, so an open one must be looked for first, or a second
        // would lie over it.
        if (!Scene::FindFirst<SelectBoxUI>())
            Scene::Create("Selectbox", Object()).Add<SelectBoxUI>().Popup(item.ID, item.ItemName);
    } else if (kind == "Packagebox") {
        if (Ref<PackageBoxUI> window = PackageBoxUI::Inst()) window->Popup(item.ID, item.ItemName);
    } else if (kind == "Randombox" || kind.starts_with("Treasure")) {
        Ref<RandomBoxUI> window = RandomBoxUI::Inst();
        // Still true without a window: the item is a box, and false would let Use go on and try it
        // as something else.
        if (!window) return true;
        window->Popup(item.ID, item.ItemName);
        window->SetRandomBox_AddInfo(item.RandomBox_LuckyCoin, item.RandomBox_MaxDraw);
    } else {
        return false;
    }
    return true;
}

// True means that the item belongs here, even if it was refused with a message; Use must then
// stop.
bool InventoryUI::UseForFam(int id) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    switch (id) {
        case GameDefine::CreateFamItemID:
            if (player.m_IsFam)
                Say(TextEnum::Fam_Error_Join_Type2);
            else
                UIManager::Inst()->PopupUI(UITYPE::POPUP_FAM_CREATE);
            return true;
        case GameDefine::FamItem_HandoverID:
        case GameDefine::FamItem_NameChangeID:
            // Membership is tested before rank, so a player without a fam is told that and not
            // that only a master may do it.
            if (!player.m_IsFam)
                Say(TextEnum::Chat_Error_FamMessage1);
            else if (player.m_FamGrade != FamGrade::MASTER)
                Say(TextEnum::Fam_ItemError03);
            else if (id == GameDefine::FamItem_NameChangeID)
                UIManager::Inst()->PopupUI(UITYPE::FAM_NAME_CHANGNE);
            else
                FamManager::Inst()->LoadFamMember(player.m_FamName).OnSuccess(this, [] {
                    // Opens once the member list has loaded; if loading fails, no window opens
                    // here.
                    UIManager::Inst()->PopupUI(UITYPE::FAM_HANDOVER);
                });
            return true;
        case GameDefine::FamItem_GoldenBellID:
            // Any member may use it, whatever the rank. A -1 for the next level means that there
            // is none: a fam at level 30 asks for 31, and gets the refusal if the table ends at
            // 30.
            if (!player.m_IsFam)
                Say(TextEnum::Chat_Error_FamMessage1);
            else if (BinaryDataReader::GetFamExp(player.FamLevel() + 1) == -1)
                Say(TextEnum::CannotUseItem);
            else
                FamManager::Inst()->UseGoldenBell();
            return true;
        default:
            return false;
    }
}

void InventoryUI::UseItem(int id) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // UseItem returns at once, so the open question is kept in m_asking while the player decides.
    auto ask = [&](const std::string& question) { m_asking = AskToUse(id, question); };
    switch (id) {
        case GameDefine::TitleResetID:
            return ask(TextManager::GetText(TextEnum::Item_TitleReset));
        case GameDefine::TitleKeepID:
            return ask(TextManager::GetText(TextEnum::Item_TitleKeep));
        case GameDefine::TitleDeleteID:
            // The question names the last title, so having none must be refused before asking. The
            // other title rules wait for Refusal.
            if (player.m_TitleCount == 0) return Say(TextEnum::Item_TitleDelete_Error02);
            return ask(FillText(TextManager::GetText(TextEnum::Item_TitleDelete), player.m_TitleString(),
                                player.m_LastTitle()));  // titles keep their colours
        case GameDefine::ConnectionInitializeItemID:
            return ask(TextManager::GetText(TextEnum::ConnectionInitializeItemUse));
        case GameDefine::InitializeLevelItem:
            return ask(TextManager::GetText(TextEnum::UseItem_InitializeLevel));
        case GameDefine::MagicClostItem:
            // Nothing is used up here; the touch just leads to the magic closet by way of the menu
            // bar.
            if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->MagicCloset();
            return;
        case GameDefine::BoastBroochBroadCast:
            // Returns here so that it doesn't reach the plain use at the end.
            return;
        default:
            break;
    }
    // Food and care are for a pet's own window, emotes for a room.
    bool isForPet = id >= GameDefine::Pet_FEED_1 && id <= GameDefine::Pet_EvolutionItemIDs;
    // Both ends belong to the pet range, so any ID numbered between them is held back as well.
    if (isForPet || EmotionManager::Inst()->IsEmotionItem(id)) return;
    // What is used up still lies here until the closet has been read anew. Some things are also sold where they are
    // used: the server would take the price of another one.
    bool isThere = ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, id) > 0;
    // Neither test replaces the other: with a count of 2 the item is still refused while a fetch
    // runs, as that count may be out of date.
    if (!isThere || ItemManager::m_isNowUpdating()) return;
    ItemManager::Func()->UseItem(id);
}

// Why the player's titles don't allow it.
static std::optional<TextEnum> Refusal(int id) {
    // The pin is tested before the number: with two titles and a pin, TitleKeepID gives Error02,
    // not Error01. Without a pin it needs exactly three. Deleting needs at least two, and zero was
    // already refused in UseItem. IDs other than these three pass.
    const PlayerInfo& player = *PlayerInfo::Inst();
    int titles = player.m_TitleCount;
    if (id == GameDefine::TitleResetID && titles == 0) return TextEnum::Item_TitleReset_Error01;
    if (id == GameDefine::TitleKeepID && player.m_TitlePinned) return TextEnum::Item_TitleKeep_Error02;
    if (id == GameDefine::TitleKeepID && titles != 3) return TextEnum::Item_TitleKeep_Error01;
    if (id == GameDefine::TitleDeleteID && player.m_TitlePinned) return TextEnum::Item_TitleDelete_Failed;
    if (id == GameDefine::TitleDeleteID && titles == 1) return TextEnum::Item_TitleDelete_Error01;
    return std::nullopt;
}

// The question is taken by value because the coroutine outlives the caller's string; a reference
// would dangle during the wait.
Routine InventoryUI::AskToUse(int id, std::string question) {
    if (!co_await AskYesOrNo(question)) co_return;
    // Checked after the answer, on the titles as they are then, since they may have changed while
    // the question stood open.
    if (std::optional<TextEnum> refusal = Refusal(id)) co_return Say(*refusal);
    ItemManager::Func()->UseItem(id);
}

void InventoryUI::ItemUseResult(int itemID, bool success) {
    // One message serves all failures, a refused closet extension included.
    if (!success) return Say(TextEnum::Item_UseError);
    switch (itemID) {
        case GameDefine::TitleResetID:
            Say(TextEnum::Item_TitleReset_Success);
            // The title count and names in PlayerInfo are what the next question and Refusal go
            // by, so each title item asks for an update after its message.
            return TitleManager::UpdateTitle();
        case GameDefine::TitleKeepID:
            Say(TextEnum::Item_TitleKeep_Success);
            return TitleManager::UpdateTitle();
        case GameDefine::TitleDeleteID:
            Say(TextEnum::Item_TitleDelete_Success);
            return TitleManager::UpdateTitle();
        case UID_EXTEND_CLOSET:
            // No message here: the coroutine plays the sound and renews the label once the
            // server's new values are in.
            m_extending = WaitForExtendCloset();
            return;
        default:
            return Say(TextEnum::Item_UserSuccess);
    }
}
