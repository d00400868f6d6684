/*
 * Stages a DJ show before and after its song. OnStart lays out the cards from a template,
 * PlayIntro slides them in, and EndIntro fades them out, brings the board back and lets the cast
 * speak. StartEnding builds the result while the screen is black and then leaves it up for
 * m_endingTime; EndEnding takes the end panel and its rows away. Cards and result rows both come
 * from m_NpcInfo, which StartIntro fills.
 */
#include "modes/djs/show/npc_mode_main_manager.h"

#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "modes/dj_types.h"
#include "modes/djs/show/dj_cast.h"
#include "modes/djs/show/npc_mode_intro_ui_slot.h"
#include "modes/outcome/backdrop.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "shop/shop_records.h"
#include "social/social_records.h"

REFLECT(NPCMode_MainManager, Component,
        FIELDS(m_intoroRes, m_endRes, m_introPanel, m_EndPanel, m_blackPanel, m_frame, ResultBackgroundSprite,
               m_spWinner, m_endingfx, m_cast, m_endingTime))

// Of the texts that only this screen shows.
static constexpr auto NPCMODE_END_SLOT = TextEnum(21231), NPCMODE_END_SLOTGET = TextEnum(21232);

static void ShowBoard(bool isShown) {
    // The flag becomes an alpha of 1 or 0; the board's object stays active.
    if (Ref<SceneObject> board = UIManager::Inst()->UIObj(UITYPE::TS_CLASSIC_SCORE))
        board->Get<Panel>()->SetAlpha(isShown);
}

Ref<NPCMode_MainManager> NPCMode_MainManager::Ins() {
    return Scene::FindFirst<NPCMode_MainManager>();
}

void NPCMode_MainManager::OnStart() {
    // Done in every mode, since this object also exists in games that are no show.
    for (const Ref<Panel>& panel : {m_introPanel, m_EndPanel, m_blackPanel}) panel->SetAlpha(0);
    if (IsDjShow(GAMEMODE(SceneManager::GameMode()))) StartIntro();
}

void NPCMode_MainManager::OnDestroy() {
    // HideStage takes the effect out of its parent, so it wouldn't go with this object.
    Scene::Destroy(m_endingfx);
    Scene::Destroy(m_background);
}

NPCMode_MainManager::Users NPCMode_MainManager::GetUserInfo(bool isNpc) {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    Users users = dancers ? dancers->GetUserInfo() : Users();
    // Without a dancer manager the list is empty, so the test never runs and never touches the
    // null reference.
    std::erase_if(users, [&](const auto& user) {
        return user->m_isNPC != isNpc || std::ranges::count(dancers->GetDisconnetUser(), user->m_SlotNum) > 0;
    });
    return users;
}

// ---- The cards

void NPCMode_MainManager::StartIntro() {
    // One set of places for each number of DJs from one to three. Two DJs give index min(2, 3) - 1
    // = 1, the set with two places.
    static const std::vector<glm::vec3> PLACES[] = {
        {{0, 0, 0}}, {{-136, -26, 0}, {142, 28, 0}}, {{-279.1f, -52.8f, 0}, {0, 0, 0}, {282, 51, 0}}};
    // A DJ without a table entry gets no card, and no row in the ending either, as both use this
    // list.
    for (const auto& user : GetUserInfo(true))
        if (auto dj = TableManager::GetNpcDjTable(user->m_SlotNum - FIRST_DJ_SLOT)) m_NpcInfo.push_back(dj);
    // Ascending by concentration; DJs with the same value keep their order.
    std::ranges::stable_sort(m_NpcInfo, {}, &NpcDjData::concentration);
    m_introPanel->SetAlpha(1);
    m_intoroRes->Object().SetActive(false);
    // With no DJ the index below would be 0 - 1, which wraps round to a huge number.
    if (m_NpcInfo.empty()) return;
    const std::vector<glm::vec3>& places = PLACES[std::min(m_NpcInfo.size(), std::size(PLACES)) - 1];
    // Runs over the places and not the DJs, so a fourth DJ is listed in the ending but gets no
    // card.
    for (size_t i = 0; i < places.size(); ++i) {
        SceneObject& card = Scene::Copy(m_intoroRes->Object(), m_intoroRes->Object().Parent());
        // The template has been switched off above, so its copy must be switched on.
        card.SetActive(true);
        m_listSlots.push_back(card.Get<NPCMode_IntroUI_Slot>());
        m_listSlots.back()->Init(*m_NpcInfo[i], places[i]);
    }
}

void NPCMode_MainManager::PlayIntro() {
    constexpr float FIRST = 0.5f;
    ShowBoard(false);
    // With a stagger of 0.3 the cards start after 0.5, 0.8 and 1.1 seconds.
    for (size_t i = 0; i < m_listSlots.size(); ++i) m_listSlots[i]->Play(m_intoroRes->Stagger() * float(i) + FIRST);
}

void NPCMode_MainManager::EndIntro() {
    if (std::exchange(m_hasSongBegun, true)) return;
    // Not awaited, so the board and the DJs' first lines don't wait for the fade.
    PanelFade(m_introPanel, false);
    ShowBoard(true);
    m_cast->Opening();
}

