/*
 * Puts the players on ice: SetInfo dresses copies of them before the base class gets them, and
 * AddController gives each avatar a skater's controller. Score passes every grade on to its
 * skater, and SpecialDance later sorts the skaters by those grades. A break also dims the stage
 * through one coroutine, which is stopped before another starts so that two never pull at the
 * brightness together. Result places the skaters by the order of the rows.
 */
#include "modes/figure/dancers/figure_char_manager_classic.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/stage/stage_loader.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "modes/figure/dancers/char_ctrl_figure.h"
#include "modes/figure/hud/figure_main_manager.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(Figure_CharManager_Classic, CharManager_Classic)

namespace {

// The special character whose clothes a body wears on ice. Others go as they are.
std::shared_ptr<UserInfo> CostumeOf(FIGURE figure) {
    static constexpr std::pair<FIGURE, int> COSTUMES[] = {{FIGURE::M1, 16}, {FIGURE::F2, 13}, {FIGURE::M3, 17},
                                                          {FIGURE::F3, 14}, {FIGURE::M4, 18}, {FIGURE::F4, 15}};
    // A body that is not in the table, or a missing item manager, gives null, and InCostume then
    // returns the plain copy.
    for (auto [body, id] : COSTUMES)
        if (body == figure && ItemManager::Item()) return ItemManager::Item()->GetSpecialChar(id);
    return nullptr;
}

// The room and the result go on with the player's own look.
std::shared_ptr<UserInfo> InCostume(const UserInfo& user) {
    auto skater = std::make_shared<UserInfo>(user);
    std::shared_ptr<UserInfo> costume = CostumeOf(skater->Figure());
    if (!costume) return skater;
    // A costume was found, so the item manager exists and can be dereferenced.
    const ItemTable& catalogue = *ItemManager::Item();
    FigureChar& look = skater->m_FigureChar;
    CustomFunction::CheckErrorFigure(look);
    // Each part is swapped by itself and only if the catalogue knows it, so an unknown one leaves
    // the player's own part in place.
    for (int FigureChar::*part :
         {&FigureChar::m_Hair, &FigureChar::m_Pants, &FigureChar::m_Shoes, &FigureChar::m_Tunic})
        if (catalogue.ContainParts(costume->m_FigureChar.*part)) look.*part = costume->m_FigureChar.*part;
    if (catalogue.ContainSet(costume->Set())) look.SetSet(costume->Set());
    look.ResetAcc();
    // Checked a second time because the look is now a mixture of the player's parts and the
    // costume's.
    CustomFunction::CheckErrorFigure(look);
    skater->SpeechBalloonID = costume->SpeechBalloonID;
    return skater;
}

}  // namespace

void Figure_CharManager_Classic::SetInfo(const OrderedMap<uint32_t, User>& userDic) {
    OrderedMap<uint32_t, User> skaters;
    // The base class sees only the copies, never the users it was handed.
    for (const auto& [uid, user] : userDic) skaters[uid] = InCostume(*user);
    CharManager_Classic::SetInfo(skaters);
}

CharCtrl_Ingame& Figure_CharManager_Classic::AddController(SceneObject& avatar) {
    auto& skater = avatar.Add<CharCtrl_Figure>();
    // Asked for at once, so that the ring has time to load before the first break.
    skater.LoadEffect();
    return skater;
}

void Figure_CharManager_Classic::OnLoaded() {
    for (const Ref<CharCtrl_Figure>& skater : Skaters()) skater->Opening();
}

void Figure_CharManager_Classic::OnDestroy() {
    Illuminate(StageTint::BRIGHT);  // what was dark stays so for the next game otherwise
    CharManager_Classic::OnDestroy();
}

std::vector<Ref<CharCtrl_Figure>> Figure_CharManager_Classic::Skaters() const {
    std::vector<Ref<CharCtrl_Figure>> skaters;
    for (const auto& [slot, dancer] : m_CharCtrl) skaters.push_back(dancer.As<CharCtrl_Figure>());
    return skaters;
}

// ---- Rounds and breaks

void Figure_CharManager_Classic::Score(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
                                       uint32_t combo) {
    CharManager_Classic::Score(mission, score, slot, judge, feverCount, combo);
    // The base class has scored it already; a slot without a skater merely records no grade.
    if (Ref<CharCtrl_Figure> skater = GetCharCtrl(slot).As<CharCtrl_Figure>()) skater->AddJudge(judge);
}

