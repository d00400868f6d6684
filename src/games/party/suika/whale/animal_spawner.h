#pragma once
#include "games/party/suika/whale/animal_board.h"
#include "games/party/suika/whale/stick_horizontal.h"

class AnimalPicture;
class CollisionDetector;
class LuckyCoins;
class ProgressBar;
class Widget;

// The player's board: a box on a whale's back. Animals hang from a dropper until the player lets them fall, or for
// three seconds; two of a kind make a larger one. When the pile reaches the top, the whale sinks.
class AnimalSpawner : public StickReceiver_Horizontal {
    COMPONENT(AnimalSpawner)
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    void StartIntro(double time);               // once, with the real time of the common start
    void OnSpawnAnimal() { m_onSpawn = true; }  // lets the hanging piece fall
    void MoveLeft() override;
    void MoveRight() override;

    // ---- What the pieces tell
    void Reached(CollisionDetector& piece);
    bool IsCombineAnimal(AnimalBoard::Id id1, AnimalBoard::Id id2) const { return m_board.MayMerge(id1, id2); }
    void CombineAnimal(CollisionDetector& own, CollisionDetector& other);
    bool IsSharp(const CollisionDetector& nail) const;
    bool GetLuckyCoin(int animalType);
    void LuckyCoin(CollisionDetector& animal, CollisionDetector& nail);
    void PopupAnimal(CollisionDetector& animal, CollisionDetector& nail);
    void Sink();
    bool isSink() const { return m_isSink; }

    // ---- The end. A board that has stopped never starts again.
    void ClearGame(bool clearGame);
    void Gameover();
    void Stop();
    bool IsEnding() const { return m_ending.IsRunning(); }

    const AnimalBoard& Board() const { return m_board; }
    CollisionDetector& Drop(int type, glm::vec3 position);  // onto the board, without the dropper

private:
    using Pieces = std::vector<Ref<CollisionDetector>>;

    Routine Intro(double start);
    void OnInitialize();
    void SetNextSuika();
    void SpawnAnimal();
    void MeltFrozenAnimal();
    bool IsHanging() const { return m_currentAnimal && !m_melted; }
    CollisionDetector& MakePiece(int type, SceneObject& parent, glm::vec3 position);  // which hangs
    void AddMerged(int type, glm::vec3 position);
    void TakeOff(CollisionDetector& piece);
    void TakeOffStray();
    void ClearPieces();
    void Freeze();
    void Count(AnimalBoard::Top change);
    Routine RestartForObserver();
    Routine EndAfterShow(bool clearGame);
    Routine EndAsLost();

    Ref<Widget> m_introTexture;
    Ref<SceneObject> m_controller, m_spawnPoint;  // the dropper, and where the next piece hangs from it
    std::vector<Ref<SceneObject>> m_animals;      // by type, from 1
    Ref<SceneObject> m_nail;
    int m_maxAnimalIndex = 6;  // an observer's own draws stay below
    float m_minX = -110, m_maxX = 210;
    Ref<AnimalPicture> m_next;
    bool m_useNail = true;
    Ref<LuckyCoins> m_luckyCoins;
    Ref<ProgressBar> m_spawnerTimeSlider;

    AnimalBoard m_board;
    Pieces m_totalAnimalList;
    Ref<CollisionDetector> m_currentAnimal;  // hangs, or was the last to fall
    bool m_melted = false;                   // it falls
    int m_nextSpawnAnimalIndex = 0;
    bool m_nextIsNail = false;
    std::deque<int> m_indexStack;  // an observer's last draws
    float m_meltedTime = 0;        // that the piece has hung
    bool m_onSpawn = false;
    bool m_isSink = false;
    bool m_hasEnded = false;
    Routine m_intro, m_ending;
};
