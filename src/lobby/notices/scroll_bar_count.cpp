/*
 * Rebuilds a row of dots from a hidden sample whenever the page count changes, and swaps sprite
 * names to light one of them.
 */
#include "lobby/notices/scroll_bar_count.h"

#include "app/resources_file_define.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"

REFLECT(ScrollBar_Count, Component, FIELDS(m_Sample))

void ScrollBar_Count::SetNoticeCount(int count) {
    for (Ref<Sprite> dot : std::exchange(Scroll_Sprite, {})) Scene::Destroy(dot->Object());
    for (int i = 0; i < count; ++i) {
        SceneObject& dot = Scene::Copy(*m_Sample, &Object());
        dot.SetName(std::to_string(i));
        dot.SetLocalScale(glm::vec3(1));
        // Dots stand 24 apart: three of them get x = -44, -20 and 4.
        dot.SetLocalPosition({24 * i - 11 * (count + 1), 0, 0});
        dot.SetActive(true);
        Scroll_Sprite.push_back(dot.Get<Sprite>());
    }
    SetAcitive(0);
}

void ScrollBar_Count::SetAcitive(int index) {
    using Sprites = ResourcesFileDefine::EventUI;
    // An index outside the row leaves every dot unlit.
    for (size_t i = 0; i < Scroll_Sprite.size(); ++i)
        Scroll_Sprite[i]->SetSpriteName(int(i) == index ? Sprites::Scroll_Active : Sprites::Scroll_Normal);
}
