#pragma once
#include "games/party/suika/suika_table.h"

class AnimalPicture;
class Body2D;
class CircleCollider2D;
class Label;
class TestPanel;

#define CREATE_STATE_LIST(X) X(ICON, 0) X(DROP_CREATE, 1) X(CRASH_CREATE, 2)

// A piece as the table describes it: an icon beside a player, or one that the tuning panel has dropped. What players
// drop themselves are the animals of the whale's board.
class SuikaObject : public Component {
    COMPONENT(SuikaObject)
public:
    ENUM_IN_CLASS(CREATE_STATE, CREATE_STATE_LIST)

    struct AABB {
        float minX, minY, maxX, maxY;
        bool Overlaps(const AABB& other) const {
            return minX < other.maxX && maxX > other.minX && minY < other.maxY && maxY > other.minY;
        }
    };

    void Init(SuikaTable::Row data);
    void StopRigidBody();  // makes it an icon
    void IsPlay(CREATE_STATE state, Ref<TestPanel> panel);
    void PlayAlpha(bool isForward, float time);
    void Tune();  // takes the weight and friction that the row has now

    const SuikaTable::Row& Table() const { return m_table; }
    bool IsIcon() const { return m_state == CREATE_STATE::ICON; }
    bool IsAlive() const { return !IsIcon() && m_isFirst; }
    float GetRadius() const { return m_table->size / 2; }
    AABB GetAABB(float margin = 0) const;

    void OnFrame() override;
    void OnFixedStep() override;

private:
    void NudgeOffTheTop();
    void CheckResting();
    Routine PulseColliders(Ref<SuikaObject> stuck);

    Ref<AnimalPicture> m_picture;
    Ref<Label> m_testLabel;

    SuikaTable::Row m_table;
    CREATE_STATE m_state = CREATE_STATE::ICON;
    Ref<TestPanel> m_panel;  // that has dropped it
    Ref<Body2D> m_rigid;
    Ref<CircleCollider2D> m_collider;
    bool m_isFirst = false;  // it has come below the guide line
    bool m_isMoved = false;
    float m_faceChangeDurationTime = 0;
    double m_nextAdjustResizeTime = 0;
    Routine m_pulse;
};
