/*
 * Shows the round's topic on a turning wheel. OnCreate builds a row for each topic from one
 * template, and Spin moves the whole panel down while its clipping window is moved back by as
 * much, so the rows seem to roll past. LabelTangible enlarges a row near the middle of the window
 * and makes it tick. Spin gets an index into m_topics, which IndexOf finds.
 */
#include "games/party/liar/topic_roulette.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"

REFLECT(LabelTangible, Component, FIELDS(m_tangiblePosition, m_tangibleArea, m_wrapContent, m_mainPanel))
REFLECT(TopicRoulette, Component, FIELDS(m_roundTopic, m_spinPerSecond, m_spinTime))

// ---- A row

void LabelTangible::Init(const std::string& text) {
    m_mainLabel = Object().Get<Label>();
    m_mainLabel->SetText(text);
    m_minFontSize = m_mainLabel->FontSize();
    // Half as large again: 20 becomes 30. The size is read from the label, so Init must run before
    // anything else changes it.
    m_maxFontSize = m_minFontSize * 3 / 2;
}

void LabelTangible::SetLabelFontSize(bool isNormal) {
    m_mainLabel->SetFontSize(isNormal ? m_minFontSize : m_maxFontSize);
}

void LabelTangible::CheckLabel() {
    constexpr float TICKS_FROM = 0.85f;
    // The three positions add up to the row's height in the frame of m_tangiblePosition.
    float y = Object().LocalPosition().y + m_wrapContent->LocalPosition().y + m_mainPanel->LocalPosition().y;
    float above = y - m_tangiblePosition.y;
    bool isInside = std::abs(above) <= m_tangibleArea;
    if (!m_inTangibleArea) {
        if (isInside) m_inTangibleArea = true, m_hasTicked = false;
        return;
    }
    // Only a row above the area is reset. One that has left below keeps its state until it is next
    // met above, so it ticks once for each pass.
    if (above > m_tangibleArea) {
        m_inTangibleArea = false;
        return SetLabelFontSize(true);
    }
    if (!isInside) return;
    // With an area of 50, a row 10 away has a closeness of 0.8; between sizes 20 and 30 that gives
    // 28. The tick needs it within 7.5.
    float closeness = (m_tangibleArea - std::abs(above)) / m_tangibleArea;
    m_mainLabel->SetFontSize(int(float(m_minFontSize) + closeness * float(m_maxFontSize - m_minFontSize)));
    if (closeness > TICKS_FROM && !std::exchange(m_hasTicked, true))
        SoundManager::Inst()->PlaySE(eSoundEffect::Liar_roulette);
}

// ---- The wheel

void TopicRoulette::OnCreate() {
    constexpr size_t FEWEST_ROWS = 6;  // or the wheel would be seen to end
    for (const auto& [topic, words] : BinaryDataReader::liarGameModeInfo) m_topics.push_back(topic);
    // The count is taken beforehand, so the loop ends although the list grows: 4 topics become 8
    // rows.
    if (size_t count = m_topics.size(); count < FEWEST_ROWS)
        for (size_t i = 0; i < count; ++i) m_topics.push_back(m_topics[i]);
    m_panel = Object().Get<Panel>();
    m_restPlace = Object().LocalPosition();
    for (size_t i = 0; i < m_topics.size(); ++i) {
        SceneObject& first = m_roundTopic->Object();
        SceneObject& row = i == 0 ? first : Scene::Copy(first, first.Parent());
        m_rows.push_back(row.Get<LabelTangible>());
    }
    // The window shows the third row first.
    for (size_t i = 0; i < m_rows.size(); ++i) m_rows[(i + 2) % m_rows.size()]->Init(m_topics[i]);
    Reset();
}

int TopicRoulette::IndexOf(const std::string& topic) const {
    // Searches from the end, which gives the later of two equal topics and so a shorter first
    // stretch in Spin: with 8 rows, 5 instead of 1. An unknown topic gives 0.
    auto found = std::ranges::find(m_topics.rbegin(), m_topics.rend(), topic);
    return found == m_topics.rend() ? 0 : int(m_topics.rend() - found) - 1;
}

void TopicRoulette::Reset() {
    MoveTo(0);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        m_rows[i]->Object().SetLocalPosition({0, -TOPIC_HEIGHT * float(i), 0});
        m_rows[i]->SetLabelFontSize(i != 2);
    }
}

// The panel moves, and what it shows stays in its place.
void TopicRoulette::MoveTo(float offset) {
    Object().SetLocalPosition(m_restPlace + glm::vec3(0, offset, 0));
    m_panel->SetClipOffset({0, -offset});
}

Routine TopicRoulette::Spin(int topic) {
    constexpr float SLOWDOWN = 1.9f, SLOWEST = 30;
    Reset();
    co_await RealSeconds(1);
    const float round = float(m_rows.size()) * TOPIC_HEIGHT;

    // Moving by a whole round changes nothing, so this shows the same as moving up by the topic's
    // rows: for topic 3, row 5 stands where the third row was.
    float target = -(round - float(topic) * TOPIC_HEIGHT);
    double start = Time::RealSinceStart();
    for (float offset = 0; offset > target;) {
        float t = float(Time::RealSinceStart() - start);
        // Starts gently: a sixteenth of the way after one second, all of it after about 1.74,
        // whatever the topic.
        offset = t * target * std::min(std::pow(t / 2, 4.f), 1.f);
        MoveTo(std::max(offset, target));
        co_await NextFrame();
    }

    const float speed = round * float(m_spinPerSecond) / m_spinTime;
    float at = target;
    // This and the next stretch must be whole rounds, or the wheel would rest on another topic.
    target -= round * float(m_spinPerSecond);
    for (; at > target; at -= Time::Delta() * speed) {
        MoveTo(at);
        co_await NextFrame();
    }

    at = target;
    target -= round * float(m_spinPerSecond / 2);
    for (float slower = speed; at > target; at -= Time::Delta() * slower) {
        MoveTo(at);
        co_await NextFrame();
        // The lower limit keeps the wheel from creeping ever slower without arriving.
        slower = std::max(slower - SLOWDOWN * slower * Time::Delta(), SLOWEST);
    }
    // The loop ends without showing its last step, so the exact place is set here.
    MoveTo(target);
}
