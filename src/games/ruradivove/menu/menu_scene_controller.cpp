/*
 * Runs the menu's own part: the song list with its search and bands, the chosen song, the runner
 * and the coins. Sorting or a new band changes only the list's inner stages, so both are followed
 * by SearchingMusic, which brings them to the rows. The choice lies in KeynoteData, where rows and
 * games read it, while m_load brings the song itself; a load that fails takes the choice back.
 * OnFrame watches for the end of a game and of a duel.
 */
#include "games/ruradivove/menu/menu_scene_controller.h"

#include "assets/asset_bundle_loader.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/custom_ui_input.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/menu/runner_rooms.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/device/settings.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "requests/feedback.h"

REFLECT(MenuSceneController, SceneController,
        FIELDS(m_content, m_songs, SearchingText, SearchingMusicImage, musicRandomPanel, bpmPanel, levelPanel,
               bpmChecker, levelChecker, bpmList, levelList, arcadeCoinText, m_characterName, m_characterPicture,
               m_modeMarks, m_waitingSign),
        METHODS(OnSortLabel, OnSortTitle, OnSortArtist, OnSortTime, OnSortBPM, OnSortLevel, SearchingMusic,
                OnSelectSearchingMusic, ActiveBPMPanel, ActiveLevelPanel, DeactiveRandomPanel, SelectBPM, SelectLevel,
                ChangeCharacter, SelectGameMode, OnGotoGame, GetCoins, StopWaiting, OnExitScene))

void MenuSceneController::OnStart() {
    QVE_SceneManager::ChangeScene(RunnerScene::Menu);
    QVE_SceneManager::TakePlayer();
    // Tells RunnerRooms that the room list is still being sent, so it ends that before the first
    // game.
    QVE_SceneManager::SubscriptionRoomList = true;  // the lobby's list lives behind the menu
    KeynoteData::OnDifficulty = KeynoteData::FixSpeed = false;
    // OnFrame asks it without a check, so it must be there before the first frame.
    m_rooms = Object().Add<RunnerRooms>();
    EventHub::OnNetConnect.Add(this, &MenuSceneController::OnNetConnect);
    SceneController::OnStart();
}

Routine MenuSceneController::WaitingForSceneLoading() {
    co_await NextFrame();  // the list gathers its rows
    ShowCharacter();
    SelectGameMode(gameMode);
    // SetSongs takes the first of these for the random entry and never sorts it.
    m_songs->SetSongs(SoundManager::MusicInfoTable()->GetMusicInfo(GAMEMODE::INDIVIDUAL_BUBBLE));
    SetArcadeCoinText();
    LoadingComplete = true;
}

void MenuSceneController::OnFrame() {
    SceneController::OnFrame();
    // The order matters: BackFromGame clears m_isInGame, so a duel that has ended can be left in
    // the same frame.
    if (m_isInGame && !ingameController) BackFromGame();
    LeaveDuelThatIsOver();
}

void MenuSceneController::OnDestroy() {
    // The choice is static and would outlive the menu, so the next one would open with a song
    // already chosen.
    KeynoteData::Clear();
}

// ---- The list

void MenuSceneController::Sorting(MusicSortType type) {
    m_songs->Sorting(type);
    SearchingMusic();
}

void MenuSceneController::SearchingMusic() {
    std::string text = SearchingText->Value();
    m_songs->Search(text);
    // An empty field shows everything in the bands and leaves the field and its picture as they
    // are.
    if (text.empty()) return;
    SearchingText->SetSelected(false);
    SearchingText->SetValue("");
    SearchingMusicImage->SetSpriteName("search_end");
    // From now on the button ends the search instead of beginning one.
    m_isSearching = true;
}

void MenuSceneController::OnSelectSearchingMusic() {
    // The exchange asks and clears at once: without a search the field gets the focus, otherwise
    // the search ends below.
    if (!std::exchange(m_isSearching, false)) return SearchingText->SetSelected(true);
    SearchingMusicImage->SetSpriteName("search");
    SearchingMusic();  // another text may stand in the field by now
}

void MenuSceneController::ActiveBPMPanel() {
    ShowBands(bpmPanel, size_t(m_songs->bpmSection), bpmChecker);
}

void MenuSceneController::ActiveLevelPanel() {
    ShowBands(levelPanel, size_t(m_songs->levelSection), levelChecker);
}

void MenuSceneController::ShowBands(Ref<SceneObject> panel, size_t chosen, Ref<SceneObject> checker) {
    constexpr glm::vec3 BESIDE{-60, 0, 0};
    musicRandomPanel->SetActive(true);
    bpmPanel->SetActive(panel == bpmPanel);
    levelPanel->SetActive(panel == levelPanel);
    const auto& entries = panel == bpmPanel ? bpmList : levelList;
    // The mark goes 60 to the left of the chosen entry: one at x 100 puts it at 40. A band without
    // an entry makes at() throw.
    checker->SetLocalPosition(entries.at(chosen)->LocalPosition() + BESIDE);
}

