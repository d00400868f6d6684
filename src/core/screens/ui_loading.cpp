/*
 * Swaps the current screen for the loading screen and back. Loading notes the direction in
 * bIsLoading, finds the picture for m_bgType and requests it; LoadedTexture then makes the change,
 * whether the picture came, none exists or the time ran out. ShowLoadingScreen sets m_bgType back
 * to Standard, so the background has to be chosen before each Loading(true) that wants another
 * one. The progress calls pass through to LoadingProcess and do nothing before it exists.
 */
#include "assets/asset_use.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/mode_records.h"
#include "core/screens/background_types.h"
#include "core/screens/loading_process.h"
#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/ui_tools.h"

// The cases cover names that differ between the two enums; the others go by name. QUIZ_Dice
// becomes Quiz_Dice and is found, FrozenWorld is found as it stands, and Standard has no match and
// gets None, the plain face.
static eLoadingSceneType KindOf(BGType background) {
    using Kind = eLoadingSceneType;
    switch (background) {
        case BGType::Individual:
            return Kind::General;
        case BGType::RankingMatch:
            return Kind::Ranking;
        case BGType::Explorer_Bubble:
        case BGType::Explorer_Classic:
            return Kind::Explorer;
        case BGType::ExplorerRuzizoz_Bubble:
        case BGType::ExplorerRuzizoz_Classic:
            return Kind::Explorer_Ruzizoz;
        case BGType::ExplorerZodarazo:
            return Kind::Explorer_Zodarazo;
        case BGType::Figure_Classic:
            return Kind::Figure;
        case BGType::Mole_Classic:
            return Kind::Mole;
        case BGType::Liar:
            return Kind::LiarGame;
        case BGType::Team_Jelly_Cat_Classic:
            return Kind::Team_JellyCat_Classic;
        case BGType::Team_Jelly_Cat_Bubble:
            return Kind::Team_JellyCat_Bubble;
        case BGType::RankingMatch_Room:
            return Kind::RankingRoom;
        case BGType::QUIZ_KING:
        case BGType::QUIZ_TEAM:
            return Kind::Quiz;
        case BGType::QUIZ_RUDEVABRIDGE:
            return Kind::Quiz_RudevaBridge;
        case BGType::QUIZ_SUIKA:
            return Kind::Quiz_Suika;
        default:
            break;
    }
    // The others are called the same; what has no kind of its own has the plain face.
    std::string name = EnumName(background);
    if (name.starts_with("QUIZ_")) name = "Quiz_" + name.substr(5);
    return EnumFromName<Kind>(name).value_or(Kind::None);
}

Ref<LoadingProcess> UIManager::LoadingProgress() const {
    return m_loadingProcess;
}

// The old screen stays until the background is there, so a silent content server mustn't hold it back for long.
static Routine GiveUpSilentBackground(bool isToLoading, Callback<bool()> isOver, Callback<void()> giveUp) {
    constexpr double PATIENCE = 5;
    // Belongs to the routine, so the hold ends with it, after about five seconds at the latest.
    Busy busy = isToLoading ? Busy::SpinnerAndNoTouch() : Busy();
    if (!co_await Within(PATIENCE, isOver)) giveUp();
}

void UIManager::Loading(bool isLoading) {
    bIsLoading = isLoading;
    std::shared_ptr<BGTextureInfo> row;
    // Without a break the last fitting row wins. A ranking room also needs the row's condition to
    // equal the player's RankingMode.
    for (const auto& [id, candidate] : BinaryDataReader::dicBGTextureInfo) {
        if (candidate->mode != m_bgType) continue;
        bool isOfOtherMatch = m_bgType == BGType::RankingMatch_Room && PlayerInfo::Inst() &&
                              candidate->condition != PlayerInfo::Inst()->RankingMode;
        if (!isOfOtherMatch) row = candidate;
    }
    // Nobody waits for an earlier background any more.
    m_background.reset();
    if (!row || row->assetname.empty()) return LoadedTexture(nullptr);
    m_background = std::make_shared<AssetUse>();
    m_background->LoadTexture(std::make_shared<ABInfo>(row->assetname, row->version, row->path),
                              {this, &UIManager::LoadedTexture});
    // Once a newer Loading has dropped this use, the Ref is empty and the wait counts as over;
    // otherwise the old routine could give up the newer request.
    auto isOver = [load = Ref<AssetUse>(m_background.get())] { return !load || !load->IsPending(); };
    GiveUpSilentBackground(isLoading, {this, isOver}, {this, [this] { LoadedTexture(nullptr); }});
}

