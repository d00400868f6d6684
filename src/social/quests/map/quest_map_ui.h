#pragma once
#include "core/screens/soft_key.h"
#include "data/catalogue/item_records.h"
#include "platform/scene/scene_object.h"

class Button;
class Label;
class QuestMap_Point;
class QuestMap_Ship;
class Sprite;
struct QuestBook;

// The map of a quest book: a ship sails from reward to reward, and the book's own lies at the last point. Each book
// brings its screen. Without Init that is only a picture, as the quest books' window shows it.
class QuestMap_UI : public Component, public IBack {
    COMPONENT(QuestMap_UI)
public:
    using Book = std::shared_ptr<QuestBook>;

    static Ref<SceneObject> LoadQuestMapObject;  // the open one
    static Routine Open(Component& host, Book book);

    void OnCreate() override;
    void Init(Book book);
    void InitUpdate();
    void Close();
    bool BackClose() override;

    const QuestBookQuest* GetNowReward() const;  // the quest that the description tells of
    bool isNowReward(const QuestBookQuest& quest) const;
    bool isMaxQuest(const QuestBookQuest& quest) const { return int(m_Points.size()) == quest.QuestOrder + 1; }
    bool IsComplate(const QuestBookQuest& quest) const;
    bool IsReward(const QuestBookQuest& quest) const;
    const Book& GetQuestBook() const { return questBook; }

    // One reward at a time: from the touch until the ship has arrived.
    bool IsBusy() const;
    void SetAsking(bool isAsking) { m_isAsking = isAsking; }
    void UpdateData(Ref<QuestMap_Point> point);  // its reward has been received

private:
    void ShowControls(bool isShown);
    void Decription();
    void SetBoat(QuestMap_Point& point);
    Routine UpdateCorotine(Ref<QuestMap_Point> point);

    Ref<Sprite> blackSpot;
    Ref<Button> closeBtn;
    std::vector<Ref<QuestMap_Point>> m_Points;  // the first one is the harbour; the others go by the quests' order
    Ref<Sprite> m_spriteDic;
    Ref<Label> m_decription;
    Ref<QuestMap_Ship> questMap_Ship;

    glm::vec3 m_boat{0};  // where the next voyage begins
    Book questBook;
    bool m_isAsking = false;
    Routine routine;
};

class QuestMap_Ship : public Component {
    COMPONENT(QuestMap_Ship)
public:
    // Along the curve that begins at p0, ends at p3 and is drawn towards the two others.
    void Move(glm::vec3 p0, glm::vec3 p1, glm::vec3 p2, glm::vec3 p3) { moveRoutine = Sail(p0, p1, p2, p3); }
    bool IsMove() const { return moveRoutine.IsRunning(); }
    void IsActive(bool isActive) { Object().SetActive(isActive); }

private:
    Routine Sail(glm::vec3 p0, glm::vec3 p1, glm::vec3 p2, glm::vec3 p3);

    float moveTime = 0.75f;
    Routine moveRoutine;
};