void MenuSceneController::DeactiveRandomPanel() {
    musicRandomPanel->SetActive(false);
}

void MenuSceneController::SelectBPM(int index) {
    // The band has to be set first, because Sorting filters by it.
    m_songs->bpmSection = MusicBPMSection(index);
    m_songs->Sorting();
    SearchingMusic();
    DeactiveRandomPanel();
}

void MenuSceneController::SelectLevel(int index) {
    // Set before Sorting, as in SelectBPM.
    m_songs->levelSection = LevelSection(index);
    m_songs->Sorting();
    SearchingMusic();
    DeactiveRandomPanel();
}

// ---- The song

void MenuSceneController::SetSelectMusic(Song info, bool useLoadingImage) {
    bool isRandom = info->m_ID == 0;
    // The draw may give null, and then the former choice stays, as nothing has been changed yet. A
    // null info isn't allowed, since its ID is read first.
    if (isRandom) info = m_songs->PickRandomMusicData();
    if (!info) return UIManager::Inst()->Popup_OK(TextEnum::RuraDivove_MusicNone);
    selectedRandomMusic = isRandom;
    // Chosen before DataUpdate, because the rows ask IsChosen while they are redrawn.
    KeynoteData::Choose(info);
    m_songs->DataUpdate();
    // An older load that failed later would otherwise clear the new choice.
    m_load.Stop();
    m_load = LoadSong(info, useLoadingImage);
}

bool MenuSceneController::IsChosen(const MusicInfo& song) const {
    const Song& chosen = KeynoteData::Info;
    // If the random entry has drawn song 12, both that song's row and the random row count as
    // chosen.
    return chosen && (song.m_ID == chosen->m_ID || (song.m_ID == 0 && selectedRandomMusic));
}

// A download may take as long as it likes while bytes come, and then ends by itself. But it keeps nobody for long, who
// may want another song, or to leave.
Routine MenuSceneController::LoadSong(Song info, bool useLoadingImage) {
    Busy busy = useLoadingImage ? Busy::SpinnerAndNoTouch() : Busy();
    Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst();
    sound->PlayBGM(info);
    // The sound manager may go during the download, and that counts as arrived, so the wait can't
    // hang on it.
    auto hasArrived = [sound] { return !sound || !sound->isLoading(); };
    // No game begins before it is there, so the spinner stays.
    if (!co_await Within(LONGEST_WAIT, hasArrived) && useLoadingImage) busy = Busy::Spinner();
    co_await Until(hasArrived);
    busy.End();
    if (sound && sound->HasSong()) co_return;
    // Without a choice OnGotoGame asks for a song again instead of starting without one.
    KeynoteData::Clear();
    m_songs->DataUpdate();
    Feedback::NoAnswer();
}

// ---- The runner

void MenuSceneController::ChangeCharacter() {
    // Wraps round: with 4 runners, 3 is followed by 0.
    int next = (AssetBundlePath::CharacterIndex() + 1) % int(AssetBundlePath::CharacterAssetBundles.size());
    // Stored first, because ShowCharacter asks for the index again.
    Settings::SetInt(AssetBundlePath::CHARACTER_KEY, next);
    ShowCharacter();
}

// Its figure is brought to the device meanwhile.
void MenuSceneController::ShowCharacter() {
    int index = AssetBundlePath::CharacterIndex();
    m_characterPicture->SetSpriteName(fmt::format("runner_{}", index));
    const SetInfo* set = ItemManager::Item()->GetSetItem(AssetBundlePath::FIRST_CHARACTER + index);
    // A runner that the catalogue doesn't know has its picture already, but keeps the former name
    // and loads nothing.
    if (!set) return;
    m_characterName->SetText(set->ItemName);
    Ref<MyAssetBundleManager> onDevice = MyAssetBundleManager::Inst();
    if (onDevice && !onDevice->CheckDownloaded(set->ABInfo)) AssetBundleLoader::Inst()->LoadPartsItem(set->ABInfo);
}

// ---- The coins

void MenuSceneController::SetArcadeCoinText() {
    int coins = PlayerInfo::Inst()->ArcadeCoin();
    arcadeCoinText->SetText(coins < 1 ? TextManager::GetText(TextEnum::ArcadeCoin_Buying) : fmt::format("({})", coins));
}

Routine MenuSceneController::FetchCoins() {
    Busy busy = Busy::Spinner();
    // A failed fetch ends the caller too, so PlayAlone never goes on with an old number.
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::COIN_INFO, false)) co_await Abandon();
    SetArcadeCoinText();
}

void MenuSceneController::RefreshMenu() {
    // One fetch at a time; a second call during it is dropped.
    if (!m_coins.IsRunning()) m_coins = FetchCoins();
}