Routine NPCMode_MainManager::PanelFade(Ref<Panel> panel, bool isFade) {
    constexpr float SECONDS = 0.5f;
    for (float time = 0; time < SECONDS; time += Time::Delta()) {
        panel->SetAlpha(isFade ? time / SECONDS : 1 - time / SECONDS);
        co_await NextFrame();
    }
    // The loop stops short of the full value. With frames of 0.2 seconds a fade in passes 0, 0.4
    // and 0.8, and only this line makes it 1.
    panel->SetAlpha(isFade);
}

// ---- The ending

Routine NPCMode_MainManager::StartEnding(TEAM winTeam) {
    // Lines still waiting would otherwise turn up in the chat during the ending.
    m_cast->CancelMent();
    co_await PanelFade(m_blackPanel, true);
    SetUpEnding(winTeam);
    co_await PanelFade(m_blackPanel, false);
    co_await Seconds(m_endingTime);
}

void NPCMode_MainManager::SetUpEnding(TEAM winTeam) {
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_SMTB_End);
    m_introPanel->SetAlpha(0);  // the game may have ended before its song
    m_EndPanel->SetAlpha(1);
    ShowBoard(false);
    m_cast->PutOutFires();
    Users players = GetUserInfo(false);
    // The first player's team stands for that of all. With no player left it counts as lost.
    bool haveWon = !players.empty() && players[0]->m_Team == winTeam;
    m_spWinner->SetSpriteName(haveWon ? "rank_result_win" : "rank_result_lose");
    m_frame->SetAlpha(haveWon);
    if (haveWon) ListDjs();
    PlaceDancers(players, haveWon);
    HideStage();
}

void NPCMode_MainManager::ListDjs() {
    constexpr float FIRST_ROW = 25.5f;
    constexpr int ROW_HEIGHT = 111, FRAME_MARGINS = 58;
    // Three DJs make a frame of 111 * 3 + 58 = 391.
    m_frame->SetHeight(ROW_HEIGHT * int(m_NpcInfo.size()) + FRAME_MARGINS);
    for (const auto& dj : m_NpcInfo) {
        SceneObject& row = Scene::Copy(*m_endRes, m_endRes->Parent());
        // The rows already listed set the height: the first lies at 25.5, the second at -85.5, the
        // third at -196.5.
        row.SetLocalPosition({0, FIRST_ROW - float(ROW_HEIGHT * int(m_listEnds.size())), 0});
        row.SetActive(true);
        auto write = [&row](const char* label, const std::string& text) { row.FindChild(label)->Get<Label>()->SetText(text); };
        write("Name", "[ffffff]NPC " + BinaryDataReader::GetDJInfo(dj->DJ_uid)->DJ_Name);
        write("Dic", TextManager::GetText(NPCMODE_END_SLOT, dj->npc_coin));
        write("Get", TextManager::GetText(NPCMODE_END_SLOTGET));
        m_listEnds.push_back(row);
    }
}

void NPCMode_MainManager::PlaceDancers(const Users& players, bool haveWon) {
    constexpr glm::vec3 OUT_OF_SIGHT{1000, 1000, 1000};
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    // Two players have stands of their own with other child names: M_S_Char01 and M_S_Char02
    // instead of M_S_Ending01 and so on.
    bool areTwo = players.size() == 2;
    Ref<SceneObject> stands =
        Templates::Create(areTwo ? "Dummy/M_S_Dummy_DF_ending2" : "Dummy/M_S_Dummy_TeamDanceFigter_Bubble03");
    for (size_t i = 0; i < players.size(); ++i) {
        Ref<CharCtrl_TS> dancer = dancers->GetCharCtrl(players[i]->m_SlotNum).As<CharCtrl_TS>();
        if (!dancer) continue;
        // areTwo adds 1, so two players dance Win_2 and Win_3, while three dance Win_1 to Win_3.
        // AsShow lists these names in the row's generic dances.
        dancer->Ending(haveWon ? fmt::format("Win_{}", i + 1 + areTwo) : "Lose");
        dancer->StandAt(stands->FindChild(fmt::format("M_S_{}0{}", areTwo ? "Char" : "Ending", i + 1)));
    }
    Scene::Destroy(stands);
    for (const auto& dj : GetUserInfo(true))
        if (Ref<CharCtrl_TS> dancer = dancers->GetCharCtrl(dj->m_SlotNum).As<CharCtrl_TS>()) {
            dancer->m_isDanceTime = true;  // so that no ranking calls them back
            dancer->Object().SetPosition(OUT_OF_SIGHT);
        }
}

void NPCMode_MainManager::HideStage() {
    if (auto director = Scene::FindFirst<CameraCtrl_Base>()) director->ResultCamera();
    for (UITYPE type : {UITYPE::CLASSIC_MUSICINFO, UITYPE::CLASSIC_INPUT})
        if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(type)) screen->SetActive(false);
    m_background = HideStageBehind(*ResultBackgroundSprite);
    m_endingfx->SetParent(nullptr, false);
    // Without a parent the local place is the place in the world, so the effect stands at the
    // origin, unturned and at its natural size.
    m_endingfx->SetLocalPlace(glm::vec3(0), FromEuler(glm::vec3(0)), glm::vec3(1));
    m_endingfx->SetActive(true);
}

void NPCMode_MainManager::EndEnding() {
    m_EndPanel->SetAlpha(0);
    // The list is emptied too, because ListDjs places its rows by the list's length.
    for (const Ref<SceneObject>& row : std::exchange(m_listEnds, {})) Scene::Destroy(row);
}
