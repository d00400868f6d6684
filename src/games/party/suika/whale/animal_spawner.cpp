#include "games/party/suika/whale/animal_spawner.h"

#include "avatar/model/player_info.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "games/party/suika/ingame_manager_suika.h"
#include "games/party/suika/whale/animal_picture.h"
#include "games/party/suika/whale/collision_detector.h"
#include "games/party/suika/whale/lucky_coins.h"
#include "games/party/suika/whale/whale_sink_ending.h"
#include "platform/device/chance.h"
#include "platform/physics/body2d.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/progress_bar.h"

REFLECT(AnimalSpawner, StickReceiver_Horizontal,
        FIELDS(m_introTexture, m_controller, m_spawnPoint, m_animals, m_nail, m_maxAnimalIndex, m_minX, m_maxX, m_next,
               m_useNail, m_luckyCoins, m_spawnerTimeSlider),
        METHODS(OnSpawnAnimal))

static InGameManager_Suika& Suika() {
    return *InGameManager_Suika::inst();
}

void AnimalSpawner::OnCreate() {
    m_introTexture->SetAlpha(0);
}

void AnimalSpawner::OnDestroy() {
    Time::SetScale(1);
}

// ---- The start

void AnimalSpawner::StartIntro(double time) {
    if (!m_hasEnded) m_intro = Intro(time);
}

// By the real time, so that all boards open together. Who comes late does without the picture.
Routine AnimalSpawner::Intro(double start) {
    constexpr double INTRO_TIME = 4, BEGINS = 1;
    for (double time; (time = Time::RealSinceStart() - start) < INTRO_TIME;) {
        m_introTexture->SetAlpha(float(std::clamp(std::min(time - BEGINS, INTRO_TIME - time), 0.0, 1.0)));
        co_await NextFrame();
    }
    m_introTexture->SetAlpha(0);
    OnInitialize();
}

void AnimalSpawner::OnInitialize() {
    if (Ref<WhaleSinkEnding> ending = Scene::FindFirst<WhaleSinkEnding>(true)) ending->Initialize();
    SetNextSuika();
    SpawnAnimal();
    isActive = true;
}

// ---- The next piece

// Who only watches has no progress to draw by, and sees no animal twice among five.
void AnimalSpawner::SetNextSuika() {
    constexpr size_t REMEMBERED = 5;
    if (!PlayerInfo::Inst()->IsObserver()) {
        m_nextSpawnAnimalIndex = std::clamp(Suika().GetNextSuika(), 1, int(m_animals.size())) - 1;
        return;
    }
    int index;
    do index = Chance::Int(0, m_maxAnimalIndex);
    while (m_indexStack.size() == REMEMBERED && std::ranges::count(m_indexStack, index) > 0);
    if (m_indexStack.size() == REMEMBERED) m_indexStack.pop_front();
    m_indexStack.push_back(m_nextSpawnAnimalIndex = index);
}

CollisionDetector& AnimalSpawner::MakePiece(int type, SceneObject& parent, glm::vec3 position) {
    SceneObject& piece = Scene::Copy(type == 0 ? *m_nail : *m_animals.at(size_t(type - 1)), parent);
    piece.SetPosition(position);
    return *m_totalAnimalList.emplace_back(piece.Get<CollisionDetector>());
}

void AnimalSpawner::SpawnAnimal() {
    constexpr float ASIDE = 0.5f, FACE_SECONDS = 0.5f, CHANCE_NAIL = 8, ALL = 100;
    if (IsHanging() || m_hasEnded) return;
    bool isNail = m_nextIsNail && m_useNail;
    m_currentAnimal = MakePiece(isNail ? 0 : m_nextSpawnAnimalIndex + 1, *m_spawnPoint, m_spawnPoint->Position());
    if (!isNail) {
        SceneObject& animal = m_currentAnimal->Object();
        animal.SetLocalPosition(animal.LocalPosition() + glm::vec3(Chance::Float(-ASIDE, ASIDE), 0, 0));
        m_currentAnimal->PlayFacial(FACE_SECONDS);
    }
    m_nextIsNail = Chance::Float(0, ALL) < CHANCE_NAIL;
    if (!m_nextIsNail) SetNextSuika();
    m_next->Show(m_nextIsNail ? 0 : m_nextSpawnAnimalIndex + 1);
    m_spawnerTimeSlider->Set(0);
    m_meltedTime = 0;
    m_melted = false;
}

