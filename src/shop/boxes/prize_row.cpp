/*
 * Lays out copies of one icon side by side, small enough to fit the window, and lets them rise one
 * by one. Fill makes them invisible at the lower height, Raise brings one up, and ShowAll puts
 * them all at the end of that movement at once. Place does the positioning for all three.
 */
#include "shop/boxes/prize_row.h"

#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "shop/boards/draw_prize.h"
#include "shop/shop_records.h"

REFLECT(PrizeRow, Component, FIELDS(IconBase))

// The places are in units of the row, which is scaled to its window.
static constexpr float GAP = 20, FIRST_Y = -30, LAST_Y = -20;

void PrizeRow::Fill(const std::vector<std::shared_ptr<BoxItemInfo>>& contents) {
    constexpr float SCALE = 8, WIDEST = 46;  // of all icons together
    Clear();
    // Up to five icons get the full scale of 8; ten get 46 / 10 = 4.6. An empty list counts as
    // one, which avoids a division by zero.
    float scale = std::min(SCALE, WIDEST / float(std::max<size_t>(contents.size(), 1)));
    Object().SetLocalScale(glm::vec3(scale));
    // This offset centres the row. Three icons stand at -30, -10 and 10, and half a gap moves them
    // to -20, 0 and 20; likewise LAST_Y ends up at height 0.
    Object().SetLocalPosition({GAP / 2 * scale, -LAST_Y * scale, 0});
    for (const auto& content : contents) {
        m_icons.push_back(Scene::Copy(IconBase->Object(), Object()).Get<DrawPrizeView>());
        m_icons.back()->Object().SetActive(true);
        m_icons.back()->Show({int(content->ItemType), content->ItemSeq, int(content->Day)}, true);
    }
    // Place works from the number of icons, so it can only run when all have been added.
    for (size_t i = 0; i < m_icons.size(); ++i) Place(i, FIRST_Y, 0);
}

void PrizeRow::Place(size_t icon, float y, float alpha) {
    SceneObject& object = m_icons[icon]->Object();
    object.SetLocalPosition({GAP * float(icon) - GAP / 2 * float(m_icons.size()), y, 0});
    object.Get<Panel>()->SetAlpha(alpha);
}

Routine PrizeRow::Raise(size_t icon) {
    constexpr std::pair<float, float> RISE[] = {{0.1f, -28}, {0.3f, -26}, {0.5f, -24}, {0.8f, -22}, {1, LAST_Y}};
    for (auto [alpha, y] : RISE) {
        co_await Seconds(0.1);
        // The row may have been cleared during the wait, so the index is checked again before each
        // step.
        if (icon >= m_icons.size()) co_return;
        Place(icon, y, alpha);
    }
}

void PrizeRow::ShowAll() {
    for (size_t i = 0; i < m_icons.size(); ++i) Place(i, LAST_Y, 1);
}

void PrizeRow::Clear() {
    for (const Ref<DrawPrizeView>& icon : std::exchange(m_icons, {})) Scene::Destroy(&icon->Object());
}
