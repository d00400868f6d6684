/*
 * Brings an explorer match to its first turn and then speaks for the server. Score and Turn each
 * send one event through the EventHub, in the form that the mode calls for, and run a frame so
 * that the screen can react before the test looks at it.
 */
#include "support/explorer_match.h"

#include "app/player_prefs_manager.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(SilentLoop, PlayLoop)

ExplorerMatch::ExplorerMatch(GAMEMODE mode, int ownSlot)
    : StageBench({.mode = mode, .slots = {0, 1, 2, 3, 4, 5}, .ownSlot = ownSlot}),
      isRuzizoz(mode >= GAMEMODE::EXPLORER_RUZIZOZ_BUBBLE) {
    PlayerPrefsManager::SetExplorerModeLevel(1);
    Load({isRuzizoz ? UITYPE::EXPLORER_RUZIZOZ_UI : UITYPE::EXPLORER_UI});
    loop = Scene::Create("Loop").Add<SilentLoop>();
    match = Explorer_MainManager::Find();
    match->AskForExplorers(loop, nullptr);
    std::vector<std::shared_ptr<ExplorerData>> explorers;
    // Slots map to teams by pairs and to the two roles by turns: slot 3 becomes {103, 2, 2}, the
    // second of the second team, and slot 4 {104, 3, 1}.
    for (uint8_t slot = 0; slot < 6; ++slot)
        explorers.push_back(
            std::make_shared<ExplorerData>(ExplorerData{100u + slot, uint8_t(slot / 2 + 1), uint8_t(slot % 2 + 1)}));
    if (isRuzizoz)
        EventHub::InitializeExplorerRuzizoz(1000, explorers);
    else
        EventHub::InitializeExplorer(1000, explorers);
    // The intro gets four seconds of frames before the match appears; the turn then begins at
    // once, with one frame to show it.
    match->Intro();
    bench.StepSeconds(4);
    match->Appear();
    match->BeginTurn(1);
    bench.Step();
}

// Only the Ruzizoz event carries the debuff; in the other mode the argument has no effect.
void ExplorerMatch::Score(uint8_t slot, uint8_t judge, uint8_t turn, uint8_t debuff) {
    constexpr uint32_t VALUE = 5000;
    if (isRuzizoz)
        EventHub::ScoreExplorerRuzizoz(slot, 1, 1, judge, 1, VALUE, turn, debuff);
    else
        EventHub::ScoreExplorer(slot, 1, 1, judge, 1, VALUE, turn);
    bench.Step();
}

// The targets of the teams likewise reach only the Ruzizoz screen. Teams are passed in the order
// A, B, C.
void ExplorerMatch::Turn(uint32_t bossLife, const Teams& t, uint8_t outrage) {
    if (isRuzizoz)
        EventHub::TurnInfoExplorerRuzizoz(1, 1, outrage, bossLife, 0, t[0].life, t[0].mark, t[0].target, 0, t[1].life,
                                          t[1].mark, t[1].target, 0, t[2].life, t[2].mark, t[2].target);
    else
        EventHub::TurnInfoExplorer(1, 1, outrage, bossLife, 0, t[0].life, t[0].mark, 0, t[1].life, t[1].mark, 0,
                                   t[2].life, t[2].mark);
    bench.Step();
}

std::string ExplorerMatch::Shown(const std::string& sprite) {
    Sprite& shown = bench.Get<Sprite>(sprite);
    return shown.Alpha() > 0 ? shown.SpriteName() : "";
}

// Asks the dancer on the stage, not a picture of the interface.
bool ExplorerMatch::IsGrave(int slot) const {
    return dancers->GetCharCtrl(slot)->m_isZombie;
}