// ---- The dropper

void AnimalSpawner::OnFrame() {
    constexpr float LONGEST_HANG = 3;
    if (Time::Scale() == 0) return;
    bool mayFall = isActive && IsHanging();
    bool isAsked = isActive && std::exchange(m_onSpawn, false);
    if (mayFall && !isAsked) {
        m_meltedTime += Time::Delta();
        m_spawnerTimeSlider->Set(m_meltedTime / LONGEST_HANG);
    }
    if (mayFall && (isAsked || m_meltedTime >= LONGEST_HANG)) {
        SoundManager::Inst()->PlaySE(eSoundEffect::Suika_Button);
        MeltFrozenAnimal();
    }
    TakeOffStray();
    if (isActive && !m_currentAnimal) SpawnAnimal();  // the last one is gone without having landed
    StickReceiver_Horizontal::OnFrame();
}

void AnimalSpawner::MeltFrozenAnimal() {
    m_currentAnimal->StopFacial();
    SceneObject& piece = m_currentAnimal->Object();
    piece.SetParent(m_controller->Parent());
    piece.Get<Body2D>()->SetSimulated(true);
    m_melted = true;
}

static float DropperStep() {
    constexpr float STEP = 4, STEP_SECONDS = 0.02f;
    return Time::Delta() / STEP_SECONDS * STEP;
}

void AnimalSpawner::MoveLeft() {
    glm::vec3 place = m_controller->LocalPosition();
    place.x = std::max(place.x - DropperStep(), std::min(place.x, m_minX));
    m_controller->SetLocalPosition(place);
}

void AnimalSpawner::MoveRight() {
    glm::vec3 place = m_controller->LocalPosition();
    place.x = std::min(place.x + DropperStep(), std::max(place.x, m_maxX));
    m_controller->SetLocalPosition(place);
}

// ---- The pile

// Only the last piece that fell brings a new one.
void AnimalSpawner::Reached(CollisionDetector& piece) {
    if (!m_board.Land(piece.Id()) || m_currentAnimal != &piece) return;
    Count(m_board.Add(piece.Type()));
    SpawnAnimal();
}

void AnimalSpawner::Count(AnimalBoard::Top change) {
    constexpr int LAST_WITHOUT_RECORD = 6;
    int largest = m_board.Largest();
    switch (change) {
        case AnimalBoard::Top::Same:
            return;
        case AnimalBoard::Top::Higher:
            return Suika().UpdateHighScore(largest, false);
        case AnimalBoard::Top::Lower:
            if (largest > LAST_WITHOUT_RECORD) Suika().notHighScoreEmotion = largest;
            return Suika().UpdateHighScore(largest, true);
        case AnimalBoard::Top::Emptied:
            if (m_hasEnded) return;
            ClearPieces();
            SpawnAnimal();
            Time::SetScale(1);
            isActive = true;
    }
}

// Both partners tell of it. The new animal counts before the old ones go, so the progress never falls on the way.
void AnimalSpawner::CombineAnimal(CollisionDetector& own, CollisionDetector& other) {
    int type = own.Type();
    if (m_board.Merge(own.Id(), other.Id()) && type < int(m_animals.size())) {
        SoundManager::Inst()->PlaySE(eSoundEffect::Suika_combine);
        AddMerged(type + 1, (own.Object().Position() + other.Object().Position()) / 2.0f);
    }
    std::erase(m_totalAnimalList, &own);
    if (m_board.HasLanded(own.Id())) Count(m_board.Remove(type));
}

CollisionDetector& AnimalSpawner::Drop(int type, glm::vec3 position) {
    CollisionDetector& piece = MakePiece(type, *m_controller->Parent(), position);
    piece.Object().Get<Body2D>()->SetSimulated(true);
    return piece;
}

void AnimalSpawner::AddMerged(int type, glm::vec3 position) {
    CollisionDetector& merged = Drop(type, position);
    if (type < int(m_animals.size())) merged.GrantRebound();
    m_board.Land(merged.Id());
    Count(m_board.Add(type));
}

