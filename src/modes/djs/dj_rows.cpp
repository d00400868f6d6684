/*
 * Builds the mode rows of the four DJ modes. Each starts from the matching team row; SetUpDjs lays
 * over it what classic and bubble share, the builder adds its own loop and launch settings, and
 * AsShow turns a finished row into that of a show. The rows carry InviteDjs as a launch step,
 * which asks for the DJs and puts them among the game's users.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/dj_types.h"
#include "modes/djs/bubble_npc_manager.h"
#include "modes/djs/custom_function_djs.h"
#include "modes/djs/dj_channel.h"
#include "modes/djs/net_component_tsnpc.h"
#include "modes/team/team_rows.h"
#include "platform/scene/log.h"
#include "play/launch/game_song.h"
#include "room/start/line_ups.h"

// Asks the mode's row, so a mode becomes a show by passing through AsShow, without a list of modes
// to keep here.
bool IsDjShow(GAMEMODE mode) {
    return ModeRow::Of(mode).dancers.djs == ModeDancers::Djs::AsShow;
}

namespace {

using enum GAMEMODE;

// They are users of the game like the players. Without them there is none.
Routine InviteDjs(std::shared_ptr<HandOver> game) {
    constexpr int MOST_DJS = 3;
    game->object->Add<Bubble_NPC_Manager>();
    auto request = MakeRequest<NetComponent_TSNPC>();
    bool hasList = bool(co_await request->Req(GameSong::Mode()));
    if (!hasList) {
        Log::Error("NPC is NULL");
        co_await Abandon();
    }
    int places = MOST_DJS;
    for (int id : request->NPC()) {
        // The order of the tests matters: places goes down only for an id that has passed the
        // first two, so an unknown DJ uses up no place. With four known ids it reads 3, 2, 1 and
        // 0, and the fourth is left out.
        if (id > LAST_DJ || !BinaryDataReader::dicDJInfoTable.get(id) || places-- <= 0) continue;
        std::shared_ptr<UserInfo> dj = CustomFunction::GetNPCInfo(id, 0);
        // The complement gives DJ 0 the key 4294967295 and DJ 1 the key 4294967294, so DJs count
        // down from the top of the range.
        game->users[~uint32_t(id)] = dj;
    }
}

void SetUpDjs(ModeRow& row) {
    // The room is replaced whole, so nothing the team row set there remains. The lines below
    // change single fields and keep the rest.
    row.room = {.teams = {{LineUps::SomebodyInTeamA, TextEnum::NPCMODE_Personal_Low}}, .hasNpcs = true};
    row.launch.withObject = InviteDjs;
    row.buildUp.screens.push_back(UITYPE::NPC_Mode_UI);
    row.buildUp.board = "ScoreManager_Classic_TSNPC";
    row.buildUp.showsExitLate = true;
    row.buildUp.sounds = {eSoundEffect::NpcTs_Intro, eSoundEffect::SE_SMTB_End};
    row.dancers.dances = &BinaryDataReader::dicteamNPCDance;
    row.channel = MakeChannel<DjChannel>;
}

ModeRow DjClassic() {
    ModeRow row = TeamClassicRow();
    SetUpDjs(row);
    row.launch.scene = SCENE::INGAME_TS_NPC_CLASSIC;
    row.launch.background = BGType::Team_NPC_Classic;
    row.launch.object = "CharManager_TS_NPC_Classic";
    row.buildUp.loop = "InGameManager_Classic_TSNPC";
    return row;
}

ModeRow DjBubble() {
    ModeRow row = TeamBubbleRow();
    SetUpDjs(row);
    row.launch.scene = SCENE::INGAME_TS_NPC_BUBBLE;
    row.launch.background = BGType::Team_NPC_Bubble;
    row.buildUp.loop = "BubbleManager_TS_NPC";
    row.rules.reportsCrazy = false;
    row.rules.tellsEveryGrade = true;
    return row;
}

// Before the music the DJs show their cards.
ModeRow AsShow(ModeRow row, float leadIn) {
    row.room.takesDailyTicket = true;
    row.rules.leadIn = leadIn;
    // IsDjShow reads this. DjCast subscribes to its events, and NPCMode_MainManager lays out the
    // cards, only where it is set.
    row.dancers.djs = ModeDancers::Djs::AsShow;
    row.dancers.generic = {"AniCtrl/BubbleDance_TS_NPC2",
                           {{"Win_1", DANCETYPE::NPC_Win_1},
                            {"Win_2", DANCETYPE::NPC_Win_2},
                            {"Win_3", DANCETYPE::NPC_Win_3},
                            {"Lose", DANCETYPE::NPC_Lose}}};
    return row;
}

// Each builder call makes a fresh row, so what AsShow changes doesn't reach the rows of the two
// plain modes.
const ModeRow::Registration DJ_ROWS[] = {
    {{TEAM_NPC_CLASSIC}, DjClassic},
    {{TEAM_NPC_BUBBLE}, DjBubble},
    {{TEAM_NPC_CLASSIC2}, [] { return AsShow(DjClassic(), 5.5f); }},
    {{TEAM_NPC_BUBBLE2}, [] { return AsShow(DjBubble(), 5); }},
};

}  // namespace
