// Three men and three women dance, propose to each other, and vote at the end.
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/meeting/meeting_channel.h"
#include "modes/meeting/meeting_turns.h"
#include "modes/team/team_rows.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "room/start/line_ups.h"

// What they build stands in the rows.
class InGame_Meeting_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    // Adds nothing to its base but a class name of its own, under which REFLECT makes it known.
    COMPONENT(InGame_Meeting_ClassicSceneCtrl)
};
class Ingame_Meeting_BubbleScenectrl : public InGame_BubbleSceneCtrl {
    COMPONENT(Ingame_Meeting_BubbleScenectrl)
};
REFLECT(InGame_Meeting_ClassicSceneCtrl, InGame_ClassicSceneCtrl)
REFLECT(Ingame_Meeting_BubbleScenectrl, InGame_BubbleSceneCtrl)

namespace {

// Ties the names of animation clips to dance types. The dance table is passed by address, so the
// row reads the table itself and holds no copy.
ModeDancers MeetingDancers() {
    using enum DANCETYPE;
    return {.dances = &BinaryDataReader::dicMeetingDance,
            .clips = {{"Propose", MEETING_PROPOSE},
                      {"Reaction_Success", MEETING_REACTION_SUCCESS},
                      {"Reaction_Fail", MEETING_REACTION_FAIL}},
            .generic = GenericClips{"AniCtrl/MeetingModeGeneric",
                                    {{"CoupleSuccess_Male", MEETING_COUPLE_SUCCESS_Male},
                                     {"CoupleSuccess_Female", MEETING_COUPLE_SUCCESS_Female},
                                     {"CoupleFail", MEETING_COUPLE_FAIL},
                                     {"Idle1", MEETING_VOTEIDLE1},
                                     {"Idle2", MEETING_VOTEIDLE2}}},
            .danceByGender = true};
}

// Puts on top of a plain row what both styles share. It has to run after the plain row is made and
// before the style sets its own values, since some members are replaced as a whole.
void SetUpMeeting(ModeRow& row) {
    // Replaces the entire room, title included, which is why both callers set the title
    // afterwards.
    row.room = {.guests = ModeRoom::Guests::MenAndWomen,
                .teams = {{LineUps::SixPlayers, TextEnum::StartGame_Error_TeamCount}}};
    row.launch.clearsSingleGame = true;
    // The meeting score takes the very place of the classic one in the list; a list without
    // CLASSIC_SCORE stays as it is.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_SCORE, UITYPE::MEETING_SCORE);
    row.buildUp.screens.push_back(UITYPE::MEETING_UI);
    row.buildUp.boardScreen = UITYPE::MEETING_SCORE;
    row.buildUp.worldScreens = {UITYPE::SPOTLIGHT_TS};
    row.buildUp.camera = "Camera/CameraAni_Meeting";
    row.buildUp.sounds = {eSoundEffect::Meeting_Arrow,  eSoundEffect::Meeting_Fail,      eSoundEffect::Meeting_Success,
                          eSoundEffect::Meeting_Select, eSoundEffect::Meeting_MoveArrow, eSoundEffect::Meeting_NoArrow};
    row.rules.hasCameraCuts = false;
    row.rules.isTotalScore = false;
    row.rules.boardCounter = BoardCounter::None;
    row.dancers = MeetingDancers();
    // The function is stored, not called: no channel is made here.
    row.channel = MakeChannel<MeetingChannel>;
}

ModeRow MeetingClassic() {
    ModeRow row = ModeRow::PlainClassic();
    SetUpMeeting(row);
    row.room.title = "wait_meeting_board_mode_classic";
    row.launch.scene = SCENE::INGAME_MEETING_CLASSIC;
    row.launch.background = BGType::Meeting_Classic;
    // Both fields get the same name, so the launch object and the avatars come from one source.
    row.launch.object = row.launch.avatars = "CharManager_MeetingClassic";
    row.launch.storesRoomSong = true;
    // This has to match the class name given to REFLECT in meeting_loops.cpp; rename both
    // together.
    row.buildUp.loop = "IngameManager_MeetingClassic";
    row.buildUp.loopObject = "MeetingClassic_Manager";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    row.rules.hasFever = false;
    // Taken from MeetingTurns, so that the rhythm of dance time and the order of turns are changed
    // in one place.
    row.rules.danceTimeEvery = MeetingTurns::DANCE_TIME_EVERY;
    row.rules.danceTimeLasts = MeetingTurns::DANCE_TIME_LASTS;
    return row;
}

ModeRow MeetingBubble() {
    ModeRow row = ModeRow::PlainBubble();
    SetUpMeeting(row);
    row.room.title = "wait_meeting_board_mode_bubble";
    row.launch.scene = SCENE::INGAME_MEETING_BUBBLE;
    row.launch.background = BGType::Meeting_Bubble;
    row.launch.object = row.launch.avatars = "CharManager_MeetingBubble";
    // Again the reflected class name. Unlike the classic row, this one names no loopObject and
    // leaves the plain row's value.
    row.buildUp.loop = "BubbleManager_Meeting";
    row.buildUp.lastPause = 0;
    row.rules.hasPeriodicReports = false;
    // Fits UpdateTopSlot in MeetingLoop, which does nothing because nobody leads at a meeting.
    row.rules.leaderLight = LeaderLight::Off;
    return row;
}

// Pairs each game mode with the function that builds its row. A further style needs an entry here
// and a builder that calls SetUpMeeting.
const ModeRow::Registration MEETING_ROWS[] = {
    {{GAMEMODE::MEETING_CLASSIC}, MeetingClassic},
    {{GAMEMODE::MEETING_BUBBLE}, MeetingBubble},
};

}  // namespace
