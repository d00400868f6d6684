/*
 * Keeps the table of what each game mode is made of and answers questions about it. Registrations
 * note a maker function for each mode, and Find calls it at the first request and keeps the row.
 * Rows set with Use come before the registered ones. Of and PlayedIn go through Find and fall back
 * on a default row, so they always have something to return. The Plain and Of... makers return
 * ready values by copy, for a mode's own maker to change.
 */
#include "play/row/mode_row.h"

#include "app/scene_manager.h"
#include "avatar/animation/animation_types.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "data/tables/binary_data_reader.h"
#include "play/net/mode_channel.h"

namespace {
// Rows are made at their first use: while the program starts, only their makers are noted.
struct RegisteredRow {
    ModeRow (*make)();
    std::optional<ModeRow> row;
};

std::map<GAMEMODE, RegisteredRow>& RegisteredRows() {
    // Local to the function, so that it exists as soon as the first registration asks for it,
    // whatever order the files are initialised in.
    static std::map<GAMEMODE, RegisteredRow> rows;
    return rows;
}
}  // namespace

ModeRow::Registration::Registration(std::initializer_list<GAMEMODE> modes, ModeRow (*make)()) {
    // A mode that is registered twice keeps the later maker.
    for (GAMEMODE mode : modes) RegisteredRows()[mode] = {make, {}};
}

// Unlike the map above, this is initialised with this file, so Use and Find must not be called
// from other files' static initialisers.
static std::map<GAMEMODE, RegisteredRow> s_replacements;

void ModeRow::Use(GAMEMODE mode, ModeRow (*make)()) {
    // This drops the replacement's row as well, and pointers that Find gave out to it end here.
    // With a null maker, the registered row counts again.
    s_replacements.erase(mode);
    if (make) s_replacements[mode] = {make, {}};
}

const ModeRow* ModeRow::Find(GAMEMODE mode) {
    auto& rows = s_replacements.contains(mode) ? s_replacements : RegisteredRows();
    auto found = rows.find(mode);
    if (found == rows.end()) return nullptr;
    RegisteredRow& entry = found->second;
    // Made once and kept. A maker must not call Find for its own mode, since the row isn't there
    // yet and it would call itself without end.
    if (!entry.row) entry.row = entry.make();
    return &*entry.row;
}

const ModeRow* ModeRow::Current() {
    return Find(GAMEMODE(SceneManager::GameMode()));
}

static const ModeRow& OrUsual(const ModeRow* row) {
    // One shared object, so that the returned reference stays valid.
    static const ModeRow usual;
    return row ? *row : usual;
}

const ModeRow& ModeRow::Of(GAMEMODE mode) {
    return OrUsual(Find(mode));
}

const ModeRow& ModeRow::PlayedIn(SCENE scene) {
    const ModeRow* row = Current();
    // If the current mode's row launches INGAME_BUBBLE and the question is about INGAME_CLASSIC,
    // the answer is the default row.
    return OrUsual(row && row->launch.scene == scene ? row : nullptr);
}

bool ModeRow::IsForOwnRooms(GAMEMODE mode) {
    // Answered before the lookup, because these two need no row and would fail the test below
    // without one.
    if (mode == GAMEMODE::TALKROOM || mode == GAMEMODE::ROOM_PUNCHING) return true;
    const ModeRow* row = Find(mode);
    return row && row->launch.startsFromRoom && CustomFunction::IsNormalRoom(mode);
}

ModeRow ModeRow::PlainClassic() {
    ModeRow row;
    row.launch = {.scene = SCENE::INGAME_CLASSIC, .object = "CharManager_Classic", .avatars = "CharManager_Classic"};
    row.buildUp = {
        .screens = {UITYPE::CLASSIC_COMBO, UITYPE::CLASSIC_JUDGEEFFECT, UITYPE::CLASSIC_SCORE,
                    UITYPE::CLASSIC_KEYNOTEBAR, UITYPE::CLASSIC_INPUT, UITYPE::CLASSIC_MUSICINFO, UITYPE::FEVER_EFFECT,
                    UITYPE::INGAME_SHORTCUT, UITYPE::SHORTCHAT_WINDOW},
        .worldScreens = {UITYPE::SPOTLIGHT},
        .loop = "InGameManager_Classic",
        .camera = "Camera/CameraAni_Classic",
    };
    row.rules.resultMode = GAMEMODE::INDIVIDUAL_CLASSIC;
    row.channel = MakeChannel<FeverChannel>;
    return row;
}

ModeRow ModeRow::PlainBubble() {
    ModeRow row;
    row.launch = {.scene = SCENE::INGAME_BUBBLE, .object = "CharManager_Bubble", .avatars = "CharManager_Bubble"};
    row.buildUp = {
        .screens = {UITYPE::CLASSIC_SCORE, UITYPE::CLASSIC_MUSICINFO, UITYPE::FEVER_EFFECT, UITYPE::INGAME_SHORTCUT,
                    UITYPE::SHORTCHAT_WINDOW},
        .worldScreens = {UITYPE::SPOTLIGHT},
        .loop = "BubbleManager",
        .camera = "Camera/CameraAni_Bubble",
    };
    row.rules.leaderLight = LeaderLight::InPlace;
    return row;
}

ModeResult ModeResult::OfStakes() {
    // Starts from the quiz's pictures and its missing judge header, and changes only the game that
    // is told.
    ModeResult result = OfQuiz();
    result.ownGame = OwnGame::Stakes;
    return result;
}

const ModeResult& ModeResult::Current() {
    return OrUsual(ModeRow::Current()).result;
}

ModeDancers ModeDancers::OfDuel() {
    using enum DANCETYPE;
    using enum ModeClip::Source;
    // A pointer to the shared table, not a copy, so what is loaded into it later is seen here too.
    return {.dances = &BinaryDataReader::dicRankdance,
            .generic = GenericClips{"AniCtrl/BubbleDanceGeneric",
                                    {{"Provoke", PROVOKE, BySide}, {"Win", WIN}, {"Lose", LOSE}}},
            .openInPose = false};
}

Component& AddNamed(SceneObject& object, const char* name, const ClassInfo& base) {
    const ClassInfo* named = ClassInfo::Find(name);
    // Checked before anything is added, so a wrong name leaves the object as it was.
    if (!named || !named->IsA(base)) throw Error(fmt::format("A mode's row names {}, which is no {}", name, base.name));
    return object.Add(*named);
}
