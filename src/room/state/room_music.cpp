/*
 * Picks the room's background music and sees to it that the player has the song for the game.
 * PrepareSong starts from the assumption that nobody lacks the song; DownloadMusic_Apply then
 * marks those who are still loading, which holds up the start. ChangeMusic plays either the chosen
 * song in a loop or a random list. m_NowDownMusic stands for the one download that matters now,
 * and news about another song is ignored.
 */
#include "app/server.h"
#include "assets/asset_bundle_loader.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_music_download.h"
#include "room/state/waitingroom_state.h"

static bool IsOnDevice(const Waitingroom_State::Song& song) {
    // No song counts as present, so there is nothing to fetch.
    return !song || MyAssetBundleManager::Inst()->CheckDownloaded(song->ABInfo());
}

// With every option everybody tells anew whether they lack the song. Returns whether the music is to change.
bool Waitingroom_State::PrepareSong(const GameRoomOption& option) {
    // The request flag is used up on each call. IsOtherMusic compares with m_pRoomOption, so the
    // old option must still be in place here.
    bool changesMusic = std::exchange(m_isRequestPlay, false) || IsOtherMusic(option);
    // This has to come before DownloadMusic, which may mark this player as lacking the song; done
    // later, it would wipe that mark.
    for (const Users* users : {&m_UserDic, &m_ObserverDic})
        for (const auto& [uid, user] : *users) user->m_isDownComplete = true;
    RefreshIfMaster();
    if (sceneLoadingComplete)
        DownloadMusic(SoundManager::MusicInfoTable()->GetMusicInfo(option.m_MusicID(), option.m_Mode),
                      option.m_isRandomMusic);
    return changesMusic;
}

bool Waitingroom_State::IsOtherMusic(const GameRoomOption& option) const {
    int song = option.m_MusicID();
    if (song == 0 || !SoundManager::MusicInfoTable()->CheckMusicList(song, option.m_Mode)) return false;
    if (!m_pRoomOption) return true;
    const GameRoomOption& old = *m_pRoomOption;
    if (option.m_isRandomMusic != old.m_isRandomMusic || option.m_Mode != old.m_Mode) return true;
    // With random music the song's number doesn't matter. Going from song 12 to 15 changes a fixed
    // choice, but not a random one with the same sections.
    if (!option.m_isRandomMusic) return song != old.m_MusicID();
    return option.m_MusicBPMSection != old.m_MusicBPMSection || option.m_LevelSection != old.m_LevelSection;
}

bool Waitingroom_State::PlaysJukeBox(GAMEMODE mode) {
    return Server::Inst()->currentServer() == ServerType::Quiz ||
           CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::QUIZ;
}

void Waitingroom_State::ChangeMusic() {
    GAMEMODE mode = m_SelectMode();
    if (PlaysJukeBox(mode)) return;
    Ref<SoundManager> sound = SoundManager::Inst();
    if (Song song = m_isRandomMusic() ? nullptr : m_SelectMusic()) {
        m_NowMusicID = song->m_ID;
        sound->PlayBGM(song);
        sound->SetLoop(true);
        return;
    }
    // Besides saying that no fixed song is playing, 0 makes SendRandomInfo draw a song.
    m_NowMusicID = 0;
    auto playsFrom = [&](MusicBPMSection bpm, LevelSection level) {
        auto songs = SoundManager::MusicInfoTable()->GetRandomInfo(mode, bpm, level);  // some modes draw them anew
        // One song on the device is enough to play the list.
        if (std::ranges::none_of(songs, IsOnDevice)) return false;
        sound->PlayBGM(songs);
        return true;
    };
    // If the chosen sections have nothing on the device, the whole range of the mode is tried
    // before falling silent.
    if (!playsFrom(m_RandomBPMSection(), m_RandomLevelSection()) &&
        !playsFrom(MusicBPMSection::RANDOM, LevelSection::RANDOM))
        sound->StopBGM();  // a new device may have none of the mode's songs
    sound->SetLoop(false);
}

void Waitingroom_State::DownloadMusic(Song song, bool isRandom) {
    if (IsOnDevice(song)) {
        MusicDownloading = MusicDownloadEnum::DONE;
        m_NowDownMusic = nullptr;
        // The end is reported even though nothing had to be loaded.
        return m_Download->Download_End();
    }
    MusicDownloading = MusicDownloadEnum::DOWNLOADING;
    m_NowDownMusic = song->ABInfo();
    m_Download->Download_Start();
    DownloadMusic_Apply(PlayerInfo::Inst()->m_UID, true);  // from now on a start is refused
    FetchSong(song, isRandom);
}

// The room's music asks for a fixed song too, and both share the download; only this request hears of a failure.
void Waitingroom_State::FetchSong(Song song, bool isRandom) {
    AssetBundleLoader::Inst()->LoadAudioClip(song, nullptr,
                                             {this, [this, song, isRandom] { OfferToFetchAgain(song, isRandom); }});
}

// The whole room waits for this player.
Routine Waitingroom_State::OfferToFetchAgain(Song song, bool isRandom) {
    if (m_NowDownMusic != song->ABInfo()) co_return;
    // Looked at again after the question, as the room may have moved on to another song while it
    // was open.
    if (!co_await AskYesOrNo(TextEnum::WaitingRoom_SongFailed) || m_NowDownMusic != song->ABInfo()) co_return;
    FetchSong(song, isRandom);
    // The background music was waiting for the same fixed song, so it is asked for again; a random
    // list doesn't depend on it.
    if (!isRandom) ChangeMusic();
}

void Waitingroom_State::DownloadAsset(const ABInfo& info) {
    // Other bundles finish here as well, and they must not end the wait for the song.
    if (!m_NowDownMusic || m_NowDownMusic->AssetName != info.AssetName) return;
    m_NowDownMusic = nullptr;
    m_Download->Download_End();
}

void Waitingroom_State::DownloadMusic_Apply(uint32_t uid, bool isStart) {
    if (User user = GetMemberInfo(uid)) {
        user->m_isDownComplete = !isStart;
        if (IsObserverPlayer(uid)) EventHub::Observer_Down(AllDown_Observer());
        RefreshIfMaster();
    }
    EventHub::DownLoadMusicUpdate();
}
