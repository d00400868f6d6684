/*
 * Brings popups, notices and the loading screen into a fixed state and hands each to Look under
 * its own picture name. The fixture gives every test a fresh world, so nothing that one test
 * leaves open reaches another.
 */
#include <gtest/gtest.h>

#include "core/popups/small_popups.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "platform/render/texture.h"
#include "support/game_bench.h"

// What players see of the popups and of the loading screen.
class PopupPicture : public testing::Test {
protected:
    // The members are initialised before this body runs, so the world already exists when the
    // scene is searched.
    PopupPicture() { Scene::Find("BGCam")->SetActive(false); }

    // Has to stay the first member, since bench refers into it.
    GameBench world;
    Bench& bench = world.bench;
    UIManager& ui = *UIManager::Inst();
};

TEST_F(PopupPicture, Questions) {
    ui.Popup_OK("서버와의 연결이 끊어졌습니다.\n다시 접속해 주세요.");
    bench.Step(2);
    bench.Look("core/popups/popup_ok");
    ui.AllPopupClose();
    ui.Popup_YesOrNo_MidSize("이 아이템을 정말로 사용하시겠습니까?\n한 번 사용하면 되돌릴 수 없습니다.\n\n남은 개수: 3",
                             {}, YesNoPopup_ButtonType::DailyChallenge);
    bench.Step(2);
    bench.Look("core/popups/popup_yesorno_mid");
}

TEST_F(PopupPicture, TextsAndPictures) {
    ui.Popup_Text("Wait a moment, please.");
    bench.Look("core/popups/popup_text");
    ui.AllPopupClose();
    ui.Popup_WaitingRoomInfoTexture(Texture::White(), bench.Find("UI Root"), 0);
    bench.Look("core/popups/popup_room_info");
}

TEST_F(PopupPicture, GoodNews) {
    ui.ItemNotice("행운의 상자에서 황금 날개를 얻었습니다!");
    ui.PopupUI(UITYPE::POPUP_LEVELUP);
    // Both load over several frames. The test stops here if one doesn't come, because UIObj is
    // dereferenced below.
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_LEVELUP) && world.WaitFor(UITYPE::ITEM_NOTICE_POPUP));
    bench.Step();
    ui.UIObj(UITYPE::POPUP_LEVELUP)->Get<LevelUp_Popup>()->LevelUP(105);
    bench.StepSeconds(1);
    bench.Look("core/popups/popup_levelup");
}

TEST_F(PopupPicture, LoadingScreen) {
    ui.Loading(true);
    bench.Step();
    ui.SetProgressCount(20);
    // 9 of 20 steps: the picture shows the loading at 45 percent.
    ui.IncreaseProgress(9);
    bench.Step();
    bench.Look("core/popups/loading", {"LoadingScene/Background"});
}
