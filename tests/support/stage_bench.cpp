/*
 * Builds a stage for one mode without a play loop, so that a test can send scores and departures
 * itself. The constructor casts the dancers, loads the stage with its lights and boards, gives the
 * dancers their song and waits until the avatars have loaded. The order matters, as the later
 * steps use what the earlier ones have made: the dancers exist before Init, and the spotlights
 * before their position is corrected. Afterwards Report and Leave feed the event hub as messages
 * from a server would, and the other methods read what came of it on the stage. Slots become uids
 * by adding FIRST_DANCER_UID.
 */
#include "support/played_mode.h"
#include "support/stage_bench.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/widgets/particle_manager.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/render/camera.h"
#include "platform/stage/animator.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/template/templates.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/classic/char_manager_classic.h"
#include "play/classic/pattern_manager_classic.h"
#include "play/row/mode_row.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_types.h"
#include "support/avatar_bench.h"

static constexpr uint32_t FIRST_DANCER_UID = 100;

static void LoadChartOfStage() {
    auto song = SoundManager::MusicInfoTable()->GetMusicInfo(StageBench::SONG, GAMEMODE::INDIVIDUAL_BUBBLE);
    // The difficulty is set first, so that it is in place when the chart is read.
    KeyNoteInfo::Inst().SetLevelOfDifficulty(song->m_Difficulty);
    if (!KeyNoteInfo::Inst().LoadFile(song->m_Keynote)) throw Error("the song has no chart");
}

StageBench::StageBench(const Options& options) : LoopBench(options.mode, {}) {
    bool isBubble = CustomFunction::IsBubbleMode(options.mode);
    SetPlayedMode(options.mode);
    Settings::SetInt("MusicID_Bubble", SONG);
    Scene::Create("EmotionManager").Add<EmotionManager>();
    Scene::Create("ParticleManager").Add<ParticleManager>().LoadTable();
    Cast(options);

    StageLoader::Inst()->LoadStage(options.stage);
    const ModeBuildUp& buildUp = ModeRow::Find(options.mode)->buildUp;
    for (UITYPE light : buildUp.worldScreens) UIManager::Inst()->CreateIndependentUI(light, false);
    bool hasOwnBoard = buildUp.boardScreen != UITYPE();
    // A mode without a board screen of its own gets the classic score screen in its place, and
    // only a mode with a board component has one added to its screen.
    Load({hasOwnBoard ? buildUp.boardScreen : UITYPE::CLASSIC_SCORE, UITYPE::CLASSIC_MUSICINFO});
    if (buildUp.board) AddNamed<Component>(*UIManager::Inst()->UIObj(buildUp.boardScreen), buildUp.board);
    // The spotlights are waited for only when the mode has world screens; without any, none may
    // ever come and the wait would run to its limit.
    bench.StepUntil(
        [&] { return StageLoader::Inst()->m_isDone && (SpotlightManager::Inst() || buildUp.worldScreens.empty()); });
    board = Scene::FindFirst<ScoreManager_Classic>();

    if (isBubble) LoadChartOfStage();
    PatternManager_Classic pattern(SONG);
    // Seeded after the loading and just before Init, so that what Init draws doesn't depend on the
    // numbers used up until then.
    Chance::SetSeed(options.seed);
    if (isBubble)
        dancers.As<CharManager_Bubble>()->Init(options.mode);
    else
        dancers.As<CharManager_Classic>()->Init(pattern, {2, 1, 1});
    if (buildUp.camera) director = Templates::Create(buildUp.camera)->Get<CameraCtrl_Base>();
    // The dance data and each avatar must be done, including layer changes and deliveries, or a
    // test would look at half-dressed dancers.
    bench.StepUntil([this] {
        return !dancers->Loading_Dance && std::ranges::none_of(Scene::FindAll<CharInfo>(), [](const auto& avatar) {
            return avatar->NowLoading() || avatar->IsLayerChangeCheck() || avatar->Delivery;
        });
    });
    if (options.hasStarted) dancers->ImplementRemoveUser();
    if (SpotlightManager::Inst()) SpotlightManager::Inst()->StartPosCorrection();
    bench.Step();
}

