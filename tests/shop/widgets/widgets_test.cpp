/*
 * Plays texts through a small pool built from a template and checks which labels are visible in
 * the scene. Flashing reads the visible texts back in child order, so the comparison covers order
 * as well as content.
 */
#include <gmock/gmock.h>

#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "shop/widgets/flash_pool.h"
#include "support/bench.h"

static std::vector<std::string> Flashing(SceneObject& pool) {
    std::vector<std::string> texts;
    for (Ref<Label> flash : pool.GetAllInChildren<Label>()) texts.push_back(flash->Text());
    return texts;
}

TEST(FlashPool, LeavesOutWhatItHasNoCopyFor) {
    Bench bench;
    // With two copies the third text finds both in use and is dropped; with a single copy the last
    // text is the one left showing.
    for (auto [count, afterThree] : {std::pair(2, std::vector<std::string>{"-1", "-2"}), {1, {"-3"}}}) {
        Templates::AddText("test/pool", fmt::format(R"({{"name": "Pool", "components": [{{"type": "Panel"}},
            {{"type": "FlashPool", "res": "Flash", "count": {}}}], "children": [{{"name": "Flash", "components": [
            {{"type": "Label"}}, {{"type": "TweenAlpha", "from": 1, "to": 0, "duration": 0.5}}]}}]}})",
                                                    count));
        SceneObject& pool = *Templates::Create("test/pool");
        EXPECT_THAT(Flashing(pool), testing::IsEmpty());
        for (const char* text : {"-1", "-2", "-3"}) pool.Get<FlashPool>()->Play(text);
        EXPECT_EQ(Flashing(pool), afterThree);
        // The fade lasts 0.5 seconds, so after 0.7 the copies are free again and -4 can be shown.
        bench.StepSeconds(0.7);
        EXPECT_THAT(Flashing(pool), testing::IsEmpty());
        pool.Get<FlashPool>()->Play("-4");
        EXPECT_THAT(Flashing(pool), testing::ElementsAre("-4"));
        Templates::Remove("test/pool");
    }
}