// The background that Loading has asked for has come, or there is none: now the screen changes.
void UIManager::LoadedTexture(std::shared_ptr<Texture> tex) {
    if (!tex) m_background.reset();
    bool wasOverlaid = bool(m_rankingMatchRoomLoading);
    // The flag is spent here. A second call for the same request would count as the way out and
    // hide the loading screen.
    if (!std::exchange(bIsLoading, false)) {
        if (m_loadingProcess) m_loadingProcess->Object().SetActive(false);
    } else {
        CloseSlideMenu_Immediately();
        if (!m_loadingProcess)
            MakeLoadingScreen();
        else if (ShowLoadingScreen(tex))
            return;
    }
    // Reached when no new overlay was made, so what is destroyed here is the earlier one.
    if (wasOverlaid) Scene::Destroy(m_rankingMatchRoomLoading.Get());
    m_rankingMatchRoomLoading = nullptr;
}

// The first screen gets neither kind nor picture from here: its OnCreate fetches a news picture,
// and FirstNoticeArrived brings up the plain face.
void UIManager::MakeLoadingScreen() {
    m_bgType = BGType::Standard;
    Ref<SceneObject> screen = Templates::Create("Prefab/LoadingScene", &UIRoot());
    if (!screen) return;
    Attach(*screen);
    m_loadingProcess = screen->Get<LoadingProcess>();
}

// Whether another picture lies over it.
bool UIManager::ShowLoadingScreen(const std::shared_ptr<Texture>& tex) {
    BGType background = std::exchange(m_bgType, BGType::Standard);
    // Set before InitScene, which puts the news picture over it for the kind None if there is one.
    if (tex) m_loadingProcess->SetBackground(tex);
    m_loadingProcess->InitScene(KindOf(background));
    const char* overlay = background == BGType::RankingMatch_Room ? "Prefab/RankingMatchRoomLoading"
                          : background == BGType::Figure_Classic  ? "Prefab/RankingFigureRoomLoading"
                                                                  : nullptr;
    if (overlay) {
        if (m_rankingMatchRoomLoading) Scene::Destroy(m_rankingMatchRoomLoading.Get());
        m_rankingMatchRoomLoading = Templates::Create(overlay, &UIRoot());
    }
    // An active object gets no OnEnable, so its face is restarted by hand. Either way InitScene
    // must already have run, as StartLoading reads the kind and the tip.
    if (m_loadingProcess->Object().IsActive())
        m_loadingProcess->ResetScene();
    else
        m_loadingProcess->Object().SetActive(true);
    return overlay;
}

void UIManager::LoadingWall() {
    if (!m_loadingProcess || m_loadingProcess->Object().IsActive()) return;
    m_loadingProcess->InitScene(eLoadingSceneType::None);
    // Set after InitScene, which would otherwise skip the news picture; OnDisable clears it.
    m_loadingProcess->IsWall = true;
    m_loadingProcess->Object().SetActive(true);
}

void UIManager::SetProgressCount(int maxValue) {
    if (m_loadingProcess) m_loadingProcess->InitProgress(maxValue);
}

int UIManager::GetProgressCount() const {
    return m_loadingProcess ? m_loadingProcess->GetProgressCount() : 0;
}

void UIManager::IncreaseProgress(int value, const std::string& text) {
    if (!m_loadingProcess) return;
    m_loadingProcess->IncreaseProgress(value);
    if (!text.empty() && CustomFunction::IsDevServer()) m_loadingProcess->SetStateLabel(text);
}

void UIManager::TestMessage(const std::string& text) {
    if (!m_loadingProcess) return;
    if (!m_testlabel) m_testlabel = m_loadingProcess->Object().GetInChildren<Label>(true);
    m_testlabel->SetText(text);
}