void Figure_CharManager_Classic::SpecialDance(int index) {
    for (const Ref<CharCtrl_Figure>& skater : Skaters()) {
        // Read before the break is over, since EndSpecialDance empties the grades it rests on.
        bool isAllwow = skater->isSpecialDance();
        if (isAllwow) skater->SpecialDance(index);
        // The finale concerns only those who are spinning; the others keep the pose they were
        // given when the break began.
        if (index != 1) continue;
        if (!isAllwow) skater->SpecialDanceFail();
        // The banner tells only how the local player's own round went.
        if (IsOwnSlot(skater->m_Slot)) Scene::FindFirst<Figure_MainManager>(true)->DoAllWowTween(isAllwow);
    }
    if (index != 1) return;
    // The light may still be on its way up from the last break.
    m_smoothCoroutine.Stop();
    m_smoothCoroutine = SmothDarkMode(StageTint::BRIGHT, StageTint::DARK);
}

void Figure_CharManager_Classic::EndSpecialDance() {
    for (const Ref<CharCtrl_Figure>& skater : Skaters()) skater->EndSpecialDance();
    m_smoothCoroutine.Stop();
    m_smoothCoroutine = SmothDarkMode(StageTint::DARK, StageTint::BRIGHT);
}

void Figure_CharManager_Classic::LastDance() {
    for (const Ref<CharCtrl_Figure>& skater : Skaters()) skater->Dance(0);
}

void Figure_CharManager_Classic::Illuminate(float brightness) {
    // Without a break, or with effects or background switched off throughout, no tint was ever
    // made and there is nothing to set.
    if (m_dimmed) m_dimmed->SetBrightness(brightness);
}

// Each frame goes a part of the way that is left.
Routine Figure_CharManager_Classic::SmothDarkMode(float from, float to) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player->m_OnEffect || !player->m_OnBackground) co_return;
    // Made at the first break and kept for the later ones and for OnDestroy.
    if (!m_dimmed) m_dimmed = StageTint(StageLoader::Inst()->m_Obj);
    // Two greys that differ by d in each of three channels are d times the root of 3 apart. A
    // difference of 0.5 would take about 0.87 seconds.
    const float seconds = std::abs(to - from) * std::sqrt(3.f);  // as far as the colours are apart
    float brightness = from;
    for (float time = 0; time < seconds; time += Time::Delta()) {
        // A frame of 0.02 seconds covers 2% of what is left; the cap keeps a very long frame from
        // overshooting.
        brightness = glm::mix(brightness, to, std::min(Time::Delta(), 1.f));
        Illuminate(brightness);
        co_await NextFrame();
    }
    // The steps only come near the target, so it is set exactly at the end.
    Illuminate(to);
}

// ---- The podium

void Figure_CharManager_Classic::Result(const ResultRows& rows, Ref<SceneObject> podium) {
    constexpr glm::vec3 OUT_OF_SIGHT{100000, 100000, 100000};
    constexpr size_t STEPS = 3;
    // A stage without a podium leaves the skaters where they are.
    if (!podium) return;
    podium->SetActive(true);
    Ref<SceneObject> places = Templates::Create("Dummy/M_S_Dummy_FigureSkating_Ending", podium);
    // It would keep their feet on the ice.
    if (Ref<SpotlightManager> light = SpotlightManager::Inst()) light->SetEnabled(false);
    // The index in the rows is the rank, so they must come sorted with the best first.
    for (size_t place = 0; place < rows.size(); ++place) {
        Ref<CharCtrl_Figure> skater = GetCharCtrl(rows[place]->Slot).As<CharCtrl_Figure>();
        if (!skater) continue;  // a place that nobody has taken stays empty
        // From the fourth on, skaters are moved far away instead of being switched off.
        if (place >= STEPS) {
            skater->Object().SetPosition(OUT_OF_SIGHT);
            continue;
        }
        // The steps are numbered from 1: the winner, at index 0, stands on M_S_Ending01.
        Ref<SceneObject> step = places->FindChild(fmt::format("M_S_Ending0{}", place + 1));
        skater->Object().SetPosition(step->Position());
        skater->Object().SetRotation(step->Rotation());
        skater->Win(int(place) + 1);
    }
}
