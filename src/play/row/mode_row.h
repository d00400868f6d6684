#pragma once
#include "app/scene_type.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"
#include "play/loop/loop_rules.h"
#include "play/row/mode_dancers.h"
#include "play/row/mode_result.h"
#include "play/row/mode_room.h"
#include "play/row/mode_songs.h"
#include "play/row/mode_teams.h"

class InGameSceneCtrl;
class ModeChannel;
enum class BGType : int;
enum class GAMEMODE : int;
enum class TextEnum : int;
enum class UITYPE : int;
enum class eSoundEffect : int;
struct UserInfo;

// What a launch carries into the game's scene.
struct HandOver {
    Ref<SceneObject> object;
    OrderedMap<uint32_t, std::shared_ptr<UserInfo>> users;  // by uid, in the order of their slots
    bool isMaster = false;
};

// How a mode's game is launched. Classes are named as templates name them, so that a row needs no headers.
struct ModeLaunch {
    enum class Records { None, OfTheSong, OrRecordedOpponent };
    // A hook that abandons its routine ends the launch: the player stays where they are.
    using Hook = Routine (*)(std::shared_ptr<HandOver> handOver);

    SCENE scene = SCENE::NONE;
    BGType background{};             // the plain dance's
    const char* object = nullptr;   // none for a scene that nobody launches: it makes the game's requests by itself
    const char* avatars = nullptr;  // a GameCast; none where `withObject` adds a manager of another kind
    bool startsFromRoom = true;     // or IngameStarter itself launches it
    Records records = Records::OfTheSong;
    bool clearsSingleGame = false;  // "ShadowPlayer" and "SingleGame"
    bool storesRoomSong = false;    // as "MusicID"
    bool registersObject = true;    // the lobby destroys it after a lost link
    bool hasRequests = true;        // a NetScenario_Ingame
    bool stopsMusic = true;
    Hook beforeObject = nullptr;  // settings of its own, the order of the users
    Hook withObject = nullptr;    // it is still empty: a list of NPCs, a manager of its own and its start
};

enum class StageNeed {
    ByOption,  // players may switch stages off
    Always,    // without it there is no game
    None,
};

// How its scene is built.
struct ModeBuildUp {
    using Hook = Routine (*)(Ref<InGameSceneCtrl> scene);

    std::vector<UITYPE> screens;       // besides those that the style can't do without; every one is awaited
    std::vector<UITYPE> worldScreens;  // they stay where their templates put them: spotlights
    bool hasWowEffect = true;
    bool hasWinEffect = false;
    bool showsRecordedOpponent = false;  // SOLO_RANK, in a game against one
    bool hidesExit = false;
    bool showsExitLate = false;            // once the game has begun
    std::optional<TextEnum> exitQuestion;  // in place of the usual one
    bool hasKeyNotes = true;               // which spectators may hide
    bool canHideOthers = false;            // Bubble: the player's option takes the other avatars away
    const char* loop = nullptr;
    const char* loopObject = "Classic_Manager";  // not in Bubble, whose loop sits on its screen
    const char* camera = nullptr;                // a template with a CameraCtrl_Base
    const char* board = nullptr;                 // a class to add to `boardScreen`, where its template has none
    UITYPE boardScreen{};
    int (*stage)() = nullptr;  // in place of the room's
    StageNeed stageNeed = StageNeed::ByOption;
    glm::vec3 endingLight{0, 0.1f, 0.5f};  // where the spotlight stands over the game's ending
    std::vector<eSoundEffect> sounds;      // besides those that are always there
    float lastPause = 0.5f;                // seconds with a full bar

    Hook afterScreens = nullptr;  // the shared generator is seeded only after it
    Hook beforePing = nullptr;    // Bubble only: other loops ping by themselves
    Hook beforeStart = nullptr;   // the start is known, and the loading screen still up
};

// What a board game changes of the windows that lie over it.
struct ModeWindows {
    bool areOnTop = false;     // above the board, which covers the usual layer
    bool areKept = false;      // closed ones are only hidden
    bool awaitEmotes = false;  // its turns go on when an emote is loaded
};

// All that the rest knows of a mode's games. Its own folder registers it:
//   static const ModeRow::Registration BOMB({GAMEMODE::BOMB_CLASSIC, GAMEMODE::ROTATION_BOMB_CLASSIC}, BombRow);
struct ModeRow {
    ModeLaunch launch;
    ModeBuildUp buildUp;
    LoopRules rules;
    ModeDancers dancers;
    ModeResult result;
    ModeWindows windows;
    ModeRoom room;
    ModeSongs songs;
    ModeTeams teams;
    std::unique_ptr<ModeChannel> (*channel)() = nullptr;  // MakeChannel<Its>; none for the plain one

    static const ModeRow* Find(GAMEMODE mode);  // null for a mode that has none
    static const ModeRow* Current();
    // For whoever only asks: a mode without a row, and a place where nobody plays, have the usual values.
    static const ModeRow& Of(GAMEMODE mode);
    static const ModeRow& PlayedIn(SCENE scene);
    // Players may open a room for the mode: to play it from there, or to spend their time in the room itself. Tiles and
    // windows lead to all others.
    static bool IsForOwnRooms(GAMEMODE mode);

    // The plain dances, for a mode to change.
    static ModeRow PlainClassic();
    static ModeRow PlainBubble();

    struct Registration {
        Registration(std::initializer_list<GAMEMODE> modes, ModeRow (*make)());
    };
    // For tests: another row in place of the mode's. Null ends it.
    static void Use(GAMEMODE mode, ModeRow (*make)());
};

// Adds a class that a row names. One that doesn't exist, or is no `Base`, is an error.
Component& AddNamed(SceneObject& object, const char* name, const ClassInfo& base);
template <class Base>
Base& AddNamed(SceneObject& object, const char* name) {
    return static_cast<Base&>(AddNamed(object, name, Base::StaticClass()));
}