void AnimalSpawner::TakeOff(CollisionDetector& piece) {
    std::erase(m_totalAnimalList, &piece);
    piece.Fadeout();
}

void AnimalSpawner::TakeOffStray() {
    constexpr float FARTHEST = 700;
    auto stray = std::ranges::find_if(m_totalAnimalList, [](const Ref<CollisionDetector>& piece) {
        return piece && glm::length(piece->Object().LocalPosition()) > FARTHEST;
    });
    if (stray == m_totalAnimalList.end()) return;
    CollisionDetector& piece = **stray;
    TakeOff(piece);
    if (m_board.HasLanded(piece.Id())) Count(m_board.Remove(piece.Type()));
}

void AnimalSpawner::ClearPieces() {
    for (const Ref<CollisionDetector>& piece : std::exchange(m_totalAnimalList, {}))
        if (piece) piece->Fadeout();
    m_currentAnimal = nullptr;
}

// ---- Nails

bool AnimalSpawner::IsSharp(const CollisionDetector& nail) const {
    return m_board.MayStrike(nail.Id());
}

bool AnimalSpawner::GetLuckyCoin(int animalType) {
    return m_luckyCoins->Take(animalType);
}

// It costs no progress.
void AnimalSpawner::LuckyCoin(CollisionDetector& animal, CollisionDetector& nail) {
    m_board.Strike(nail.Id(), animal.Id());
    m_luckyCoins->Toss((animal.Object().Position() + nail.Object().Position()) / 2.0f);
    TakeOff(animal);
    TakeOff(nail);
}

void AnimalSpawner::PopupAnimal(CollisionDetector& animal, CollisionDetector& nail) {
    m_board.Strike(nail.Id(), animal.Id());
    TakeOff(animal);
    TakeOff(nail);
    Count(m_board.Remove(animal.Type()));
}

// ---- The whale sinks

void AnimalSpawner::Freeze() {
    isActive = onMoveLeft = onMoveRight = false;
    for (const Ref<CollisionDetector>& piece : m_totalAnimalList)
        if (piece) piece->Object().Get<Body2D>()->SetSimulated(false);
}

void AnimalSpawner::Sink() {
    if (m_hasEnded) return;
    m_isSink = true;
    Freeze();
    for (const Ref<CollisionDetector>& piece : m_totalAnimalList)
        if (piece) piece->PlayFacial(std::numeric_limits<float>::max());
    Suika().OnSweat();
    Suika().Sink();
    if (PlayerInfo::Inst()->IsObserver()) RestartForObserver();
}

Routine AnimalSpawner::RestartForObserver() {
    co_await RealSeconds(1);
    if (m_hasEnded) co_return;
    ClearPieces();
    m_indexStack.clear();
    m_board.Clear();
    m_isSink = false;
    isActive = true;
    SpawnAnimal();
}

// ---- The end

void AnimalSpawner::Stop() {
    m_hasEnded = true;
    m_intro.Stop();
    Freeze();
    m_introTexture->SetAlpha(0);
}

void AnimalSpawner::ClearGame(bool clearGame) {
    if (m_hasEnded) return;
    Stop();
    SoundManager::JukeBox()->TurnOff();
    SoundManager::Inst()->PlaySE(eSoundEffect::Suika_end);
    m_ending = EndAfterShow(clearGame);
}

Routine AnimalSpawner::EndAfterShow(bool clearGame) {
    constexpr double EACH = 2;
    Suika().WinnerDirection();
    for (int i = 0; i < 2; ++i) {
        Suika().ResultEmotion(clearGame);
        co_await RealSeconds(EACH);
    }
    SoundManager::JukeBox()->TurnOn();
    Suika().EndGame(clearGame);
}

void AnimalSpawner::Gameover() {
    if (m_hasEnded) return;
    Stop();
    SoundManager::JukeBox()->TurnOff();
    SoundManager::Inst()->PlaySE(eSoundEffect::RPS_bankrupt);
    m_ending = EndAsLost();
}

Routine AnimalSpawner::EndAsLost() {
    co_await RealSeconds(3);
    SoundManager::JukeBox()->TurnOn();
    Suika().EndGame(false);
}
