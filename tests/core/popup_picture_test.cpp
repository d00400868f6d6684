/*
 * Goes through popups, notices and loading screens in one run and saves a picture of each, without
 * asserting anything about them. All share one world, so whatever stays open also appears in the
 * next picture; hence the closing calls in between. The time stepped before a picture decides
 * which moment of an animation it shows.
 */
#include <gtest/gtest.h>

#include "core/loading_process.h"
#include "core/popups/small_popups.h"
#include "core/ui_manager.h"
#include "platform/template/templates.h"
#include "support/game_bench.h"

TEST(PopupPicture, Look) {
    GameBench world;
    Bench& bench = world.bench;
    UIManager& ui = *UIManager::Inst();
    ui.Popup_OK("서버와의 연결이 끊어졌습니다.\n다시 접속해 주세요.");
    bench.StepSeconds(0.5);
    bench.SavePicture("ok");
    ui.AllPopupClose();
    ui.Popup_OK("한 줄\n두 줄\n세 줄\n네 줄\n다섯 줄\n여섯 줄");
    bench.StepSeconds(0.5);
    bench.SavePicture("ok6");
    ui.AllPopupClose();
    ui.Popup_YesOrNo("정말로 이 방에서 나가시겠습니까?");
    bench.StepSeconds(0.5);
    bench.SavePicture("yesno");
    ui.AllPopupClose();
    ui.Popup_YesOrNo_MidSize("한 줄짜리가 아닌 아주 긴 질문입니다. 여러 줄에 걸쳐서 읽기 쉽게 보여야 합니다.\n둘째 줄\n셋째 줄\n넷째 줄", {}, YesNoPopup_ButtonType::DailyChallenge);
    bench.StepSeconds(0.5);
    bench.SavePicture("yesno_mid");
    ui.AllPopupClose();
    ui.Popup_Exit();
    bench.StepSeconds(0.5);
    bench.SavePicture("exit");
    ui.Close_Exit();
    ui.Popup_Text("기다려 주세요...");
    bench.StepSeconds(0.5);
    bench.SavePicture("text");
    ui.AllPopupClose();
    // This template is created directly and not through the manager's popup calls, so it is also
    // destroyed by hand.
    SceneObject* resize = Templates::Create("Prefab/Popup/Popup_Ok_Resize", &ui.UIRoot());
    bench.StepSeconds(0.5);
    bench.SavePicture("resize");
    Scene::Destroy(resize);
    ui.Popup_Message("아이템을 구매했습니다.");
    ui.PopupUI(UITYPE::POPUP_LEVELUP);
    // The level popup has to be loaded before UIObj is asked for it below.
    world.WaitFor(UITYPE::POPUP_LEVELUP);
    world.WaitFor(UITYPE::POPUP_MESSAGE);
    ui.UIObj(UITYPE::POPUP_LEVELUP)->Get<LevelUp_Popup>()->LevelUP(105);
    bench.StepSeconds(1);
    bench.SavePicture("level");
    ui.AllPopupClose();
    ui.Notice("공지: 오늘 밤 10시에 정기 점검이 있습니다.", NoticeType::Normal);
    ui.ItemNotice("행운의 상자에서 [황금 날개]를 얻었습니다!");
    world.WaitFor(UITYPE::NOTICE);
    world.WaitFor(UITYPE::ITEM_NOTICE_POPUP);
    bench.StepSeconds(2.5);
    bench.SavePicture("notice");
    ui.Loading(true);
    bench.StepSeconds(1);
    // 9 of 20 steps put the loading at 45 percent; the 11 that follow complete it for the next
    // picture.
    ui.SetProgressCount(20);
    ui.IncreaseProgress(9);
    bench.StepSeconds(0.5);
    bench.SavePicture("loading");
    ui.IncreaseProgress(11);
    bench.StepSeconds(0.8);
    bench.SavePicture("loading100");
    ui.SetLoadingBg(BGType::Liar);
    ui.Loading(true);
    ui.SetProgressCount(20);
    ui.IncreaseProgress(9);
    bench.Step(3);
    bench.SavePicture("loading_game");
    ui.SetLoadingBg(BGType::RankingMatch_Room);
    ui.Loading(true);
    bench.Step(3);
    bench.SavePicture("loading_rank");
}
