/*
 * Holds what the ranking window does with the record or line that is looked at: challenge it, take
 * the shown figure to the shop, or visit the fam or couple. A challenge has two ways. In a waiting
 * room its master changes the song at once; from the lobby a room is asked for first, and the
 * record goes along on an object made by Ranking_SelectMusic::Carry.
 */
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/room_journey.h"
#include "room/state/waitingroom_state.h"
#include "social/fam/fam_manager.h"
#include "social/ranking/play_data.h"
#include "social/ranking/window/ranking_list_ui.h"
#include "social/ranking/window/ranking_select_music.h"
#include "social/tooltip/user_tooltip_popup.h"

REFLECT(Ranking_SelectMusic, Component)

void Ranking_SelectMusic::Carry(std::shared_ptr<PlayData> record) {
    SceneObject& object = Scene::Create("tempMusic");
    SceneManager::Inst()->AddObject(object);
    object.Add<Ranking_SelectMusic>().Record = std::move(record);
    Settings::SetInt("RankingChallenge", 1);
}

// ---- Challenging a record

static void TakeSongInto(Waitingroom_State& room, const PlayData& record) {
    // Only the mode and the song come from the record; stage, random sections and premium are
    // handed back as the room has them.
    room.ChangeRoomOption(record.Mode, room.m_SelectStage(), room.m_isRandomStage(), record.MusicID, false,
                          room.m_RandomLevelSection(), room.m_RandomBPMSection(), room.m_SelectPremium());
}

void RankingListUI::Challenge() {
    UIManager& ui = *UIManager::Inst();
    if (Server::Inst()->currentServer() == ServerType::Quiz) return ui.Popup_Message(TextEnum::CantnotUse_QuizChannel);
    if (SceneManager::NowScene() == SCENE::SHOP) return ui.Popup_Message(TextEnum::Ranking_Challage_Shop);
    // The refusals above come first, so the player is told of them even when no record is chosen.
    if (!m_NowSelect) return;
    if (SceneManager::NowScene() == SCENE::LOBBY) return CreateChallengeRoom();
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    if (!room) return;
    if (!room->IsMaster()) return ui.Popup_Message(TextEnum::Ranking_Challage_Error_Master);
    // The song's mode would end the event, and its prize would be lost.
    if (room->m_SelectMode() == GAMEMODE::ROOM_PUNCHING) return ui.Popup_Message(TextEnum::Error_CannotUseAtEvent);
    ui.Popup_Message(TextEnum::Ranking_Challage_MusicChange);
    TakeSongInto(*room, *m_NowSelect);
    Close();
}

// Without a room the player is told, and stays in the lobby.
void RankingListUI::CreateChallengeRoom() {
    // The room is asked for in INDIVIDUAL_BUBBLE whatever the record's mode, which the record
    // brings along itself. The callback holds the record chosen at the time of asking, so a later
    // choice doesn't change the challenge.
    RoomListUI::Inst()->CreateRoomFor(GAMEMODE::INDIVIDUAL_BUBBLE, {this, [record = m_NowSelect](bool isCreated) {
                                                                        if (!isCreated) return;
                                                                        // The record has to be in place before the room's
                                                                        // scene is opened.
                                                                        Ranking_SelectMusic::Carry(record);
                                                                        RoomJourney::OpenRoomScene();
                                                                    }});
}

// ---- The others

void RankingListUI::Cordi() {
    if (!m_PreviewChar) return UIManager::Inst()->Popup_Message(TextEnum::Ranking_NoneData);
    // The window isn't closed here; its Close is handed to TakeToShop as a callback.
    if (CoordinateObject::IsForPlayer(*m_PreviewChar))
        CoordinateObject::TakeToShop(*m_PreviewChar, {this, &RankingListUI::Close});
}

void RankingListUI::UserToolTip() {
    UserTooltipPopup::Open(m_userName, m_userUID);
}

void RankingListUI::VisitFam() {
    if (m_FamName.empty()) return;
    FamManager::Inst()->OpenFamWindow(m_FamName, m_MasterChar);
    Close();
}

void RankingListUI::VisitCouple() {
    OpenWindow(*this, {.type = UITYPE::COUPLE_UI});  // which closes this one
}