StageBench::~StageBench() {
    SceneManager::SetNowScene(SCENE::NONE);
}

void StageBench::Cast(const Options& options) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_UID = FIRST_DANCER_UID + uint32_t(options.ownSlot);
    player.m_Nickname = "Watcher";
    player.m_OnCamera = options.movesCamera;
    // An own slot that isn't among the slots makes an observer. With slots 0, 1, 2 and own slot 9
    // the player has the uid 109, which no dancer has, and the slot number 0.
    bool dances = std::ranges::count(options.slots, options.ownSlot) > 0;
    player.m_EnterType = dances ? ENTER_TYPE::PLAYER : ENTER_TYPE::OBSERVER;
    player.SlotNumber = dances ? options.ownSlot : 0;

    OrderedMap<uint32_t, std::shared_ptr<UserInfo>> users;
    for (int slot : options.slots) {
        auto user = std::make_shared<UserInfo>();
        // users.size() is the number of dancers cast so far, since the user is added at the end of
        // the round. Figure, gender and given team therefore follow the order in the list and not
        // the slot: slots 3 and 5 get the first and second figure, and are male and female.
        FIGURE figure = AvatarBench::FIGURES[users.size()];
        user->m_UID = FIRST_DANCER_UID + uint32_t(slot);
        user->m_SlotNum = slot;
        user->m_nickName = fmt::format("Dancer{}", slot);
        user->m_isMaster = users.empty();
        // Given teams need one entry for each slot, as at() throws when they run out. Without them
        // slot 2 is in team A and slot 3 in team B.
        user->m_Team = !options.teams.empty() ? options.teams.at(users.size()) : slot < 3 ? TEAM::TEAM_A : TEAM::TEAM_B;
        user->Gender = users.size() % 2 ? GENDER::FEMALE : GENDER::MALE;
        user->m_FigureChar = AvatarBench::UsualLook(figure);
        if (slot == options.ownSlot) player.m_Figure = figure;
        users[user->m_UID] = user;
    }
    dancers = AddNamed<CharManager_Ingame>(Scene::Create("Dancers"), ModeRow::Find(options.mode)->launch.avatars);
    dancers->SetInfo(users);
}

void StageBench::Report(int slot, uint32_t score, MISSION_JUDGE judge, uint32_t mission, int fever, uint32_t combo) {
    EventHub::RecvScore(mission, score, slot, judge, fever, combo);
}

void StageBench::Leave(int slot) {
    EventHub::RemoveUser(FIRST_DANCER_UID + uint32_t(slot));
}

Animator& StageBench::AnimatorOf(int slot) const {
    return *Avatar(slot).GetInChildren<Animator>();
}

std::string StageBench::StateOf(int slot) const {
    return AnimatorOf(slot).CurrentState().name;
}

glm::vec3 StageBench::Spot(size_t index) const {
    // The dancers' places are the children of a root whose name begins with this prefix; the index
    // counts those children.
    for (Ref<SceneObject> root : Scene::Roots())
        if (root->Name().starts_with("M_S_Dummy")) return root->Child(index).Position();
    throw Error("there is no layout");
}

bool StageBench::IsOnStage(int slot) const {
    return std::abs(Avatar(slot).FindChild("Body")->Position().y) < 1;
}

std::vector<Ref<Camera>> StageBench::Filming() {
    std::vector<Ref<Camera>> filming;
    // Cameras outside a camera controller, such as those that draw something else, are left out.
    for (Camera* camera : Camera::All())
        if (camera->Object().GetInParents<CameraCtrl_Base>()) filming.push_back(camera);
    return filming;
}

float StageBench::Brightness() {
    // The red part of the first material's colour stands for the whole stage.
    return StageLoader::Inst()->m_Obj->GetInChildren<MeshRenderer>()->SharedMaterials()[0]->GetColor("_Color").r;
}
