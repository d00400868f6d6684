#pragma once
#include "platform/scene/scene_object.h"

class Label;
class Panel;
class WrapContent;

// A row of the roulette. Near the window's middle line it is larger, and it ticks as it passes.
class LabelTangible : public Component {
    COMPONENT(LabelTangible)
public:
    void Init(const std::string& text);
    void OnFrame() override { CheckLabel(); }
    void SetLabelFontSize(bool isNormal);  // or the large one

private:
    void CheckLabel();

    // The template's
    glm::vec3 m_tangiblePosition{0};  // of the middle line
    float m_tangibleArea = 40;        // half the height of the zone around it
    Ref<SceneObject> m_wrapContent, m_mainPanel;

    Ref<Label> m_mainLabel;
    int m_minFontSize = 0, m_maxFontSize = 0;
    bool m_inTangibleArea = false;
    bool m_hasTicked = false;  // in this pass
};

// All topics on a wheel, which stops at the round's. It stands on the panel through which the rows are seen.
class TopicRoulette : public Component {
    COMPONENT(TopicRoulette)
public:
    static constexpr float TOPIC_HEIGHT = 80;

    void OnCreate() override;
    bool HasTopics() const { return !m_topics.empty(); }
    int IndexOf(const std::string& topic) const;  // 0 for an unknown one
    Routine Spin(int topic);

private:
    void Reset();
    void MoveTo(float offset);

    // The template's
    Ref<LabelTangible> m_roundTopic;  // the first row
    int m_spinPerSecond = 4;          // turns until it slows down
    float m_spinTime = 1.02f;         // that they take

    std::vector<std::string> m_topics;  // a few of them come twice
    std::vector<Ref<LabelTangible>> m_rows;
    Ref<Panel> m_panel;
    glm::vec3 m_restPlace{0};
};
