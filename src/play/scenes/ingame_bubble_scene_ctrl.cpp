/*
 * Fills in the steps that the shared scene build-up calls in a fixed order for a Bubble game. The
 * song and its chart come first, then the loop is added to the loaded Bubble screen, and only
 * after that are avatars loaded and handed to it. The loop is kept twice, as m_bubbles for its own
 * calls and as the base's m_loop.
 */
#include "play/scenes/ingame_bubble_scene_ctrl.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/bubble/bubble_manager.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/launch/game_song.h"
#include "play/net/net_scenario_ingame.h"
#include "play/row/mode_row.h"

REFLECT(InGame_BubbleSceneCtrl, InGameSceneCtrl)

std::vector<UITYPE> InGame_BubbleSceneCtrl::ScreensOfStyle() const {
    return {UITYPE::BUBBLE_UI, PlayerInfo::Inst()->BubbleTouchParticle};
}

Routine InGame_BubbleSceneCtrl::LoadSong() {
    SoundManager::Inst()->StopBGM();
    std::shared_ptr<MusicInfo> song = GameSong::Info(GameSong::Mode());
    KeyNoteInfo& chart = KeyNoteInfo::Inst();
    if (song) chart.SetLevelOfDifficulty(song->m_Difficulty);
    // Awaiting GiveUp does not return here, so the lines below can count on a song and a loaded
    // chart.
    if (!song || !chart.LoadFile(song->m_Keynote)) co_await GiveUp(TextEnum::UnKnown_Error);
    SoundManager::Inst()->SetBGM(song);
    if (!co_await PlayLoop::SongArrives(song)) co_await GiveUp(TextEnum::UnKnown_Error);
}

void InGame_BubbleSceneCtrl::OnScreensLoaded() {
    Ref<UIManager> ui = UIManager::Inst();
    m_bubbles = AddNamed<BubbleManager>(*ui->UIObj(UITYPE::BUBBLE_UI)->FindDeep("Bubble Manager"), m_buildUp->loop);
    m_bubbles->SetParticles(ui->UIObj(PlayerInfo::Inst()->BubbleTouchParticle));
    // From here on the base's progress bar can ask the loop about the others, and leaving the
    // loading goes through the loop's GiveUp.
    m_loop = m_bubbles;
}

Routine InGame_BubbleSceneCtrl::BuildGame() {
    co_await LoadAvatars();
    Step("dances");
    // Needs LoadAvatars to have run, which sets m_charMgr.
    m_bubbles->ReadyBubbleMode(m_charMgr, m_net, MakeCamera(), GameSong::Mode());
    co_await RunHook(m_buildUp->beforePing);
    m_charMgr->ImplementRemoveUser();
    // The loop goes on waiting where the scene shows itself before the start.
    Routine agreement = m_bubbles->AgreeOnStart();
    // Whichever comes first ends the wait: the agreement is over, or the loop has finished
    // loading.
    co_await Until([this, agreement] { return !agreement.IsRunning() || !m_bubbles->m_NowLoading; });
    Step("start time");
}

Routine InGame_BubbleSceneCtrl::LoadAvatars() {
    m_charMgr = m_net->Object().Get<CharManager_Bubble>();
    m_charMgr->Init(GameSong::Mode());
    co_await Until([this] { return !m_charMgr->Loading && !m_charMgr->Loading_Dance; });
    if (m_buildUp->canHideOthers && !PlayerInfo::Inst()->m_OnCharacterOnOff) m_charMgr->InactiveCharacters();
}

void InGame_BubbleSceneCtrl::HandOverToLoop() {
    m_bubbles->StartBubbleMode();
}
