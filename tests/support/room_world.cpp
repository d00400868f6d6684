#include "support/room_world.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/tables/table_manager.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_scenario_enter_room.h"

const GAMEMODE RoomWorld::USUAL_MODE = GAMEMODE::INDIVIDUAL_BUBBLE;

RoomWorld::RoomWorld(const Options& options) : LobbyWorld(options.player) {
    EnterRoom(options);
}

// What the lobby's tiles note of the rooms that they lead into.
static void NoteKindOfRoom(GAMEMODE mode) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.InMeetingRoom = mode == GAMEMODE::MEETING_CLASSIC || mode == GAMEMODE::MEETING_BUBBLE;
    player.InRotationRoom = CustomFunction::IsRotationMode(mode) && !player.InMeetingRoom;
    player.InRankingMatchRoom = CustomFunction::IsIndividualRankingMatchingMode(mode);
    if (player.IsAnonymousMode()) PlayerPrefsManager::SetRotationRoomGameMode(mode);
    if (player.InMeetingRoom) player.SendSelectedGender(player.m_Gender == GENDER::MALE);
}

void RoomWorld::EnterRoom(const Options& options) {
    // Their rooms of the rotation days are on every server.
    if (TableManager::IsQuizMode(options.mode) && !CustomFunction::IsRotationMode(options.mode))
        ChangeServer(Local::Rooms::QUIZ_SERVER);
    Local::RoomOptions chosen{.mode = uint32_t(options.mode)};
    if (options.choose) options.choose(chosen);
    int before = options.isMaster ? 0 : std::max(options.computers, 1);
    Local::Room& room = servers.Get<Local::ComputerPlayers>().OpenRoom(Server::Inst()->m_NowServer->UID, chosen, before,
                                                                       options.manners);
    room.isComputersOwn = !options.isMaster;

    NoteKindOfRoom(options.mode);
    Ref<SceneObject> object = Scene::Create("Enter Room");
    Ref<NetScenario_EnterRoom> entry = object->Add<NetScenario_EnterRoom>();
    entry->SetRoom(int(room.number), chosen.password, ENTER_TYPE(options.role), false, true);
    if (!bench.StepUntil([&] { return !entry; })) throw Error("the player doesn't get into the room");
    Scene::Destroy(object);

    for (int count = before; count < options.computers; ++count) AddComputer(options.manners);
    if (options.beforeScene) options.beforeScene(*this);
    RoomJourney::OpenRoomScene();
    WaitForRoom();
}

void RoomWorld::WaitForRoom() {
    auto isBuilt = [this] {
        // Some rooms start their game at once, and take no touches any more.
        return SceneManager::NowScene() == SCENE::WAITINGROOM && !SceneManager::Inst()->Loading() &&
               (TouchCtrl::IsOpen() || UIManager::IngamePlaying) && !bench.Shows("LoadingScene");
    };
    if (bench.StepUntil(isBuilt, 60)) return;
    bench.SavePicture("not_in_the_room");
    throw Error("the room's scene is not built: see run/not_in_the_room.png");
}

Local::Room& RoomWorld::Room() {
    Local::Room* room = servers.Get<Local::Rooms>().RoomOf(Account());
    if (!room) throw Error("the player is in no room");
    return *room;
}

Local::Member& RoomWorld::Me() {
    return *Room().Find(Account().uid);
}

Local::Member& RoomWorld::Computer(int index) {
    for (Local::Member& member : Room().members)
        if (member.IsComputer() && index-- == 0) return member;
    throw Error("the room hasn't so many computer players");
}

Local::Member& RoomWorld::AddComputer(Local::Manners manners, Local::Role role, uint8_t gender) {
    return servers.Get<Local::ComputerPlayers>().Add(Room(), manners, role, gender);
}
