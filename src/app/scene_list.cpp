/*
 * Ties each logical scene to the name of the class that builds it, together with the name of its
 * object, its background and whether it is a party game. Find looks first among the replacements
 * that Use has made and then in the fixed table. Classes are given by name only, so nothing here
 * checks that one exists; SceneManager::LoadScene does that when it is asked for the scene.
 */
#include "app/scene_list.h"

// A row gives only what differs from the defaults in SceneEntry. {SCENE::WAITINGROOM,
// "WaitingRoomSceneCtrl"} thus has no background, is no party game, and its object is called after
// the class. Two scenes may share a class, as INGAME_QUIZ_KING and INGAME_QUIZ_TEAM do, so such a
// controller can't tell from its class which scene it builds. Find takes the first match, so a
// second row for the same scene would have no effect.
static const SceneEntry SCENES[] = {
    {SCENE::LOGIN, "LoginSceneCtrl", nullptr, SceneEntry::Background::Login},
    {SCENE::SELECTGENDER, "SelectGenderSceneCtrl", nullptr, SceneEntry::Background::Default},
    {SCENE::LOBBY, "LobbySceneCtrl", nullptr, SceneEntry::Background::Default},
    {SCENE::WAITINGROOM, "WaitingRoomSceneCtrl"},
    {SCENE::SHOP, "ShopSceneCtrl", nullptr, SceneEntry::Background::Default},
    {SCENE::INGAME_CLASSIC, "InGame_ClassicSceneCtrl"},
    {SCENE::INGAME_BUBBLE, "InGame_BubbleSceneCtrl"},
    {SCENE::INGAME_TS_CLASSIC, "InGame_TS_ClassicSceneCtrl"},
    {SCENE::INGAME_TS_BUBBLE, "InGame_TS_BubbleSceneCtrl"},
    {SCENE::INGAME_TITLE_CLASSIC, "InGame_TitleClassicSceneCtrl"},
    {SCENE::INGAME_TITLE_BUBBLE, "InGame_TitleBubbleSceneCtrl"},
    {SCENE::INGAME_SMTB_CLASSIC, "InGame_SMTB_ClassicSceneCtrl"},
    {SCENE::INGAME_SMTB_BUBBLE, "InGame_SMTB_BubbleSceneCtrl"},
    {SCENE::INGAME_RANKINGMATCH_CLASSIC, "InGame_RankingMatchClassicSceneCtrl"},
    {SCENE::INGAME_BOMB_CLASSIC, "InGame_Bomb_ClassicSceneCtrl"},
    {SCENE::INGAME_BOMB_BUBBLE, "InGame_Bomb_BubbleSceneCtrl"},
    {SCENE::INGAME_MEETING_CLASSIC, "InGame_Meeting_ClassicSceneCtrl"},
    {SCENE::INGAME_MEETING_BUBBLE, "Ingame_Meeting_BubbleScenectrl", "InGame_Meeting_BubbleSceneCtrl"},
    {.scene = SCENE::INGAME_QUIZ_KING, .controller = "Ingame_QuizSceneCtrl", .isPartyGame = true},
    {.scene = SCENE::INGAME_QUIZ_TEAM, .controller = "Ingame_QuizSceneCtrl", .isPartyGame = true},
    {.scene = SCENE::QUIZ_IQTOWER, .controller = "Quiz_IQTowerSceneCtrl", .isPartyGame = true},
    {SCENE::INGAME_ZOMBIE_CLASSIC, "InGame_Zombie_ClassicSceneCtrl"},
    {SCENE::INGAME_ZOMBIE_BUBBLE, "InGame_Zombie_BubbleSceneCtrl"},
    {.scene = SCENE::QUIZ_SURVIVAL,
     .controller = "InGame_QuizSurvivalSceneCtrl",
     .object = "Ingame_QuizSurvivalSceneCtrl",
     .isPartyGame = true},
    {.scene = SCENE::INGAME_RUDEVABRIDGE, .controller = "Ingame_RudevaBridgeSceneCtrl", .isPartyGame = true},
    {SCENE::INGAME_MONSTER_BUBBLE, "DefeatMonster_BubbleSceneCtrl"},
    {SCENE::INGAME_MONSTER_CLASSIC, "DefeatMonster_ClassicSceneCtrl"},
    {.scene = SCENE::INGAME_DICE, .controller = "Ingame_RPSSceneCtrl", .isPartyGame = true},
    {SCENE::INGAME_EXPLORER_BUBBLE, "Explorer_BubbleSceneCtrl"},
    {SCENE::INGAME_EXPLORER_CLASSIC, "Explorer_ClassicSceneCtrl"},
    {SCENE::INGAME_EXPLORER_RUZIZOZ_BUBBLE, "Explorer_Ruzizoz_Bubble_SceneCtrl"},
    {SCENE::INGAME_EXPLORER_RUZIZOZ_CLASSIC, "Explorer_Ruzizoz_Classic_SceneCtrl"},
    {.scene = SCENE::INGAME_YUT, .controller = "Ingame_YutSceneCtrl", .isPartyGame = true},
    {SCENE::INGAME_EXPLORER_ZODARAZO_BUBBLE, "ExplorerZodaRazo_BubbleSceneCtrl"},
    {SCENE::INGAME_EXPLORER_ZODARAZO_CLASSIC, "ExplorerZodaRazo_ClassicSceneCtrl"},
    {SCENE::INGAME_FROZEN_WORLD_BUBBLE, "FrozenWorld_BubbleSceneCtrl"},
    {SCENE::INGAME_FROZEN_WORLD_CLASSIC, "FrozenWorld_ClassicSceneCtrl"},
    {SCENE::INGAME_FIGURE_CLASSIC, "Figure_ClassicSceneCtrl", "FigureGrandprix_ClassicSceneCtrl"},
    {SCENE::INGAME_MOLE_CLASSIC, "Mole_ClassicSceneCtrl"},
    {SCENE::INGAME_DANCEFIGHTER_CLASSIC, "InGame_DanceFighter_ClassicSceneCtrl"},
    {SCENE::INGAME_DANCEFIGHTER_BUBBLE, "InGame_DanceFighter_BubbleSceneCtrl"},
    {SCENE::INGAME_POOL_BUBBLE, "PoolParty_BubbleSceneCtrl"},
    {SCENE::INGAME_POOL_CLASSIC, "PoolParty_ClassicSceneCtrl"},
    {SCENE::INGAME_LIAR, "SceneCtrl_Liar"},
    {SCENE::INGAME_WINTER_SURVIVAL_BUBBLE, "PoolParty_BubbleSceneCtrl"},
    {SCENE::INGAME_WINTER_SURVIVAL_CLASSIC, "PoolParty_ClassicSceneCtrl"},
    {SCENE::INGAME_TS_NPC_CLASSIC, "InGame_TSNPC_ClassicSceneCtrl"},
    {SCENE::INGAME_TS_NPC_BUBBLE, "InGame_TSNPC_BubbleSceneCtrl"},
    {.scene = SCENE::INGAME_ZOO, .controller = "Ingame_ZooSceneCtrl", .isPartyGame = true},
    {SCENE::INGAME_TEAM_JELLYCAT_CLASSIC, "InGame_TeanJellyCat_ClassicSceneCtrl"},
    {SCENE::INGAME_TEAM_JELLYCAT_BUBBLE, "InGame_TeamJellyCat_BubbleSceneCtrl"},
    {.scene = SCENE::INGAME_SUIKA, .controller = "Ingame_SuikaSceneCtrl", .isPartyGame = true},
};

// Whole rows, not just class names, so that Find can hand out a pointer to either kind of entry.
static std::map<SCENE, SceneEntry> s_replacements;

// The pointer leads into the table or into the map of replacements. One from the map is good only
// until Use is called for the same scene, which erases that entry.
const SceneEntry* SceneEntry::Find(SCENE scene) {
    if (auto found = s_replacements.find(scene); found != s_replacements.end()) return &found->second;
    auto found = std::ranges::find(SCENES, scene, &SceneEntry::scene);
    return found == std::end(SCENES) ? nullptr : found;
}

// To name a controller, the scene must have a row in the table. Only the pointer to the name is
// kept, so the text must live as long as the replacement does.
void SceneEntry::Use(SCENE scene, const char* controller) {
    // Erasing comes first for both cases: a null name then has nothing more to do, and otherwise
    // Find below gives the table's own row.
    s_replacements.erase(scene);
    if (!controller) return;
    SceneEntry entry = *Find(scene);
    entry.controller = controller;
    s_replacements[scene] = entry;
}
